/*
 * Gathers what a dialogue says and offers before it is shown. Create makes the whole text one
 * step; the other methods change this object and return it, so calls can be chained. Their order
 * counts: split the text first, then turn the character on the last step.
 */
#include "shell/TutorialDialogueScreenBuilder.h"

#include <ranges>
#include <stdexcept>

#include "foundation/StringUtility.h"
#include "ui/CanvasManager.h"

using Builder = TutorialDialogueScreenBuilder;

Builder Builder::Create(std::string dialogue) {
    Builder builder;
    builder._dialogueSteps.push_back({std::move(dialogue)});
    return builder;
}

Builder& Builder::SplitDialogueUp() {
    std::vector<TutorialDialogueStep> steps;
    for (const auto& step : _dialogueSteps) {
        for (const auto line : std::views::split(step.Text, '\n')) {
            std::string text(line.begin(), line.end());
            // Blank lines make no step: "A", an empty line and "B" give two. Each line inherits
            // the direction of the step it came from, so a turn made before the split would reach
            // all of its lines.
            if (!StringUtility::IsBlank(text)) steps.push_back({std::move(text), step.CharacterFacingBackwards});
        }
    }
    return _dialogueSteps = std::move(steps), *this;
}

Builder& Builder::SetCharacterBackwardsOnLastStep() {
    // A split leaves no steps when the whole text was blank.
    if (_dialogueSteps.empty()) throw std::logic_error("A dialogue without lines has no last one");
    return _dialogueSteps.back().CharacterFacingBackwards = true, *this;
}

Builder& Builder::WithNoInputBlocker() { return _inputBlocker = false, *this; }

Builder& Builder::WithBlackout(bool animateIn, bool animateOut) {
    _blackout = true;
    _animateBlackoutIn = animateIn;
    _animateBlackoutOut = animateOut;
    return *this;
}

Builder& Builder::AddOption(TutorialDialogueOptionRef option) { return _options.push_back(std::move(option)), *this; }

Builder& Builder::AddOptions(const std::vector<std::string>& options) {
    // The option objects are made here, so a caller who wants to compare answers finds them
    // through Options(), in the order given.
    for (const auto& text : options) AddOption(std::make_shared<TutorialDialogueOption>(text));
    return *this;
}

Builder& Builder::AddOptions(const std::vector<Ref<LocalizedString>>& options) {
    for (const auto& text : options) AddOption(std::make_shared<TutorialDialogueOption>(TextOf(text)));
    return *this;
}

Builder& Builder::WithHotspot(RectTransform& hotspot) { return _hotspot = &hotspot, *this; }

Builder& Builder::AboveCanvasOf(const SceneObject& target) {
    // Without an order from the canvas manager, the sorting settings stay as they were.
    if (const auto order = CanvasManager::OrderAbove(target)) {
        _overrideCanvasSortingOrder = true;
        _canvasSortingOrder = *order;
    }
    return *this;
}
