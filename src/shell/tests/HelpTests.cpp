#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "gamedata/tests/TestDatabase.h"
#include "shell/InstructionalPanelsScreen.h"
#include "shell/TutorialDialogueScreenBuilder.h"
#include "shell/help/TutorialDialogueScreen.h"
#include "ui/GlobalBack.h"
#include "ui/tests/ViewFixture.h"

namespace {

using Builder = TutorialDialogueScreenBuilder;

class HelpOverlays : public ViewFixture {
protected:
    void SetUp() override {
        ViewFixture::SetUp();
        _dialogue.Set({"ui/help/Dialogue"});  // it is there at once
    }
    void TearDown() override {
        _dialogue.Set({});
        ViewFixture::TearDown();
    }
    // Ends with what the player answered, or "cancelled".
    Task<> Talk(Builder builder, CancelToken ct = {}) {
        const auto talk = builder.Show(ct);
        co_await talk.Ended();
        talk.MarkObserved();
        if (talk.WasCancelled())
            seen += "cancelled ";
        else
            seen += (talk.Result() ? talk.Result()->Text : "none") + " ";
    }
    Task<> Help(const InstructionalPanelsScreen& original) {
        co_await InstructionalPanelsScreen::Show(&original);
        seen += "closed ";
    }
    bool IsShown(std::string_view text) {
        auto* label = FindText(text);
        return label && label->Owner().ActiveInHierarchy();
    }
    static std::string Lines(const Builder& builder) {
        std::string lines;
        for (const auto& step : builder.DialogueSteps())
            lines += step.Text + (step.CharacterFacingBackwards ? "<|" : ">|");
        return lines;
    }
    static constexpr Vec2 Aside{960, 900};

    TestDatabase database{R"({ "TutorialData": { "t": { "TutorialDialogueScreen": "ui/help/Dialogue" } } })"};

private:
    HeldAsset<Template> _dialogue;
};

TEST_F(HelpOverlays, ADialogueIsSplitIntoLines) {
    auto builder = Builder::Create("One\n\n  \nTwo\nThree").SplitDialogueUp().SetCharacterBackwardsOnLastStep();
    EXPECT_EQ(Lines(builder), "One>|Two>|Three<|");
    EXPECT_EQ(Lines(Builder::Create("A\nB").SetCharacterBackwardsOnLastStep().SplitDialogueUp()), "A<|B<|");
    EXPECT_THROW(Builder::Create(" \n").SplitDialogueUp().SetCharacterBackwardsOnLastStep(), std::logic_error);
}

TEST_F(HelpOverlays, LinesGoOnWithATapAndTheLastWithAnAnswer) {
    const auto behind = GlobalBack::BackHandlerScope([this] { seen += "behind "; });
    Talk(Builder::Create("Hello\nDrive?").SplitDialogueUp().AddOptions(std::vector<std::string>{"Yes", "No"})).Forget();
    App::Pump(20);
    EXPECT_TRUE(IsShown("Hello"));
    EXPECT_FALSE(IsShown("YES"));
    Tap(Aside);  // too early: it belongs to what was there before
    App::Pump(30);
    EXPECT_TRUE(IsShown("Hello"));
    Tap(Aside);
    App::Pump(60);
    EXPECT_TRUE(IsShown("Drive?"));
    Tap(Aside);
    GlobalBack::Invoke();
    App::Pump(60);
    EXPECT_EQ(TakeSeen(), "");
    TapText("NO");
    App::Pump(60);
    EXPECT_EQ(TakeSeen(), "No ");
    EXPECT_FALSE(FindText("Drive?"));
}

TEST_F(HelpOverlays, AHighlightedPlaceMustBePressed) {
    auto& place = Add(nullptr, "place", R"({ "left": 100, "bottom": 100, "width": 300, "height": 100 })");
    App::Pump(2);
    Talk(Builder::Create("Here").WithHotspot(*place.GetComponent<RectTransform>()).WithBlackout(false, false)).Forget();
    App::Pump(60);
    // In the other half of the screen, on the same side.
    const Vec2 words = MiddleOf(FindText("Here")->Owner());
    EXPECT_LT(words.x, 960 + 300);
    EXPECT_GT(words.y, 540);
    Tap(Aside);
    App::Pump(60);
    EXPECT_EQ(TakeSeen(), "");
    Place(place, R"({ "left": 700, "bottom": 300 })");
    App::Pump(2);
    EXPECT_EQ(MiddleOf(*Scenes::FindAll<TutorialDialogueScreen>().at(0)->Owner().FindChild("Blackout/Hole")),
              Vec2(850, 350));
    Tap({850, 350});
    App::Pump(60);
    EXPECT_EQ(TakeSeen(), "none ");
}

TEST_F(HelpOverlays, ADialogueEndsOnEveryPath) {
    Talk(Builder::Create(" ").SplitDialogueUp()).Forget();
    App::Pump(60);
    EXPECT_EQ(TakeSeen(), "none ");
    CancelSource cancel;
    Talk(Builder::Create("Wait"), cancel.get_token()).Forget();
    App::Pump(60);
    cancel.request_stop();
    App::Pump(60);
    EXPECT_EQ(TakeSeen(), "cancelled ");
    EXPECT_FALSE(FindText("Wait"));
}

TEST_F(HelpOverlays, HelpClosesOnItsLastPanel) {
    const auto& original =
        *Assets::LoadNow<Template>("ui/help/Driving").Root().GetComponent<InstructionalPanelsScreen>();
    Help(original).Forget();
    App::Pump(60);
    const auto press = [&](const char* button) {
        for (auto* each : Scenes::FindAll<QvrButton>())
            if (each->Owner().Name() == button) Tap(MiddleOf(each->Owner()));
        App::Pump(60);
    };
    EXPECT_FALSE(IsShown("CLOSE"));
    press("Next"), press("Next");
    EXPECT_TRUE(IsShown("CLOSE"));
    GlobalBack::Invoke();
    App::Pump(60);
    EXPECT_EQ(TakeSeen(), "closed ");
    EXPECT_FALSE(FindText("CLOSE"));
}

}  // namespace
