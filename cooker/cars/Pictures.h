// The pictures that shops and garage show of cars, their parts, wheels and tyres.
#pragma once
#include <map>

#include "cooker/Generator.h"
#include "cooker/cars/BodySlots.h"
#include "cooker/cars/Studio.h"
#include "cooker/cars/Wheels.h"

namespace cook {

struct ModelPart {
    const CarMesh* mesh;
    std::vector<float> light;
};

// A car with all that fits it, by code: "body", "hood_vent", ...
struct Model {
    const CarDocument& car;
    const BodySlots& slots;
    const Mods& mods;
    std::map<std::string, ModelPart> parts;
    Vec3 frontWheel, rearWheel;  // centres on the right
    WheelParts wheel;
};

void PhotographCar(Job& job, const Model& model);    // pictures/cars/nibbet, pictures/parts/nibbet_hood_vent, ...
void PhotographItems(Job& job, const Model& model);  // paints, neons, stances, upgrades: what all cars share
void PhotographWheel(Job& job, const WheelDocument& wheel);
void PhotographTyre(Job& job, const std::string& name, const std::function<Colour(Vec2)>& sidewall);

// For taking them.
void AddCar(Studio& studio, const Model& model, const Coat& coat, float raise = 0);  // its wheels stay on the ground
void AddWheel(Studio& studio, const Model& model, const Coat& coat, const Pose& pose, Vec3 scale);
void StorePicture(Job& job, const std::string& name, const Studio& studio, const Shot& shot);

}  // namespace cook
