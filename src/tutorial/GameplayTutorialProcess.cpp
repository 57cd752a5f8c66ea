/*
 * Spawns a car and leads the player through the tutorial steps in order, with music and sound
 * effects on meanwhile. Execute owns the car and the loop, and Perform runs one step against an
 * offer to skip everything. Whichever ends first decides, but Perform returns only when the step
 * itself has ended, so two steps never hold the car at once.
 */
#include "tutorial/GameplayTutorialProcess.h"

#include "app/TempCarProvider.h"
#include "cars/spawning/CarFactory.h"
#include "foundation/CancelOnDisposeCts.h"
#include "hud/TutorialHudScreen.h"
#include "store/TrackPresenter.h"
#include "tutorial/gameplay/GameplayTutorialStep.h"
#include "world/sound/MusicPlayer.h"
#include "world/sound/SoundController.h"

REGISTER_TYPE(GameplayTutorialProcess);

using Result = GameplayTutorialProcess::Result;

Task<Result> GameplayTutorialProcess::Execute(CancelToken ct) {
    MusicPlayer::Instance()->StartMusicIfNeeded();
    const auto music = TrackPresenter::PresentScope(ct);
    const auto sound = SoundController::Instance()->ActivateScope(SoundChannels::Sfx);
    const auto work = CancelOnDisposeCts::Create(ct, DestroyToken());
    const auto car =
        co_await CarFactory::Spawn(CarBuild::Stock(_car), true, Owner().Position(), Owner().Rotation(), work.Token());
    // Locals end in reverse order: the provider is let go first, then the car despawns, and only
    // then do the work token, the sound and the music end.
    const auto carGoes = CarFactory::DespawnOnDispose(car);
    const auto carProvider = std::make_shared<TempCarProvider>(*car);
    // The index moves on unless the step asks to be repeated: if the second of three steps repeats
    // once, the order is 0, 1, 1, 2. An empty list is complete at once.
    for (std::size_t step = 0; step < _tutorialSteps.size();) {
        const auto progression = co_await Perform(_tutorialSteps[step], carProvider, work.Token());
        if (progression == TutorialStepProgression::SkipAllTutorials) co_return Result::SkipAllGameplayTutorials;
        if (progression != TutorialStepProgression::RepeatStep) ++step;
    }
    co_return Result::Complete;
}

// The step ends before the next one begins, whoever has decided.
Task<TutorialStepProgression> GameplayTutorialProcess::Perform(Ref<GameplayTutorialStep> step,
                                                               std::shared_ptr<const ICarProvider> carProvider,
                                                               CancelToken ct) {
    auto attempt = CancelOnDisposeCts::Create(ct);
    const auto skipped =
        step->CanSkipStep() ? OfferToSkip(carProvider, attempt.Token()) : Attach(Completion<>().Get(), attempt.Token());
    const auto run = step->Run(carProvider, attempt.Token());
    // Index 1 is the offer to skip. If that wait failed, for instance by cancellation, it is no
    // skip, and the step's own result counts.
    const bool skips = co_await WhenAny(run, skipped) == 1 && !skipped.HasFailed();
    if (skips) attempt.Cancel();
    co_await run.Ended();
    run.MarkObserved();
    if (skips) co_return TutorialStepProgression::SkipAllTutorials;
    co_return run.Result();
}

Task<> GameplayTutorialProcess::OfferToSkip(std::shared_ptr<const ICarProvider> carProvider, CancelToken ct) {
    auto& screen = TutorialSkipScreen::Instantiate(&carProvider->ActiveCar());
    const auto ends = DisposeAtEnd(screen);
    co_await screen.OnSkip.Next(ct);
}
