/*
 * Builds what each step adds to a larger sequence. The steps for sequences and colours join their
 * parts in a sequence of their own, so that these run side by side, and hand it to Add with the
 * caller's one; a sound is a callback in such a sequence. Resetting goes straight to the sequences
 * or graphics.
 */
#include "ui/effects/UiAnimationSteps.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "ui/GraphicColorSet.h"
#include "world/sound/SoundController.h"

REGISTER_TYPE(PlayChildSequences);
REGISTER_TYPE(PlaySequenceList);
REGISTER_TYPE(PlayUiSound);
REGISTER_TYPE(PlaySequentialChildIndexUiSound);
REGISTER_TYPE(TweenToColorSet);

// ----------------------------------------------------------------------------------------------------- child sequences

bool PlayChildSequences::IsIgnored(const SceneObject& object) const {
    return std::ranges::any_of(ignore, [&](const auto& ignored) { return ignored == &object; });
}

void PlayChildSequences::AddTweenToSequence(Sequence& sequence) {
    std::vector<AnimationSequence*> candidates;
    if (DirectChildrenOnly) {
        for (auto* child : target->Children())
            if (auto* found = child->GetComponent<AnimationSequence>()) candidates.push_back(found);
    } else {
        candidates = target->GetAllInChildren<AnimationSequence>();
    }
    Sequence combined;
    int taken = 0;
    for (auto* candidate : candidates) {
        const auto& object = candidate->Owner();
        // Looks at the object's own switch alone, so an object that is on below one that is off
        // still counts.
        if ((IgnoreDirectlyDisabled && !object.ActiveSelf()) || IsIgnored(object)) continue;
        if (MatchName && object.Name() != nameToMatch) continue;
        // Only sequences that passed the tests are counted, so those left out make no gap: with a
        // delay of 0.1 the rest start at 0, 0.1 and 0.2.
        combined.Join(candidate->GenerateSequence().SetDelay(delayBetweenSequences * float(taken++)));
    }
    Add(combined, sequence);
}

void PlayChildSequences::ResetToInitialState() {
    // Neither name, depth nor switch is asked here, unlike when playing: just the ignore list
    // keeps a sequence out.
    for (auto* found : target->GetAllInChildren<AnimationSequence>())
        if (!IsIgnored(found->Owner())) found->ResetToInitialState();
}

// ------------------------------------------------------------------------------------------------------- sequence list

std::string PlaySequenceList::GetDisplayNameForEditor(int index) const {
    return AnimationStep::GetDisplayNameForEditor(index) + " (" + std::to_string(targets.size()) + "x Sequences)";
}

void PlaySequenceList::AddTweenToSequence(Sequence& sequence) {
    Sequence combined;
    for (std::size_t i = 0; i < targets.size(); ++i)
        combined.Join(targets[i]->GenerateSequence().SetDelay(delayBetweenSequences * float(i)));
    Add(combined, sequence);
}

void PlaySequenceList::ResetToInitialState() {
    for (const auto& target : targets) target->ResetToInitialState();
}

// -------------------------------------------------------------------------------------------------------------- sounds

void PlayUiSoundBase::AddTweenToSequence(Sequence& sequence) {
    auto* clip = AudioClip();
    // Decided when the sequence is built. A step without a clip adds nothing, not even a pause.
    if (!clip || (playSourceObject && !playSourceObject->ActiveInHierarchy())) return;
    Sequence sound;
    // The callback runs later than this method, so it holds its own Ref and looks at it again.
    sound.AppendCallback([clip = Ref(clip)] {
        if (clip) SoundController::Instance()->PlayUiSound(clip.Get());
    });
    if (appendClipDuration) sound.AppendInterval(clip->Length());
    Add(sound, sequence);
}

::AudioClip* PlaySequentialChildIndexUiSound::AudioClip() const {
    if (audioClips.empty() || !rootReference) return nullptr;
    // Begins again after the last clip: with 5 clips, the object at place 7 gets clip 2.
    return audioClips[std::size_t(rootReference->SiblingIndex()) % audioClips.size()].Get();
}

// ------------------------------------------------------------------------------------------------------------- colours

void TweenToColorSet::AddTweenToSequence(Sequence& sequence) {
    if (!_target) {
        Log::Error("Target Color Set is null");
        return;
    }
    // Taken anew at each build, so a reset leads back to the colours from just before the latest
    // one.
    _previousValues.clear();
    Sequence combined;
    for (const auto& pair : _target->Colors()) {
        if (!pair.Graphic) continue;
        _previousValues.push_back({pair.Graphic, pair.Graphic->GetColour()});
        combined.Join(Tween::Of(*pair.Graphic, &Graphic::GetColour, &Graphic::SetColour, pair.Color, _duration));
    }
    Add(combined, sequence);
}

void TweenToColorSet::ResetToInitialState() {
    if (!_target) return;
    for (const auto& previous : _previousValues)
        if (previous.Graphic) previous.Graphic->SetColour(previous.Color);
}
