// The game's own steps for authored animations.
#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/tween/AnimationSequence.h"
#include "engine/ui/Graphic.h"

class GraphicColorSet;

// Plays the sequences below an object, each a little later than the one before.
class PlayChildSequences final : public AnimationStep {
public:
    const Ref<SceneObject>& Target() const { return target; }
    void SetTarget(SceneObject* object) { target = object; }
    // Gives the list itself, so entries are added and removed in place.
    std::vector<Ref<SceneObject>>& Ignore() { return ignore; }
    float DelayBetweenSequences() const { return delayBetweenSequences; }
    void SetDelayBetweenSequences(float seconds) { delayBetweenSequences = seconds; }
    const std::string& NameToMatch() const { return nameToMatch; }
    void SetNameToMatch(std::string name) { nameToMatch = std::move(name); }

    std::string DisplayName() const override { return "Play Child Sequences"; }
    void AddTweenToSequence(Sequence& sequence) override;
    void ResetToInitialState() override;
    FIELDS_OF_DERIVED(PlayChildSequences, AnimationStep, target, ignore, DirectChildrenOnly, IgnoreDirectlyDisabled,
                      delayBetweenSequences, MatchName, nameToMatch)

private:
    bool IsIgnored(const SceneObject& object) const;
    // Building and resetting both go through it without asking, so it has to be set first.
    Ref<SceneObject> target;
    // Passes over the listed objects themselves, not the ones below them.
    std::vector<Ref<SceneObject>> ignore;
    // When on, each child gives one sequence at most and nothing deeper is looked at.
    bool DirectChildrenOnly = false;
    bool IgnoreDirectlyDisabled = true;
    // Seconds from the start of one to the start of the next, however long each of them lasts.
    float delayBetweenSequences = 0;
    bool MatchName = false;
    // Counts only while MatchName is on, and then the whole name must be equal. Setting it does
    // not switch MatchName on.
    std::string nameToMatch;
};

// Plays the sequences of a list, each later than the one before by the same delay. Unlike the step
// for children it does not ask for a name or whether an object is active.
class PlaySequenceList final : public AnimationStep {
public:
    std::vector<Ref<AnimationSequence>>& Targets() { return targets; }
    float DelayBetweenSequences() const { return delayBetweenSequences; }
    void SetDelayBetweenSequences(float seconds) { delayBetweenSequences = seconds; }

    std::string DisplayName() const override { return "Play Sequence List"; }
    std::string GetDisplayNameForEditor(int index) const override;
    void AddTweenToSequence(Sequence& sequence) override;
    void ResetToInitialState() override;
    FIELDS_OF_DERIVED(PlaySequenceList, AnimationStep, targets, delayBetweenSequences)

private:
    // The order matters, as the place sets the delay: with 0.2 the third one waits 0.4 seconds.
    std::vector<Ref<AnimationSequence>> targets;
    float delayBetweenSequences = 0;
};

// Plays a sound once when its turn comes. Steps after it may wait until it has ended.
class PlayUiSoundBase : public AnimationStep {
public:
    bool AppendClipDuration() const { return appendClipDuration; }
    void SetAppendClipDuration(bool appends) { appendClipDuration = appends; }
    SceneObject* PlaySourceObject() const { return playSourceObject.Get(); }
    void SetPlaySourceObject(SceneObject* object) { playSourceObject = object; }

    void AddTweenToSequence(Sequence& sequence) override;
    // Asked once for each build; null keeps the step out of the sequence. The leading colons are
    // needed because the method hides the type of the same name.
    virtual ::AudioClip* AudioClip() const = 0;
    FIELDS_OF_DERIVED(PlayUiSoundBase, AnimationStep, appendClipDuration, playSourceObject)

private:
    // When on, a pause as long as the clip follows the callback, so the step lasts as long as its
    // sound. Otherwise it takes no time.
    bool appendClipDuration = false;
    Ref<SceneObject> playSourceObject;  // where there is one, it plays only while that is active
};

// The plain case: one fixed clip, whatever the place of the object.
class PlayUiSound final : public PlayUiSoundBase {
public:
    std::string DisplayName() const override { return "Play UI Sound"; }
    ::AudioClip* AudioClip() const override { return audioClip.Get(); }
    FIELDS_OF_DERIVED(PlayUiSound, PlayUiSoundBase, audioClip)

private:
    Ref<::AudioClip> audioClip;
};

// Chooses its sound by the place of an object among its sisters: a list that plays a scale.
class PlaySequentialChildIndexUiSound final : public PlayUiSoundBase {
public:
    std::string DisplayName() const override { return "Play Sequential UI Sound (Child Index)"; }
    ::AudioClip* AudioClip() const override;
    FIELDS_OF_DERIVED(PlaySequentialChildIndexUiSound, PlayUiSoundBase, audioClips, rootReference)

private:
    // May be empty: the step is then silent.
    std::vector<Ref<::AudioClip>> audioClips;
    // Its place is read at each build, so after the list is reordered the sequence has to be built
    // again to follow.
    Ref<SceneObject> rootReference;
};

// Fades the graphics of a colour set to the colours of that set, all over the same time. It notes
// the colours they had when the sequence was built, and a reset puts those back.
class TweenToColorSet final : public AnimationStep {
public:
    std::string DisplayName() const override { return "Tween To Color Set"; }
    void AddTweenToSequence(Sequence& sequence) override;
    void ResetToInitialState() override;
    FIELDS_OF_DERIVED(TweenToColorSet, AnimationStep, _duration, _target)

private:
    struct PreviousValue {
        Ref<::Graphic> Graphic;
        Colour Color;
    };
    float _duration = 1;
    // Without one, building logs an error and adds nothing, while resetting just returns.
    Ref<GraphicColorSet> _target;
    std::vector<PreviousValue> _previousValues;
};
