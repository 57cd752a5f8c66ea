// Parked cars as one sees them from three metres.
#pragma once
#include "cooker/city/CityModel.h"

namespace cook {

struct CarOutline {
    float front, bonnet, screen, roofEnd, glassFoot, rear;  // from the middle, forwards
    float nose, belt, boot, roof;                           // above the ground
    float width, roofWidth;                                 // half of them
    bool isVan;
};
constexpr CarOutline ParkedCars[] = {
    {1.95f, 0.95f, 0.25f, -1.3f, -1.82f, -1.95f, 0.7f, 0.9f, 0.92f, 1.42f, 0.86f, 0.64f, false},
    {2.2f, 0.95f, 0.2f, -0.95f, -1.6f, -2.2f, 0.68f, 0.86f, 0.9f, 1.34f, 0.88f, 0.62f, false},
    {2.2f, 1.55f, 1.0f, -2.1f, -2.18f, -2.2f, 0.95f, 1.1f, 1.1f, 1.9f, 0.9f, 0.78f, true}};

// Its paint is the first colour that it is given.
void AddCar(CityModel& model, const CarOutline& outline);

}  // namespace cook
