/*
 * Keeps an entry for each running trick and stacks them. FixedUpdate fetches the car's trick
 * states, updates or creates their entries and destroys those that are over; Update moves and
 * scales the rest toward their place. Destroyed entries turn into empty Refs, which both sweep out
 * before they walk the list.
 */
#include "hud/controls/ActiveTrickListDisplay.h"

#include "engine/core/Time.h"
#include "foundation/InstancingStage.h"
#include "foundation/MathUtility.h"

REGISTER_TYPE(ActiveTrickListDisplay);

static bool IsGone(const Ref<TrickListDisplayEntry>& entry) { return !entry; }

// Tricks that have ended are there for a single step.
void ActiveTrickListDisplay::FixedUpdate() {
    std::erase_if(_entryInstances, IsGone);
    _trickStates.clear();
    if (_carManager) _carManager->GetTrickStates(_trickStates);
    for (const auto& state : _trickStates) EntryOf(state).SetOrUpdateTrickState(state);

    for (const auto& entry : _entryInstances) {
        // An entry stays while it plays its ending, or while it is active and its trick is still
        // reported.
        const bool goesOn = entry->GetState() == Entry::State::Ending ||
                            (entry->GetState() == Entry::State::Active &&
                             std::ranges::count(_trickStates, entry->GetTrickId(), &TrickState::Id) > 0);
        if (!goesOn || !_carManager) Destroy(&entry->Owner());
    }
    std::erase_if(_entryInstances, IsGone);
}

TrickListDisplayEntry& ActiveTrickListDisplay::EntryOf(const TrickState& state) {
    const auto found = std::ranges::find_if(_entryInstances, [&](const Ref<Entry>& entry) {
        // An entry that is ending does not match, so doing the same trick again gets a fresh one.
        return entry->GetTrickId() == state.Id && entry->GetState() == Entry::State::Active;
    });
    if (found != _entryInstances.end()) return **found;
    return InstancingStage::InstantiateUiTemplate(*_entryTemplate, [this](Entry& entry) {
        // Has to be in the list first, as LayOut finds its place by walking it; shares of 1 then
        // put it there without a glide.
        _entryInstances.emplace_back(&entry);
        LayOut(1, 1, &entry);
    });
}

void ActiveTrickListDisplay::Update() {
    std::erase_if(_entryInstances, IsGone);
    const float dt = Time::UnscaledDeltaTime();
    // Clamped so that a long frame cannot carry an entry past its goal.
    LayOut(MathUtility::Clamp01(MathUtility::GetLerpOverTime(_scaleChangeRate, dt)),
           MathUtility::Clamp01(MathUtility::GetLerpOverTime(_speed, dt)));
}

// From the bottom up. Each goes that share of the way to its size and place.
void ActiveTrickListDisplay::LayOut(float scaleShare, float moveShare, const Entry* onlyThis) const {
    float bottom = 0;
    const auto place = [&](const Entry& entry) {
        auto& rectangle = *entry.Owner().GetComponent<RectTransform>();
        if (!onlyThis || onlyThis == &entry) {
            const float scale = std::min(1 + _scalePerPoint * entry.GetScore(), _maxScale);
            entry.Owner().SetLocalScale(glm::mix(entry.Owner().LocalScale(), Vec3{scale}, scaleShare));
            rectangle.SetAnchoredPosition(glm::mix(rectangle.AnchoredPosition(), Vec2{0, bottom}, moveShare));
        }
        // Counts for entries that are not placed too. A height of 40 at scale 1.5 with spacing 5
        // puts the next one 65 higher.
        bottom += rectangle.Size().y * entry.Owner().LocalScale().y + _spacing;
    };
    if (_flipLayout)
        for (const auto& entry : _entryInstances) place(*entry);
    else
        for (const auto& entry : std::views::reverse(_entryInstances)) place(*entry);
}
