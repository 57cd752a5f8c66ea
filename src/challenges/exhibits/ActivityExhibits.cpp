// What stands in a district, as a driver sees it who comes near: tools/picture activity/Blue/race_tidewall_dash
// OUT.png in=brinehook
#include "challenges/DriftZoneArea.h"
#include "challenges/RacePortal.h"
#include "engine/assets/Template.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/showcase/Showcase.h"
#include "gamedata/GameDatabase.h"

namespace {

// Any other name, an empty one too, counts as orange.
ContractColor ColourNamed(std::string_view name) {
    return name == "Blue" ? ContractColor::Blue : name == "Pink" ? ContractColor::Pink : ContractColor::Orange;
}

void ShowOnly(const SceneObject& object, ContractColor color) {
    object.EachInHierarchy([&](SceneObject& part) {
        if (part.Name() == "Orange" || part.Name() == "Blue" || part.Name() == "Pink")
            part.SetActive(ColourNamed(part.Name()) == color);
    });
    // A drift zone switches its own flares, and remembers the colour if it hasn't awoken yet.
    if (auto* area = object.GetComponent<DriftZoneArea>()) area->SetColor(color);
}

// Finds the named object in the first district that has it, shows it in one colour and sets a
// camera before it.
const bool AreActivitiesShown = Showcase::Add("activity/", [](this auto, std::string what, Pose) -> Task<> {
    const auto stroke = what.find('/');
    const auto color = ColourNamed(what.substr(0, stroke));
    // "Blue/race_tidewall_dash" splits at 4 into colour and id. Without a stroke, npos + 1 wraps
    // to 0, so the whole text is the id.
    const auto id = what.substr(stroke + 1);
    co_await GameDatabase::LoadDatabaseFromContentPacks({});
    for (const char* district : {"gameplay/brinehook", "gameplay/vesperfell"}) {
        auto& scene = InstantiateAsset(district);
        auto* object = scene.FindChild(id);
        if (!object) {
            // Removed, so that a district without the object doesn't stay in the picture.
            Destroy(&scene);
            continue;
        }
        ShowOnly(*object, color);
        object->SetActive(true);
        auto* start = object->GetComponent<IActivityStart>();
        // An object that is no activity start is viewed from its own pose.
        const PosAndRot place = start ? start->GetFastTravelLocation() : PosAndRot(*object);
        auto& camera = SceneObject::Create("Camera").AddComponent<Camera>();
        camera.Lens.FieldOfView = 60;
        // The camera stands 9 behind the place and 2.4 above it, turned as the place is and tilted
        // by 4.
        camera.Owner().SetPose(
            {place.Position + Up * 2.4f - place.Rotation * Forward * 9.0f, place.Rotation * FromEuler({4, 0, 0})});
        co_return;
    }
    throw std::runtime_error("No district has " + id);
});

}  // namespace
