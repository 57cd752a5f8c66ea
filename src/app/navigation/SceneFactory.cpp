/*
 * Swaps the loaded place for another. Each public overload finds the key of its scene and ends in
 * the private one, which unloads everything, loads the scene alone and waits a frame. A district
 * needs a second scene on top, and its city is held in memory between visits.
 */
#include "app/navigation/SceneFactory.h"

#include "engine/assets/SceneLoading.h"
#include "engine/core/Waits.h"
#include "engine/frame/App.h"
#include "engine/scene/Scenes.h"
#include "foundation/D.h"
#include "foundation/LoadingPriorityScope.h"
#include "gamedata/GameDatabase.h"
#include "model/metagame/BlackmarketData.h"

static constexpr int SceneUrgency = 100;

Scope SceneFactory::InitializeSceneFactory() {
    // The former factory has to go first: its destructor unloads the scenes, which would otherwise
    // happen after the new one is in place.
    _instance->reset();
    *_instance = MakeOwned<SceneFactory>();
    return Scope([] { _instance->reset(); });
}

void SceneFactory::UnloadScenes() {
    // The destructor comes here too, possibly when the app no longer plays; then the scenes are
    // left alone.
    if (!App::IsPlaying()) return;
    D::Log("Unloading active scene");
    Scenes::UnloadAll();
    Scene::SetActive(Scene::Add("QvrBlank"));
}

Task<> SceneFactory::LoadAndSetActive(std::string scene, CancelToken ct) {
    // Unloading comes before the check for cancellation, so a cancelled load leaves the blank
    // scene and not the former place.
    UnloadScenes();
    const ExecutionTimer timer("Loading 1 Scenes");
    const auto priority = LoadAtHighPriority();  // the screen is black
    if (ct.stop_requested()) throw Cancelled{};
    {
        const ExecutionTimer sceneTimer("Scene 0 Load");
        co_await LoadScene(scene, SceneMode::Single, ct, SceneUrgency);
    }
    co_await NextFrame();
}

template<class T>
static const T& Existing(const Ref<T>& definition, const char* name) {
    // The garage and dealer overloads are plain functions and throw at the call itself. The
    // district's is a coroutine, so there the exception comes through its task.
    if (!definition) throw std::invalid_argument(fmt::format("Value cannot be null. (Parameter '{}')", name));
    return *definition;
}

Task<> SceneFactory::LoadAndSetActive(Ref<DistrictDefinition> districtDefinition, CancelToken ct) {
    const auto& city = Existing(districtDefinition, "districtDefinition").EnvironmentScene.Key;
    // A different city is let go before the next one loads, so the two aren't held together. The
    // same city stays held, across the unloading too.
    if (_lastCity.Get() && _lastCity->Key() != city) _lastCity.Set({});
    co_await LoadAndSetActive(city, ct);
    _lastCity.Set({city});
    // Added to the city instead of replacing it, so the city has to be loaded first.
    co_await LoadScene(districtDefinition->MetaScene.Key, SceneMode::Additive, ct, SceneUrgency);
    co_await NextFrame();
}
Task<> SceneFactory::LoadAndSetActive(Ref<GarageDefinition> garageDefinition, CancelToken ct) {
    return LoadAndSetActive(Existing(garageDefinition, "garageDefinition").GarageScene.Key, std::move(ct));
}
Task<> SceneFactory::LoadAndSetActive(Ref<CarDealerDefinition> carDealerDefinition, CancelToken ct) {
    return LoadAndSetActive(Existing(carDealerDefinition, "carDealerDefinition").Scene.Key, std::move(ct));
}
Task<> SceneFactory::LoadAndSetBlackmarketActive(CancelToken ct) {
    return LoadAndSetActive(GameDatabase::First<BlackmarketData>().Scene.Key, std::move(ct));
}
