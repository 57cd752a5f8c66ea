// The ways through the livery: its layers, and one of them.
#include "cars/spawning/CarFactory.h"
#include "cars/visuals/livery/DecalManager.h"
#include "cars/visuals/livery/DecalPlacementPlanes.h"
#include "customisation/CustomisationProcess.h"
#include "customisation/livery/DecalLayerEditScreen.h"
#include "customisation/livery/DecalLayerListScreen.h"
#include "customisation/livery/FindProjector.h"
#include "gamedata/GameDatabase.h"
#include "model/metagame/LiveryData.h"

using Process = CustomisationProcess;

namespace {

// Looks out of the car's left side.
DecalLayer NewLayerOn(const SceneObject& car, const DecalManager& decalManager) {
    // Looks along the negative right axis with the car's own up, so a car that is turned or tilted
    // still gives the same side.
    const PosAndRot outOfTheLeft({}, LookRotation(-car.RightAxis(), car.UpAxis()));
    const auto plane =
        DecalPlacementPlanesContainer::TryGetMostAlignedPlane(outOfTheLeft, {decalManager.PlacementPlanesContainer})
            .Plane;
    const auto& root = *decalManager.DecalProjectorRoot;
    // The inverse rotation takes the plane's forward axis from world space into that of the root,
    // which the layer's values are relative to. With a root turned by +90 degrees about y, which
    // takes z to x, a world forward of (1, 0, 0) becomes (0, 0, 1).
    const Vec3 forward = glm::inverse(root.Rotation()) * plane->Owner().ForwardAxis();
    // The random id is what the editing step finds both the layer and its projector by.
    return {.LayerId = Uuid::Random(),
            .DecalDefinition = GameDatabase::First<LiveryData>().DefaultDecalDefinition,
            .Categories = DecalCategory::AnyNonWindow,
            .Color = {1, 1, 1, 1},
            .Position = root.ToLocal(plane->Owner().Position()),
            .Rotation = ToEuler(LookRotation(forward)),
            .Scale = {1, 1, plane->ProjectDistance}};
}

}  // namespace

Task<Process::BaseNavReq> Process::Do(DecalLayersNavReq request, CancelToken ct) {
    co_await _garageState->WaitUntilCarSpawned({}, ct);  // its decals are moved in place
    auto& screen = Open(CommonTemplates::Ui().DecalLayerListScreen, request.SelectedLayerId);
    const Completion<BaseNavReq> next;
    screen.OnBackClicked.Add(this, [=] { next.TrySet(HomeNavReq{}); });
    screen.AddLayerClicked.Add(this, [=] { next.TrySet(DecalLayerEditNavReq{.IsNewLayer = true}); });
    screen.LayerSelected.Add(this, [=](const Uuid& id) { next.TrySet(DecalLayerEditNavReq{.LayerId = id}); });
    // A change to the list is written to the build and the step goes on; the other three events
    // complete next and so lead away from the screen.
    screen.LayersChanged.Add(
        this, [this](const auto& layers) { Apply([&](CarBuild& build) { build.DecalLayers = layers; }); });
    // Taking the lambda itself by value copies its captures into the coroutine. Otherwise they
    // would live only in the lambda object, which a suspended coroutine does not keep alive.
    co_return co_await WithScopes([=, screen = Ref(&screen)](this auto, AsyncScopes& scopes) -> Task<BaseNavReq> {
        scopes.Add(*screen);
        co_return co_await Attach(next.Get(), ct);
    });
}

// Edits one layer of the build. A new layer is added first, so that new and existing ones take the
// same path from there on. The step ends by deleting the layer, by taking the applied one, or by
// putting back the one from the start.
Task<Process::BaseNavReq> Process::Do(DecalLayerEditNavReq request, CancelToken ct) {
    co_await _garageState->WaitUntilCarSpawned({}, ct);
    const auto car = _garageState->GetCar();
    if (!car) co_return DecalLayersNavReq{};  // it could not be built
    if (request.IsNewLayer) {
        auto& decalManager = *car->Owner().GetInChildren<DecalManager>(true);
        const auto layer = NewLayerOn(car->Owner(), decalManager);
        request.LayerId = layer.LayerId;
        Apply([&](CarBuild& build) { build.DecalLayers.push_back(layer); });
        // Has to come before FindProjector below, which looks for the new id on the car.
        CarFactory::SpawnDecalProjector(decalManager, layer);
    }
    // Searches anew in each call, since an iterator kept from before would not survive a change of
    // the vector. It throws where the id is not found, so callers need no check for end().
    const auto layerIn = [id = request.LayerId](auto& build) {
        const auto found = std::ranges::find(build.DecalLayers, id, &DecalLayer::LayerId);
        if (found == build.DecalLayers.end()) throw std::out_of_range("the livery has no such layer");
        return found;
    };
    // A copy, not a reference: the build changes during the editing, and this is what the layer
    // goes back to without an Apply.
    const DecalLayer before = *layerIn(Build());
    // May be null, which is why both uses below check it.
    const Ref projector = FindProjector(*_garageState, request.LayerId);
    // Compares first, so that a layer that is approximately the same does not cause another Apply.
    const auto take = [=, this](const DecalLayer& layer) {
        if (_garageState && !layer.IsApproxSameStyle(*layerIn(Build())))
            Apply([&](CarBuild& build) { *layerIn(build) = layer; });
    };
    auto& screen = Open(CommonTemplates::Ui().DecalLayerEditScreen, before, request.IsNewLayer);
    screen.OnLayerChange.Add(this, take);
    const auto result = co_await ResultOf(screen, ct);
    if (std::holds_alternative<DecalLayerEditScreen::Delete>(result)) {
        if (projector) Destroy(&projector->Owner());
        // The search runs in the very build that Apply hands in, because erase needs an iterator
        // of that same vector.
        Apply([&](CarBuild& build) { build.DecalLayers.erase(layerIn(build)); });
        co_return DecalLayersNavReq{};
    }
    const auto* applied = std::get_if<DecalLayerEditScreen::Apply>(&result);
    // Leaving without an Apply takes the layer from the start, which overwrites what OnLayerChange
    // has put into the build meanwhile.
    take(applied ? applied->ModifiedDecalLayer : before);
    // Reads the layer back from the build, as take may have dropped a layer that was approximately
    // the same. Projector and build then agree.
    if (projector) projector->SyncWith(*layerIn(Build()));
    co_return DecalLayersNavReq{request.LayerId};
}
