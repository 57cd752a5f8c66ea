/*
 * Keeps quads on the road with one batch of raycasts per frame. ScheduleJobs collects the rays of
 * the registered quads and starts the batch; CompleteJobs finishes it, then lets the quads place
 * their renderers and pass their height to the shader. Quads are registered while enabled, and one
 * without a ticket from the present batch is left alone.
 */
#include "cars/visuals/CarGroundQuad.h"

#include "cars/CarManager.h"
#include "engine/frame/FrameLoop.h"
#include "gamedata/carbuild/CarBuild.h"

REGISTER_TYPE(CarGroundQuad);

struct CarGroundQuad::GroundQuadMaterialPropertyBlock final : QvrMaterialPropertyBlock {
    QvrMaterialProperty& GroundDistance = CreateProperty("_GroundDistance", QvrMaterialPropertyType::Float);
};

void CarGroundQuad::SetCarComponents(const CarComponents& carComponents) {
    _groundQuadMpb.SetManager(carComponents.CarManager->MaterialPropertyManager());
}

// For each side the furthest out and the furthest in, each at least 0, added up.
void CarGroundQuad::SetCarBuild(const CarBuild& carBuild) {
    CarGroundQuadOffset least, most;
    for (const auto& mod : carBuild.InstalledModDefinitions) {
        for (const auto side :
             {&CarGroundQuadOffset::FrontOffset, &CarGroundQuadOffset::RearOffset, &CarGroundQuadOffset::SideOffset}) {
            least.*side = std::min(least.*side, mod->GroundQuadOffset().*side);
            most.*side = std::max(most.*side, mod->GroundQuadOffset().*side);
        }
    }
    // Offsets of 0.3, 0.1 and -0.05 on one side give 0.3 - 0.05 = 0.25: mods that push the same
    // way do not add up.
    _offsetFromMods = {least.FrontOffset + most.FrontOffset, least.RearOffset + most.RearOffset,
                       least.SideOffset + most.SideOffset};
}

float CarGroundQuad::OffsetFromMods() const {
    switch (_position) {
        case CarGroundQuadPosition::Front:
            return _offsetFromMods.FrontOffset;
        case CarGroundQuadPosition::Rear:
            return _offsetFromMods.RearOffset;
        case CarGroundQuadPosition::Sides:
            return _offsetFromMods.SideOffset;
        default:
            return 0;
    }
}

void CarGroundQuad::OnEnable() { CarGroundQuadJobScheduler::Register(*this); }
void CarGroundQuad::OnDisable() {
    CarGroundQuadJobScheduler::Unregister(*this);
    // A ticket belongs to one batch. Kept past a disable, it would be used on the results of
    // another batch when the quad is enabled again between the phases.
    _hasTicket = false;
}

void CarGroundQuad::AddPhysicsJob(CarPhysicsJobRunner& runner) {
    if (!_renderer) return;
    const Vec3 up = Owner().UpAxis();
    _jobTicket = runner.AddRaycastJob({Owner().Position() + up * RaycastOffset, -up, 100, MaskOf(Layer::Drivable)});
    _hasTicket = true;
}

void CarGroundQuad::RetrievePhysicsJobResults(const CarPhysicsJobRunner& runner) {
    if (!std::exchange(_hasTicket, false) || !_renderer) return;
    const auto& hit = runner.GetJobResult(_jobTicket);
    const float offset = OffsetFromMods();
    if (hit)
        _renderer->Owner().SetPosition(hit.point + Owner().ForwardAxis() * offset);
    else
        _renderer->Owner().SetLocalPosition({0, 0, offset});
    if (!_groundQuadMpb.HasManager() || !_shaderMetadata) return;
    // The ray starts 0.25 above the object, so a hit at 0.75 means a height of 0.5. A miss reports
    // 1000, as if the road were far away.
    _groundQuadMpb.Prepare({}, {_renderer}).GroundDistance.Set(hit ? hit.distance - RaycastOffset : 1000);
}

void CarGroundQuadJobScheduler::Init() {
    FrameLoop::Add("ScheduleGroundQuadJobs", ScheduleJobs);
    FrameLoop::Add("CompleteGroundQuadJobs", CompleteJobs);
}

void CarGroundQuadJobScheduler::ScheduleJobs() {
    _physicsJobRunner.Setup();
    for (auto* quad : _registeredCarGroundQuads) quad->AddPhysicsJob(_physicsJobRunner);
    _physicsJobRunner.Schedule();
}
void CarGroundQuadJobScheduler::CompleteJobs() {
    // The results have to be read before CleanUp ends the batch.
    _physicsJobRunner.Complete();
    for (auto* quad : _registeredCarGroundQuads) quad->RetrievePhysicsJobResults(_physicsJobRunner);
    _physicsJobRunner.CleanUp();
}
