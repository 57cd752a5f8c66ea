/*
 * Gives tutorial steps their shared means: placing the car, closing roads and finding where a
 * lesson lies. Barriers are found in the loaded scenes and hidden again when the scope ends, while
 * courses come from the book of the tutorial's district.
 */
#include "tutorial/gameplay/GameplayTutorialStep.h"

#include "driving/RacePath.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Scenes.h"
#include "gamedata/GameDatabase.h"
#include "model/CarSettling.h"
#include "model/metagame/TutorialData.h"
#include "world/CourseBook.h"

REGISTER_TYPE(TutorialBarriers);
REGISTER_TYPE(LessonPlace);

Task<> GameplayTutorialStep::PlaceCar(Ref<CarManager> car, Ref<SceneObject> place, CancelToken ct) {
    // This is no coroutine: the car moves at the call itself, and the returned task covers only
    // the settling.
    car->ResetToLocation(place->Position(), place->Rotation());
    return CarSettling::WaitForCarsToSettle(false, ct);
}

Scope GameplayTutorialStep::SetupBarriersScope(bool commonBarriers, bool nitroBarriers, bool sprintBarriers,
                                               bool drivingTutorialBarriers) {
    const Ref barriers = Scenes::FindFirst<TutorialBarriers>();
    // A scene without barriers yields an empty scope, so the lesson runs with open roads.
    if (!barriers) return {};
    barriers->SetupBarriers(commonBarriers, nitroBarriers, sprintBarriers, drivingTutorialBarriers);
    return Scope([barriers] {
        // Asked again, because the barriers may have gone with their scene before the scope ends.
        if (barriers) barriers->HideAllBarriers();
    });
}

void TutorialBarriers::SetupBarriers(bool enableCommonBarriers, bool enableNitroBarriers, bool enableSprintBarriers,
                                     bool drivingTutorialBarriers) const {
    const auto show = [](const auto& barriers, bool isShown) {
        for (const auto& barrier : barriers) barrier->SetActive(isShown);
    };
    // Each group is set either way, so a call also hides groups that an earlier one had shown.
    show(CommonBarriers, enableCommonBarriers);
    show(NitroTutorialBarriers, enableNitroBarriers);
    show(SprintTutorialBarriers, enableSprintBarriers);
    show(DrivingTutorialBarriers, drivingTutorialBarriers);
}

Course LessonPlace::Find(const std::string& lesson) {
    const auto& district = GameDatabase::First<TutorialData>().GameplayTutorialDistrict;
    const HeldAsset<CourseBook> book(district->EnvironmentScene.Key + "/courses");
    // Returned as a copy, made before the held book is released.
    if (const auto* course = book->Find(lesson)) return *course;
    throw std::runtime_error("The tutorial's district has no lesson " + lesson);
}

void LessonPlace::Awake() {
    const auto course = Find(_lesson);
    const auto start = course.Start.ToPose();
    Owner().SetPosition(start.position);
    Owner().SetRotation(start.rotation);
    // The path is optional; without one the object only marks the start.
    if (auto* way = Owner().GetComponent<RacePath>()) way->Follow(course);
}
