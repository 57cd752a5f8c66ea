/*
 * Sorts the entries by their first character, then measures where each letter begins and makes the
 * pips. Afterwards a drag on the list itself lets go of the held pip, while the scrubber holds the
 * nearest pip and glides the list to it. The list's change of value leads to MarkPipInView, which
 * follows _lastScrubberHeldPip, or the scroll position where that is -1.
 */
#include "ui/lists/AlphabetScrollBar.h"

#include <unicode/utf8.h>

#include <algorithm>

#include "foundation/ComparisonUtility.h"
#include "foundation/InstancingStage.h"
#include "foundation/TransformUtilities.h"
#include "foundation/ui/UiUtilities.h"

REGISTER_TYPE(AlphabetScrollBarPip);
REGISTER_TYPE(AlphabetScrollBar);

void AlphabetScrollBarPip::SetPipActive(bool pipActive, bool initialising) {
    // A new pip is already false, so only initialising gets its inactive look applied. It also
    // keeps the punch from playing.
    if (!initialising && _state == pipActive) return;
    _state = pipActive;
    (pipActive ? _active : _inactive)->Apply();
    if (!initialising && _punchAnim) _punchAnim->Play();
}

// Whole characters, whatever number of bytes they take; UTF-8 sorts as the characters' numbers do.
static std::string FirstCharacter(const std::string& text) {
    std::size_t end = 0;
    // Moves end past one whole character: one byte for A, two for É.
    if (!text.empty()) U8_FWD_1(text.data(), end, text.size());
    return text.substr(0, end);
}

// How far along the list a place of its content is, from 0 to 1. A list that does not scroll is at its start.
static float ScrollShare(const ScrollRect& scroll, float place) {
    // Only the hidden part can be scrolled: content of 3000 in a view of 1000 leaves 2000, so
    // place 500 is 0.25. Places near the end give more than 1.
    const float hidden = scroll.Content->Size().x - scroll.View().Size().x;
    return hidden > 0 ? place / hidden : 0;
}

void AlphabetScrollBar::Start() {
    _pipTemplate->Owner().SetActive(false);
    _scrubberTooltipAnimationState.InitToState(false);
    std::vector<Entry> entries;
    for (auto* resolver : _alphabetElementsContainerRoot->GetAllInChildren<IAlphabetScrollBarLetterResolver>(true)) {
        auto& object = dynamic_cast<Component&>(*resolver).Owner();
        const auto text = resolver->GetAlphabetScrollBarTextValue();
        if (object.ActiveSelf() && !text.empty())
            entries.push_back({FirstCharacter(text), &object.GetOrAddComponent<RectTransform>()});
    }
    // Brings equal characters together, on which BuildPips relies. Being stable, it keeps the
    // order of the entries within a letter.
    std::ranges::stable_sort(entries, {}, &Entry::character);
    for (std::size_t i = 0; i < entries.size(); ++i) entries[i].rectangle->Owner().SetSiblingIndex(int(i));
    _scrollRect->OnValueChanged.Add(this, [this](Vec2) { MarkPipInView(); });
    BuildPips(std::move(entries)).Forget();
}

Task<> AlphabetScrollBar::BuildPips(std::vector<Entry> entries) {
    // The sorted entries have to be laid out before their places can be measured.
    co_await UiUtilities::ForceUpdateCanvasesOncePerFrame(DestroyToken());
    // Entries may have been destroyed during the wait.
    std::erase_if(entries, [](const Entry& entry) { return !entry.rectangle; });
    std::vector<float> starts;  // of each pip
    // Each round takes one run of equal characters, end not included: A, A, B gives 0 to 2, then 2
    // to 3.
    for (std::size_t begin = 0, end; begin < entries.size(); begin = end) {
        const auto& character = entries[begin].character;
        for (end = begin; end < entries.size() && entries[end].character == character;) ++end;
        // Letters that begin in the same column of several rows share a pip.
        const float start = ScrollShare(
            *_scrollRect, TransformUtilities::RectRelativeTo(*entries[begin].rectangle, *_scrollRect->Content).x);
        const auto same =
            std::ranges::find_if(starts, [&](float other) { return ComparisonUtility::IsApproximately(other, start); });
        if (same != starts.end()) {
            // A start is added with each new pip, so the same index fits both lists.
            auto& pip = _pips[std::size_t(same - starts.begin())];
            pip.Characters.push_back(character);
            pip.End = entries[end - 1].rectangle;
            continue;
        }
        starts.push_back(start);
        InstancingStage::InstantiateUiTemplate(*_pipTemplate, [&](AlphabetScrollBarPip& pip) {
            _pips.push_back({{character}, &pip, entries[begin].rectangle, entries[end - 1].rectangle});
            pip.SetPipActive(false, true);
        });
    }
}

float AlphabetScrollBar::JumpTarget(const Pips& pip) const {
    // When the first entry is gone, the pip leads to the start of the list.
    if (!pip.Start) return 0;
    return ScrollShare(*_scrollRect,
                       TransformUtilities::RectRelativeTo(*pip.Start, *_scrollRect->Content).x - _targetPadding);
}

void AlphabetScrollBar::MarkPipInView() {
    int inView = std::max(0, _lastScrubberHeldPip);
    // A held pip stays marked whatever the position says, since the last letters may lie too near
    // the end for the list to reach their target.
    if (_lastScrubberHeldPip < 0) {
        const float position = _scrollRect->HorizontalNormalisedPosition();
        // The last pip whose target is reached wins; before any is reached, the first one is
        // marked.
        for (int i = 0; i < int(_pips.size()); ++i)
            if (JumpTarget(_pips[std::size_t(i)]) <= position) inView = i;
    }
    for (int i = 0; i < int(_pips.size()); ++i) _pips[std::size_t(i)].PipInstance->SetPipActive(i == inView, false);
}

void AlphabetScrollBar::Update() {
    // The list's own drag goes first and stops the tween, which would pull against the finger.
    // Lifting the finger from the scrubber does not let go of the pip; only this does.
    if (UiUtilities::IsDragging(*_scrollRect)) {
        _lastScrubberHeldPip = -1;
        _scrollTween.Kill();
    } else if (_scrubber->IsDragging() && !_pips.empty()) {
        Scrub();
    }
    _scrubberTooltipAnimationState.SetState(_scrubber->IsDragging() && _lastScrubberHeldPip >= 0);
}

void AlphabetScrollBar::Scrub() {
    _scrollRect->StopMovement();
    const float finger = _scrubber->GetScreenPosition().x;
    const auto nearest = std::ranges::min_element(
        _pips, {}, [&](const Pips& pip) { return std::abs(pip.PipInstance->Owner().Position().x - finger); });
    // Goes on only when another pip is nearest, or the tweens would start anew in every frame.
    if (std::exchange(_lastScrubberHeldPip, int(nearest - _pips.begin())) == int(nearest - _pips.begin())) return;

    const Vec3 place = nearest->PipInstance->Owner().Position();
    _tooltipTween.Kill();
    // A new touch puts the tooltip at its pip at once; it glides only while the same finger moves
    // on.
    if (_scrubber->IsNewPointerStarted()) {
        _scrubberTooltip->Owner().SetPosition(place);
    } else {
        _tooltipTween = Tween::Of(_scrubberTooltip->Owner(), &SceneObject::Position, &SceneObject::SetPosition, place,
                                  _scrubberScrollViewSnapDuration)
                            .SetEase(Ease::OutExpo);
        _tooltipTween.Play();
    }
    // A shared pip names just its ends: A, B and C read "A - C".
    const auto& characters = nearest->Characters;
    _scrubberTooltipText->SetText(
        Label::Literal(characters.size() == 1 ? characters.front() : characters.front() + " - " + characters.back()));
    _scrollTween.Kill();
    _scrollTween =
        Tween::Of(*_scrollRect, &ScrollRect::HorizontalNormalisedPosition, &ScrollRect::SetHorizontalNormalisedPosition,
                  JumpTarget(*nearest), _scrubberScrollViewSnapDuration)
            .SetEase(Ease::OutExpo);
    _scrollTween.Play();
}
