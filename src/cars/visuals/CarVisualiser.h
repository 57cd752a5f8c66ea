// Turns the simulated state of a car into the pose of what is seen of it, once in each physics step.
//
// When a replay corrects the simulated car, the visible one stays where it was and slides over in the next frames. The
// remaining error lives in the local pose of the visualisation root; its parent moves with the simulated car.
//
// The simulated springs give way at the foot of a ramp, so that the car would drive up it with half its wheels in the
// deck. What is seen of it rises as soon as the ground pushes a wheel further up than kerbs and landings do.
#pragma once
#include "cars/CarPuppet.h"
#include "cars/visuals/BodyVisualiser.h"
#include "cars/visuals/WheelVisualiser.h"

class CarVisualiser final : public Component, public ICarVisualiser {
public:
    using Pose = CarVisualPose;

    void AddPhysicsJobs(CarPhysicsJobRunner& runner) override;
    void RetrievePhysicsJobResults(const CarPhysicsJobRunner& runner) override;
    void PosePuppet(const CarSimulatorState& state) override;
    Pose GetPose() const override;
    void SetPose(const Pose& pose) override;
    void ResetVisuals() override;
    void PrepareForErrorCorrection() override;
    void StartErrorCorrection() override;

    SceneObject& VisualisationRoot() const { return *_body->Owner().Parent(); }

    void LateUpdate() override;
    FIELDS(CarVisualiser, _body, _frontLeftWheel, _frontRightWheel, _rearLeftWheel, _rearRightWheel, _poseManually,
           _overriddenPose, _errorCorrectionRate)

private:
    // In the order of WheelIdentifier.
    std::array<WheelVisualiser*, 4> Wheels() const;
    void RiseOntoGround();
    void Apply();

    Ref<BodyVisualiser> _body;
    Ref<WheelVisualiser> _frontLeftWheel, _frontRightWheel, _rearLeftWheel, _rearRightWheel;
    bool _poseManually = false;  // shows the pose below, whatever the simulation says
    Pose _overriddenPose;
    float _errorCorrectionRate = 2.5f;  // per second
    ::Pose _preErrorPose;
    float _frontRise = 0, _rearRise = 0;
};
