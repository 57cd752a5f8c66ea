// A value that changes over time, and sequences of such changes.
//
//   auto fade = Tween::Of(group, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 1, 0.2f).SetEase(Ease::OutQuad);
//   Sequence intro;
//   intro.Append(fade).Join(slide).AppendInterval(0.1f).AppendCallback(ring);
//   intro.Play();
//
// A Tween is a handle: copies mean the same change, and one made by Tween{} means none, on which every call does
// nothing. Nothing runs before Play. A change starts from the value that it finds when its turn comes, unless a start
// is given: that one shows as soon as the tween plays. It ends by itself when its target is destroyed.
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "engine/core/Task.h"
#include "engine/core/Time.h"
#include "engine/tween/Ease.h"

class Tween {
public:
    Tween() = default;

    // The target's getter and setter are members of it or functions that take it.
    template<class Target, class Get, class Set, class Value = std::decay_t<std::invoke_result_t<Get, Target&>>>
        requires std::is_base_of_v<Object, Target>
    static Tween Of(Target& target, Get get, Set set, std::type_identity_t<Value> to, float seconds,
                    std::optional<std::type_identity_t<Value>> from = {});
    template<class Get, class Set, class Value = std::decay_t<std::invoke_result_t<Get>>>
    static Tween To(Get get, Set set, std::type_identity_t<Value> to, float seconds,
                    std::optional<std::type_identity_t<Value>> from = {});

    Tween& SetEase(const Easing& ease);
    Tween& SetDelay(float seconds);
    Tween& SetLoops(int count, bool isPingPong = false);  // -1: without end
    Tween& SetClock(Clock clock);                         // unscaled unless told otherwise: it runs on in a pause
    Tween& OnComplete(std::function<void()> call);        // is added to those that are there

    void Play();  // from the start, or on from a pause; the first step comes with the next frame
    void Pause();
    void Kill();                               // stops where it is; nothing is called any more
    void Complete(bool withCallbacks = true);  // jumps to the end state

    explicit operator bool() const { return _state != nullptr; }
    bool IsActive() const;  // played, and neither complete nor killed
    bool IsPlaying() const;
    float Delay() const;
    float Duration() const;  // all loops, without the delay; infinite where it never ends
    float Elapsed() const;   // likewise
    float ElapsedFraction() const;
    Task<> Ended(CancelToken token = {}) const;  // complete or killed

    friend bool operator==(const Tween&, const Tween&) = default;

protected:
    friend class Sequence;
    friend class Tweens;
    // One change, however often a sequence repeats it.
    struct Change {
        virtual ~Change() = default;
        virtual void ShowStart() = 0;  // where one is given
        virtual void Begin() = 0;
        virtual void Apply(float share) = 0;
        bool isBegun = false;
    };
    template<class Get, class Set, class Value>
    struct ValueChange;
    struct State;

    static Tween Make(std::shared_ptr<Change> change, float seconds, const Object* target);
    std::shared_ptr<State> _state;
};

// Changes on one time line. What is added is taken over as it stands at that moment.
class Sequence : public Tween {
public:
    Sequence();
    Sequence& Append(const Tween& tween);                 // after all that is there
    Sequence& Join(const Tween& tween);                   // starts with the one added last
    Sequence& Insert(float seconds, const Tween& tween);  // starts at that time
    Sequence& AppendInterval(float seconds);
    Sequence& AppendCallback(std::function<void()> call);
    Sequence& InsertCallback(float seconds, std::function<void()> call);
};

// Runs all that play, once a frame before the update.
class Tweens {
public:
    static void Update();
    static void Reset();
};

// ---------------------------------------------------------------------------------------------------------------------

template<class Value>
Value Between(const Value& from, const Value& to, float share) {
    if constexpr (std::is_same_v<Value, Colour>)
        return Mix(from, to, share);
    else if constexpr (std::is_same_v<Value, Quat>)
        return glm::slerp(from, to, share);
    else if constexpr (std::is_integral_v<Value>)
        return Value(std::lround(float(from) + float(to - from) * share));
    else
        return from + (to - from) * share;
}

template<class Get, class Set, class Value>
struct Tween::ValueChange final : Change {
    ValueChange(Get get, Set set, Value to, std::optional<Value> from)
        : get(std::move(get)), set(std::move(set)), to(std::move(to)), given(std::move(from)), from(this->to) {}
    void ShowStart() override {
        if (given) set(*given);
    }
    void Begin() override { from = given ? *given : get(); }
    void Apply(float share) override { set(share == 1 ? to : Between(from, to, share)); }

    Get get;
    Set set;
    Value to;
    std::optional<Value> given;
    Value from;
};

template<class Get, class Set, class Value>
Tween Tween::To(Get get, Set set, std::type_identity_t<Value> to, float seconds,
                std::optional<std::type_identity_t<Value>> from) {
    return Make(std::make_shared<ValueChange<Get, Set, Value>>(std::move(get), std::move(set), to, from), seconds,
                nullptr);
}

template<class Target, class Get, class Set, class Value>
    requires std::is_base_of_v<Object, Target>
Tween Tween::Of(Target& target, Get get, Set set, std::type_identity_t<Value> to, float seconds,
                std::optional<std::type_identity_t<Value>> from) {
    const auto read = [reference = Ref<Target>(&target), get, to]() -> Value {
        auto* alive = reference.Get();
        return alive ? Value(std::invoke(get, *alive)) : to;
    };
    const auto write = [reference = Ref<Target>(&target), set](const Value& value) {
        if (auto* alive = reference.Get()) std::invoke(set, *alive, value);
    };
    using Change = ValueChange<std::decay_t<decltype(read)>, std::decay_t<decltype(write)>, Value>;
    return Make(std::make_shared<Change>(read, write, to, from), seconds, &target);
}
