/*
 * Runs the steps in which the car stands still: an opening made of camera tracks, and talks during
 * which a camera circles the car. Each Run holds the brake through a scope and places the car
 * before it asks for the blackout to be hidden. TalkBesideCar does this work for both talks, and
 * what their Talk returns becomes the result of the step. Scopes are undone in reverse order, so
 * the order of the declarations matters.
 */
#include "tutorial/gameplay/Sequences.h"

#include "cameras/BeautyCameraController.h"
#include "engine/core/Waits.h"
#include "engine/math/Random.h"
#include "foundation/CancelOnDisposeCts.h"
#include "foundation/InstancingStage.h"
#include "gamedata/GameDatabase.h"
#include "model/metagame/MetagameData.h"
#include "shell/UiHelper.h"
#include "store/RewardPresenterScreenBuilder.h"
#include "ui/BlackoutScreen.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(GameplayTutorialIntroSequence);
REGISTER_TYPE(GameplayTutorialDialogueSequence);
REGISTER_TYPE(GameplayTutorialEndDialogueSequence);

using enum TutorialStepProgression;

// ---------------------------------------------------------------------------------------------------------------------
// The opening

void GameplayTutorialIntroSequence::Awake() { Camera->Owner().SetActive(false); }

Task<TutorialStepProgression> GameplayTutorialIntroSequence::Run(CarProviderRef carProvider, CancelToken ct) {
    const Ref car = &carProvider->ActiveCar();
    const auto brake = car->HoldBrake();
    co_await PlaceCar(car, CarPosition, ct);
    // Needed when the step is cancelled or fails in the middle of a track. The list is copied, so
    // the clean-up does not read the step.
    const Scope tracksStop([tracks = Tracks] {
        for (const auto& track : tracks)
            if (track && track->IsPlaying()) track->Stop();  // the game may have ended
    });
    // Awake switched this camera off; it is on from here to the end of Run, and goes off before
    // the tracks are stopped.
    const RuntimeEnableSceneObjectScope camera(*Camera);
    // The lambda takes itself by value, which keeps its captures in the coroutine's own frame
    // while it is suspended.
    co_await WithScopes([this, ct](this auto, AsyncScopes& scopes) -> Task<> {
        scopes.Add(co_await BlackoutScreen::Instance()->HideScopeAsync());
        co_await PlayTracks(ct);
    });
    co_return NextStep;
}

Task<> GameplayTutorialIntroSequence::PlayTracks(CancelToken ct) {
    for (const auto& track : Tracks) {
        track->Play();
        // Tracks play strictly one after the other. A track that is destroyed meanwhile ends its
        // wait instead of being asked again.
        co_await WaitWhile([track] { return track && track->IsPlaying(); }, ct);
    }
}

// ---------------------------------------------------------------------------------------------------------------------
// Talks

Task<TutorialStepProgression> TalkBesideCar::Run(CarProviderRef carProvider, CancelToken ct) {
    const Ref car = &carProvider->ActiveCar();
    const auto brake = car->HoldBrake();
    if (CarPosition) co_await PlaceCar(car, CarPosition, ct);
    const Ref camera = &InstancingStage::Instantiate(CommonTemplates::Cameras().GarageCameraController.Get());
    const Scope cameraGoes([camera] {
        if (camera) Destroy(&camera->Owner());
    });
    camera->FocusOn(car);
    // Set before Circle starts, which uses the angle at once.
    _rot = float(Random::Below(360));
    // Declared after cameraGoes and so disposed first: the circling is cancelled before its camera
    // is destroyed.
    const auto circling = CancelOnDisposeCts::Create(ct);
    Circle(camera, circling.Token()).Forget();
    camera->ZoomAnimation(1);
    co_return co_await WithScopes([this, ct](this auto, AsyncScopes& scopes) -> Task<TutorialStepProgression> {
        scopes.Add(co_await BlackoutScreen::Instance()->HideScopeAsync());
        co_return co_await Talk(ct);
    });
}

Task<> TalkBesideCar::Circle(Ref<BeautyCameraController> camera, CancelToken ct) {
    // Ends only through the token. At 5 degrees a second, a frame of 0.02 seconds adds 0.1
    // degrees, and a full circle takes 72 seconds.
    while (true) {
        // A copy, so that the configured offsets stay as they are and only pitch and yaw are
        // replaced.
        auto offset = CameraOffsets;
        offset.Placement.PitchAndYaw = {0, _rot};
        camera->OffsetTarget = offset;
        co_await NextFrame(ct);
        _rot += Time::DeltaTime() * SpinRate;
    }
}

TutorialDialogueScreenBuilder TalkBesideCar::Dialogue(const Ref<LocalizedString>& dialogue,
                                                      const std::vector<Ref<LocalizedString>>& options) {
    return TutorialDialogueScreenBuilder::Create(TextOf(dialogue))
        .AddOptions(options)
        .SplitDialogueUp()
        .WithNoInputBlocker();
}

Task<TutorialStepProgression> GameplayTutorialDialogueSequence::Talk(CancelToken ct) {
    const auto skipText = TextOf(SkipAllTutorialsOptionLocale);
    // Kept as a pointer, because the answer is recognised by identity and not by its text.
    const auto skipAll = std::make_shared<TutorialDialogueOption>(skipText, true);
    auto dialogue = Dialogue(_dialogue, _options);
    if (OffsetSkipAllTutorialsOption) dialogue.AddOption(skipAll);
    // If the option was not added, no answer can match it and the step simply leads on.
    if (co_await dialogue.Show(ct) != skipAll) co_return NextStep;
    const bool isSure = co_await UiHelper::RequestConfirmation(
        {.Body = TextOf(SkipAllTutorialsConfirmationLocale), .Ok = skipText}, UiHelper::Safe::Cancel, ct);
    // Whoever declines hears the talk again and can choose anew.
    co_return isSure ? SkipAllTutorials : RepeatStep;
}

Task<TutorialStepProgression> GameplayTutorialEndDialogueSequence::Talk(CancelToken ct) {
    co_await Dialogue(PreRewardDialogue, PreRewardDialogueOptions).Show(ct);
    co_await MockRewardCurrency(ct);
    co_await Dialogue(PostRewardDialogue, PostRewardDialogueOptions).SetCharacterBackwardsOnLastStep().Show(ct);
    co_return NextStep;
}

// The player's own money comes with the account: this only shows it.
Task<> GameplayTutorialEndDialogueSequence::MockRewardCurrency(CancelToken ct) {
    const auto& cash = GameDatabase::First<CurrencyTypes>().Cash;
    const auto earned = GameDatabase::First<MetagameData>().StartingCurrency.GetPart(cash).AsBundle();
    const auto stage = std::make_shared<CurrencyRewardStageInput>();
    stage->Reward = std::make_shared<CurrencyReward>(earned);
    stage->EarnedCurrency = earned;
    // The wallet is shown with 0 and the earned sum, whatever the account holds.
    stage->WalletContents = {cash->CreateBundle(0), earned};
    // The builder is given a reference to this empty data, so it has to live until Show has ended.
    const auto nobody = MakeOwned<GameData>();
    co_await RewardPresenterScreenBuilder::Create(*nobody, {stage}).Show(ct);
}
