/*
 * Runs the frame that lessons at the wheel share, around the steps that each lesson supplies.
 * Behind the black screen it closes roads, parks the car and sets up camera, display and world;
 * then it uncovers the scene, shows the instructions, hands over the controls and lets Teach judge
 * the player. The screen goes black again before the result is returned.
 */
#include "tutorial/gameplay/DrivingLesson.h"

#include "cars/input/GlobalInputSystemInputSource.h"
#include "flows/QuickSettingsScreen.h"
#include "foundation/CancelOnDisposeCts.h"
#include "gamedata/GameDatabase.h"
#include "hud/GameplayHudScreen.h"
#include "model/metagame/TutorialData.h"
#include "ui/BlackoutScreen.h"
#include "ui/CommonTemplates.h"
#include "world/cameras/DrivingCamera.h"

const Ref<DistrictDefinition>& DrivingLesson::District() {
    return GameDatabase::First<TutorialData>().GameplayTutorialDistrict;
}

Task<TutorialStepProgression> DrivingLesson::Run(CarProviderRef carProvider, CancelToken ct) {
    // Taken first and so released last: the roads open again only after the display and the
    // lesson's objects are gone.
    const auto closedRoads = CloseRoads();
    const auto work = CancelOnDisposeCts::Create(ct);
    const Ref car = &carProvider->ActiveCar();
    {
        const auto brake = car->HoldBrake();
        co_await Park(car, work.Token());
    }
    ScopedSceneObjects objects;
    objects.Instantiate(CommonTemplates::Cameras().GameplayCamera.Get()).SetCarProvider(carProvider);
    const auto hudGoes = DisposeAtEnd(
        GameplayHudScreenBuilder::Create(car).WithDistrict(District()).WithQuickSettingsButton().Instantiate());
    SetUp(carProvider, objects);
    const auto settings = QuickSettingsScreen::ByBackKey(car, work.Token());
    const auto drive = [this, car, ct = work.Token()](this auto, AsyncScopes& scopes) -> Task<bool> {
        scopes.Add(co_await BlackoutScreen::Instance()->HideScopeAsync());
        if (InstructionsTemplate) {
            const auto brake = car->HoldBrake();
            co_await InstructionalPanelsScreen::Show(InstructionsTemplate, true, ct);
        }
        // Not before: on the cards the keys would already empty the nitro.
        const auto controls =
            car->InputGeneratorManager().AddInputGeneratorScope(std::make_shared<GlobalInputSystemInputSource>());
        // Counted on the component, so it survives repeated runs. Misses on tries 1 and 2 repeat
        // the step; a miss on try 3 shows the toast and moves on.
        ++_tries;
        const bool isDone = co_await Teach(car, ct);
        // Held until the coroutine ends, so the car cannot drive off during the result or the fade
        // to black.
        const auto brake = car->HoldBrake();
        if (isDone || !IsLastTry())
            co_await ShowResult(isDone);
        else
            co_await NegativeDynamicToast->Show(TextOf(GoOnLocale));
        const auto black = co_await BlackoutScreen::Instance()->ShowScopeAsync();
        black.DisposeAsync().Forget();
        co_return isDone || IsLastTry();
    };
    co_return co_await WithScopes(drive) ? TutorialStepProgression::NextStep : TutorialStepProgression::RepeatStep;
}
