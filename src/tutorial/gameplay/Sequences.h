// The steps in which the player only watches and answers.
#pragma once
#include "cameras/CameraTracks.h"
#include "foundation/CameraPlacement.h"
#include "foundation/LocalizedString.h"
#include "shell/TutorialDialogueScreenBuilder.h"
#include "tutorial/gameplay/GameplayTutorialStep.h"

class BeautyCameraController;

// The car, seen by one camera track after the other.
class GameplayTutorialIntroSequence final : public GameplayTutorialStep {
public:
    void Awake() override;
    Task<TutorialStepProgression> Run(CarProviderRef carProvider, CancelToken ct) override;
    FIELDS_OF_DERIVED(GameplayTutorialIntroSequence, GameplayTutorialStep, CarPosition, Tracks, Camera)

private:
    Task<> PlayTracks(CancelToken ct);
    Ref<SceneObject> CarPosition;
    std::vector<Ref<CameraTrackBase>> Tracks;
    Ref<::Camera> Camera;
};

// Teska speaks, and the camera circles the car meanwhile.
class TalkBesideCar : public GameplayTutorialStep {
public:
    Task<TutorialStepProgression> Run(CarProviderRef carProvider, CancelToken ct) final;
    FIELDS_OF_DERIVED(TalkBesideCar, GameplayTutorialStep, CarPosition, CameraOffsets, SpinRate)

protected:
    static TutorialDialogueScreenBuilder Dialogue(const Ref<LocalizedString>& dialogue,
                                                  const std::vector<Ref<LocalizedString>>& options);

private:
    virtual Task<TutorialStepProgression> Talk(CancelToken ct) = 0;
    Task<> Circle(Ref<BeautyCameraController> camera, CancelToken ct);
    Ref<SceneObject> CarPosition;  // none: it stays where it is
    CameraFramingPlacementPair CameraOffsets;
    float SpinRate = 5;  // degrees a second
    float _rot = 0;
};

class GameplayTutorialDialogueSequence final : public TalkBesideCar {
public:
    FIELDS_OF_DERIVED(GameplayTutorialDialogueSequence, TalkBesideCar, _dialogue, _options,
                      OffsetSkipAllTutorialsOption, SkipAllTutorialsOptionLocale, SkipAllTutorialsConfirmationLocale)

private:
    Task<TutorialStepProgression> Talk(CancelToken ct) override;
    Ref<LocalizedString> _dialogue;
    std::vector<Ref<LocalizedString>> _options;
    bool OffsetSkipAllTutorialsOption = false;  // whether that is an answer, too
    Ref<LocalizedString> SkipAllTutorialsOptionLocale, SkipAllTutorialsConfirmationLocale;
};

// The last words, and what the player has earned.
class GameplayTutorialEndDialogueSequence final : public TalkBesideCar {
public:
    FIELDS_OF_DERIVED(GameplayTutorialEndDialogueSequence, TalkBesideCar, PreRewardDialogue, PreRewardDialogueOptions,
                      PostRewardDialogue, PostRewardDialogueOptions)

private:
    Task<TutorialStepProgression> Talk(CancelToken ct) override;
    static Task<> MockRewardCurrency(CancelToken ct);
    Ref<LocalizedString> PreRewardDialogue, PostRewardDialogue;
    std::vector<Ref<LocalizedString>> PreRewardDialogueOptions, PostRewardDialogueOptions;
};
