// A flat quad on the road below its object: the car's shadow, or the glow of its neons. It moves outwards with mods
// that make the car longer or wider, and its shader learns how high above the road the car is.
#pragma once
#include "cars/CarReceivers.h"
#include "cars/simulation/CarPhysicsJobRunner.h"
#include "cars/visuals/properties/QvrMaterialPropertyManager.h"
#include "cars/visuals/properties/QvrShaderMetadata.h"
#include "gamedata/items/ModDefinition.h"
#include "gamedata/items/NeonDefinitions.h"

class CarGroundQuad final : public Component, public ICarComponentsReceiver, public ICarBuildReceiver {
public:
    static constexpr float RaycastOffset = 0.25f;  // the ray starts that much above the quad

    void SetCarComponents(const CarComponents& carComponents) override;
    void SetCarBuild(const CarBuild& carBuild) override;

    // The two halves of a frame.
    void AddPhysicsJob(CarPhysicsJobRunner& runner);
    void RetrievePhysicsJobResults(const CarPhysicsJobRunner& runner);

    void OnEnable() override;
    void OnDisable() override;
    FIELDS(CarGroundQuad, _position, _renderer, _shaderMetadata)

private:
    struct GroundQuadMaterialPropertyBlock;
    float OffsetFromMods() const;

    CarGroundQuadPosition _position = CarGroundQuadPosition::Other;
    Ref<Renderer> _renderer;
    Ref<QvrShaderMetadata> _shaderMetadata;
    CarPropertyBlock<GroundQuadMaterialPropertyBlock> _groundQuadMpb;
    CarPhysicsJobTicket _jobTicket;
    bool _hasTicket = false;  // none in the frame in which it is enabled between the two halves
    CarGroundQuadOffset _offsetFromMods;
};

class CarGroundQuadJobScheduler {
public:
    static void Init();
    static void Register(CarGroundQuad& quad) { _registeredCarGroundQuads.push_back(&quad); }
    static void Unregister(CarGroundQuad& quad) { std::erase(_registeredCarGroundQuads, &quad); }
    static void ScheduleJobs();
    static void CompleteJobs();

private:
    static inline std::vector<CarGroundQuad*> _registeredCarGroundQuads;
    // On the main thread: objects come and go between the two phases.
    static inline CarPhysicsJobRunner _physicsJobRunner{false};
};
