/*
 * Checks tweens, sequences of them, the authored animation component and the easing formulas. The
 * tests play a tween on a local variable or a scene object, pump frames of a given length and
 * compare the value with the one worked out for that time. Callbacks write into a shared string,
 * which shows whether and in which order they were called. The engine is reset around each test of
 * the fixture, so no tween runs on into the next.
 */
#include <gtest/gtest.h>

#include "engine/frame/App.h"
#include "engine/scene/SceneObject.h"
#include "engine/tween/AnimationSteps.h"

namespace {

class TweenTest : public testing::Test {
protected:
    void SetUp() override { App::Reset(); }
    void TearDown() override { App::Reset(); }
    // The tween reads and writes the variable by reference, so the variable must live as long as
    // the tween. Without a given start it begins at the value found when its turn comes.
    Tween Change(float& value, float to, float seconds, std::optional<float> from = {}) {
        return Tween::To([&value] { return value; }, [&value](float next) { value = next; }, to, seconds, from);
    }
    std::string seen;
    std::function<void()> Note(const std::string& what) {
        return [this, what] { seen += what + "; "; };
    }
};

TEST_F(TweenTest, ChangesStartFromWhatTheyFindWhenTheirTurnComes) {
    float a = 1, b = 5;
    Sequence sequence;
    // First a goes from 1 to 3. Then it goes from 3 to 0 while b, after a delay of 0.25, goes from
    // 7 to 9.
    sequence.Append(Change(a, 3, 0.5f)).Append(Change(a, 0, 0.5f)).Join(Change(b, 9, 0.25f, 7).SetDelay(0.25f));
    sequence.OnComplete(Note("done")).Play();
    EXPECT_EQ(b, 7) << "a given start shows at once";
    EXPECT_EQ(a, 1);
    App::Pump(1, 0.25);
    // Of the 0.25 seconds only 0.1 count, a fifth of the first tween: 1 + 2 * 0.2 = 1.4.
    EXPECT_NEAR(a, 1.0f + 2 * 0.1f / 0.5f, 1e-5f) << "a long frame counts for a tenth of a second";
    sequence.Complete();
    EXPECT_EQ(a, 0);
    EXPECT_EQ(b, 9);
    EXPECT_EQ(seen, "done; ");
    EXPECT_FALSE(sequence.IsActive());
}

TEST_F(TweenTest, CallbacksMayPauseResumeCompleteAndKillTheirSequence) {
    float value = 0;
    Sequence sequence;
    sequence.Append(Change(value, 1, 0.05f)).AppendCallback(Note("middle"));
    // The pause falls at 0.05 of a frame of 0.1, and the rest of that frame isn't spent. The three
    // frames after it change nothing either. Play then goes on with the callback after the pause,
    // and the interval of 0.02 fits into one frame.
    sequence.AppendCallback([&] { sequence.Pause(); }).AppendCallback(Note("after")).AppendInterval(0.02f);
    sequence.OnComplete(Note("done")).Play();
    App::Pump(1, 0.1);
    EXPECT_EQ(seen, "middle; ");
    EXPECT_NEAR(sequence.Elapsed(), 0.05f, 1e-6f) << "it stands where the callback was";
    App::Pump(3, 0.1);
    sequence.Play();
    App::Pump(1, 0.1);
    EXPECT_EQ(seen, "middle; after; done; ");
    EXPECT_EQ(sequence.ElapsedFraction(), 1);

    seen.clear();
    sequence.Play();
    sequence.Kill();
    // Completing would normally call OnComplete, but after Kill it has no effect.
    sequence.Complete();
    App::Pump(2);
    EXPECT_EQ(seen, "") << "a killed one calls nobody";
}

TEST_F(TweenTest, LoopsRunThereAndBackAlsoInsideAnother) {
    float value = 0;
    // Two loops there and back take 0.2 seconds, which with the interval before them makes 0.3 for
    // the outer sequence.
    const auto swing = Change(value, 1, 0.1f).SetLoops(2, true);
    Sequence outer;
    outer.AppendInterval(0.1f).Append(swing);
    EXPECT_NEAR(outer.Duration(), 0.3f, 1e-6f);
    for (Tween tween : {swing, Tween(outer)}) {
        // The outer sequence first uses up its interval, so both rounds of the loop measure the
        // swing from its start. After 0.075 the value is 0.75 on the way up; after 0.125 it is a
        // quarter of the way back, again 0.75.
        if (tween == outer) tween.Play(), App::Pump(1, 0.1);
        tween.Play();
        App::Pump(1, 0.075);
        EXPECT_NEAR(value, 0.75f, 1e-4f);
        App::Pump(1, 0.05);
        EXPECT_NEAR(value, 0.75f, 1e-4f);
        App::Pump(2, 0.1);
        EXPECT_EQ(value, 0);
    }
    int rounds = 0;
    Sequence endless;
    endless.AppendInterval(0.05f).AppendCallback([&] { ++rounds; }).SetLoops(-1).Play();
    App::Pump(5, 0.1);
    // Five frames of 0.1 hold ten rounds of 0.05, so a frame that spans two rounds must call the
    // callback twice.
    EXPECT_EQ(rounds, 10);
    // An endless sequence has no end to jump to, yet Complete must stop it.
    endless.Complete();
    EXPECT_FALSE(endless.IsActive());
}

TEST_F(TweenTest, ItRunsOnInAPauseUnlessItCountsGameTimeAndEndsWithItsTarget) {
    auto& object = SceneObject::Create("target");
    const auto turn = [&] {
        return Tween::Of(object, &SceneObject::LocalScale, &SceneObject::SetLocalScale, Vec3{3}, 0.1f);
    };
    Time::SetScale(0);
    // With the time scale at 0 the scaled clock stands still, while the other tween is halfway
    // from 1 to 3 after 0.05 seconds.
    auto game = turn().SetClock(Clock::Scaled), real = turn();
    game.Play(), real.Play();
    App::Pump(1, 0.05);
    EXPECT_EQ(game.Elapsed(), 0);
    EXPECT_NEAR(object.LocalScale().x, 2, 1e-4f);
    real.OnComplete(Note("never"));
    // Destroying the target ends the tween without completing it, so "never" must not be noted.
    Destroy(&object);
    App::Pump(3, 0.1);
    EXPECT_FALSE(real.IsActive());
    EXPECT_EQ(seen, "");
}

TEST_F(TweenTest, AnAuthoredSequencePlaysResetsAndIsPartOfAnother) {
    auto& object = SceneObject::Create("panel");
    auto& group = object.AddComponent<CanvasGroup>();
    auto& animation = object.AddComponent<AnimationSequence>();
    auto fade = std::make_unique<FadeStep>();
    fade->Target = &group;
    fade->From = 0;
    fade->Duration = 0.1f;
    fade->Ease = Ease::Linear;
    animation.Steps.push_back(std::move(fade));

    group.SetAlpha(0.8f);
    animation.Play(Note("done"));
    // The step's From shows as soon as Play is called, before any frame.
    EXPECT_EQ(group.Alpha(), 0);
    EXPECT_TRUE(animation.IsPlaying());
    App::Pump(2, 0.06);
    EXPECT_EQ(group.Alpha(), 1);
    EXPECT_EQ(seen, "done; ");
    // Goes back to the 0.8 that was set before Play, not to the step's From of 0.
    animation.ResetToInitialState();
    EXPECT_FLOAT_EQ(group.Alpha(), 0.8f);

    auto& copy = Instantiate(animation);
    Sequence both;
    both.Append(animation.GenerateSequence()).Append(copy.GenerateSequence());
    EXPECT_NEAR(both.Duration(), 0.2f, 1e-6f);

    seen.clear();
    auto& empty = object.AddComponent<AnimationSequence>();
    empty.Play(Note("empty"));
    App::Pump();
    EXPECT_EQ(seen, "empty; ") << "whoever waits for an empty one goes on";
}

TEST_F(TweenTest, StepsTurnAndResize) {
    auto& object = SceneObject::Create("gauge");
    auto& image = object.AddComponent<Image>();
    auto& animation = object.AddComponent<AnimationSequence>();
    // Takes steps of different types with their own kinds of target and end. Join lets them all
    // run at the same time.
    const auto add = [&](auto step, auto& target, auto to) {
        step->Target = &target, step->To = to, step->Duration = 0.1f, step->Ease = Ease::Linear;
        step->flow = AnimationStep::Flow::Join;
        animation.Steps.push_back(std::move(step));
    };
    add(std::make_unique<TurnStep>(), object, 360.0f);
    add(std::make_unique<SizeStep>(), image.Rectangle(), Vec2{300, 200});
    animation.Play();
    App::Pump(1, 0.05);
    // Halfway through a full turn the right axis points backwards. A turn that took the shortest
    // way to 360 degrees would not have moved at all.
    EXPECT_LT(glm::distance(object.RightAxis(), Vec3(-1, 0, 0)), 1e-3f);
    // Halfway from 100 by 100 to 300 by 200.
    EXPECT_EQ(image.Rectangle().Size(), Vec2(200, 150));
    animation.Complete();
    EXPECT_EQ(image.Rectangle().Size(), Vec2(300, 200));
    animation.ResetToInitialState();
    EXPECT_EQ(image.Rectangle().Size(), Vec2(100, 100));
}

TEST(Easing, EndsExactlyAndFollowsItsFormula) {
    // Walks the easings by number, so one that is added after OutBounce is not covered until this
    // bound changes.
    for (int ease = 0; ease <= int(Ease::OutBounce); ++ease) {
        EXPECT_EQ(Evaluate(Ease(ease), 0), 0);
        EXPECT_EQ(Evaluate(Ease(ease), 1), 1);
        // Values just inside the ends must be close to them too, so a formula can't hide a jump
        // behind exact ends.
        EXPECT_NEAR(Evaluate(Ease(ease), 0.9999f), 1, 0.01f) << ease;
        EXPECT_NEAR(Evaluate(Ease(ease), 0.0001f), 0, 0.01f) << ease;
    }
    // At one half this is 1 - 1/32 = 0.96875. The cubic below gives 4 * 0.25 * 0.25 * 0.25 =
    // 0.0625.
    EXPECT_FLOAT_EQ(Evaluate(Ease::OutExpo, 0.5f), 1 - std::exp2(-5.0f));
    EXPECT_FLOAT_EQ(Evaluate(Ease::InOutCubic, 0.25f), 0.0625f);
}

}  // namespace
