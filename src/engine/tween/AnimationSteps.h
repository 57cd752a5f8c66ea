// The steps that any authored animation can use. Where no start is given, a change starts from what it finds.
#pragma once
#include "engine/scene/SceneObject.h"
#include "engine/tween/AnimationSequence.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"

// A change of one value, which the derived step reads and writes. A reset gives back what was there before the first
// play.
template<class Step, class Changed, class Value>
class ChangeStep : public AnimationStep {
public:
    Ref<Changed> Target;
    std::optional<Value> From;
    Value To{};
    float Duration = 0.2f;
    Easing Ease = ::Ease::OutCubic;

    void AddTweenToSequence(Sequence& sequence) override {
        if (!Target) return;
        if (!_initial) _initial = Step::Read(*Target);
        Add(Tween::Of(*Target, &Step::Read, &Step::Write, To, Duration, From).SetEase(Ease), sequence);
    }
    void ResetToInitialState() override {
        if (Target && _initial) Step::Write(*Target, *_initial);
    }
    FIELDS_OF_DERIVED(ChangeStep, AnimationStep, Target, From, To, Duration, Ease)

private:
    std::optional<Value> _initial;
};

class FadeStep final : public ChangeStep<FadeStep, CanvasGroup, float> {
public:
    FadeStep() { To = 1; }
    std::string DisplayName() const override { return "Fade"; }
    static float Read(const CanvasGroup& group) { return group.Alpha(); }
    static void Write(CanvasGroup& group, float alpha) { group.SetAlpha(alpha); }
};

// By how much a rectangle stands beside the place that its layout gives it.
class MoveStep final : public ChangeStep<MoveStep, RectTransform, Vec2> {
public:
    std::string DisplayName() const override { return "Move"; }
    static Vec2 Read(const RectTransform& rectangle) { return rectangle.Shift(); }
    static void Write(RectTransform& rectangle, Vec2 shift) { rectangle.SetShift(shift); }
};

class ScaleStep final : public ChangeStep<ScaleStep, SceneObject, Vec3> {
public:
    ScaleStep() { To = Vec3{1}; }
    std::string DisplayName() const override { return "Scale"; }
    static Vec3 Read(const SceneObject& object) { return object.LocalScale(); }
    static void Write(SceneObject& object, Vec3 scale) { object.SetLocalScale(scale); }
};

// Degrees, counter-clockwise. A whole turn goes to 360.
class TurnStep final : public ChangeStep<TurnStep, SceneObject, float> {
public:
    std::string DisplayName() const override { return "Turn"; }
    static float Read(const SceneObject& object) {
        return glm::degrees(2 * std::atan2(object.LocalRotation().z, object.LocalRotation().w));
    }
    static void Write(SceneObject& object, float angle) {
        object.SetLocalRotation(glm::angleAxis(glm::radians(angle), Forward));
    }
};

class SizeStep final : public ChangeStep<SizeStep, RectTransform, Vec2> {
public:
    std::string DisplayName() const override { return "Size"; }
    static Vec2 Read(const RectTransform& rectangle) { return rectangle.Size(); }
    static void Write(RectTransform& rectangle, Vec2 size) { rectangle.SetSize(size); }
};

class ColourStep final : public ChangeStep<ColourStep, Graphic, Colour> {
public:
    std::string DisplayName() const override { return "Colour"; }
    static Colour Read(const Graphic& graphic) { return graphic.GetColour(); }
    static void Write(Graphic& graphic, Colour colour) { graphic.SetColour(colour); }
};

class SetActiveStep final : public AnimationStep {
public:
    Ref<SceneObject> Target;
    bool IsActive = true;
    std::string DisplayName() const override { return "Set active"; }
    void AddTweenToSequence(Sequence& sequence) override;
    void ResetToInitialState() override;
    FIELDS_OF_DERIVED(SetActiveStep, AnimationStep, Target, IsActive)

private:
    std::optional<bool> _initial;
};
