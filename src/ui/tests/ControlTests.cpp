/*
 * Plays the controls of the kit as a player would, with fingers, keys and passing frames, and
 * checks what they report. Most tests let the events of a control append words to seen, and
 * compare the whole string, so that an event too many, too few or out of order shows. TakeSeen
 * hands the words over and leaves seen empty for the next step. Controls come from the kit's
 * templates or are written out as scene data within the test. The last test needs no control: it
 * checks texts made from the game's own definitions.
 */
#include <fstream>

#include "engine/tests/PumpUntil.h"
#include "gamedata/authoring/GameDatabaseReader.h"
#include "ui/QvrHoldToSkipButton.h"
#include "ui/QvrTapToContinue.h"
#include "ui/QvrToggle.h"
#include "ui/UiJoystick.h"
#include "ui/VideoPlayer.h"
#include "ui/lists/FlexibleGridLayoutGroup.h"
#include "ui/tests/ViewFixture.h"
#include "ui/texts/CommonLocalization.h"
#include "ui/texts/PercentText.h"
#include "world/sound/SoundController.h"

namespace {

class Controls : public ViewFixture {
protected:
    // A coroutine of its own, so that a test can go on while the view waits; the word appears only
    // once Show has ended.
    Task<> WaitFor(QvrTapToContinue& view) {
        co_await view.Show({});
        seen += "on ";
    }
};

TEST_F(Controls, ATogglesFirstStateIsNoChange) {
    auto& toggle = Make<QvrToggle>("ui/kit/Toggle");
    toggle.OnToggle.Add([this](bool on) { seen += on ? "on " : "off "; });
    // The first state is where the toggle begins, so OnToggle stays silent although it goes to on.
    toggle.SetState(true, true);
    EXPECT_EQ(TakeSeen(), "");
    Tap(MiddleOf(toggle.Owner()));
    EXPECT_FALSE(toggle.GetState());
    toggle.SetInteractable(false, true);
    // Refused, as the toggle is not interactable; it leaves no word in the string checked below.
    Tap(MiddleOf(toggle.Owner()));
    toggle.SetInteractable(true, true);
    // From here a tap raises OnClick but leaves the state to the code: the last tap adds "click "
    // and the toggle remains off.
    toggle.SetIfWillBeDrivenByCode(true);
    toggle.OnClick.Add([this] { seen += "click "; });
    Tap(MiddleOf(toggle.Owner()));
    EXPECT_EQ(TakeSeen(), "off click ");
    EXPECT_FALSE(toggle.GetState());
}

TEST_F(Controls, KeysPressWhatFingersPress) {
    auto& row = Write(R"({ "base": "ui/kit/Row", "name": "Row", "rect": {}, "children": [
        { "base": "ui/kit/Tab", "name": "Tab", "children": [{ "name": "Label", "Label": { "Text": "Paint" } }] },
        { "base": "ui/kit/Toggle", "name": "Toggle" }] })");
    row.GetInChildren<QvrTab>()->OnClick.Add([this] { seen += "tab "; });
    row.GetInChildren<QvrToggle>()->OnToggle.Add([this](bool on) { seen += on ? "on " : "off "; });
    // Gives the toggle its first state without a word, so that the press below can only turn it
    // on.
    row.GetInChildren<QvrToggle>()->SetState(false, true);
    // Nothing has the focus yet, and the first arrow gives it to the first control in the row.
    Key("<Keyboard>/rightArrow");
    EXPECT_TRUE(row.FindChild("Tab/Focus")->ActiveInHierarchy());
    Key("<Keyboard>/enter");
    // The gamepad goes on from where the keyboard left the focus: from the tab to the toggle.
    Key("<Gamepad>/dpad/right");
    Key("<Gamepad>/buttonSouth");
    EXPECT_EQ(TakeSeen(), "tab on ");
}

TEST_F(Controls, AreHeardWhileThePlayerUsesThem) {
    // 9600 samples at 48000 a second last 0.2 seconds, long enough to be found still playing right
    // after the touch.
    Assets::Add("test/clip", Object::New<AudioClip>(AudioSamples{1, 48000, std::vector<std::int16_t>(9600)}));
    const auto isHeard = [] {
        auto* source = SoundController::Instance()->Owner().GetComponent<AudioSource>();
        const bool isPlaying = source && source->IsPlaying();
        // Stopped on asking, so that each answer is about what began since the last one. No source
        // at all counts as silence.
        if (source) source->Stop();
        return isPlaying;
    };
    auto& view = Write(R"({ "base": "ui/kit/Column", "name": "Column", "rect": {}, "CanvasGroup": {}, "children": [
        { "base": "ui/kit/Slider", "name": "Slider", "SliderSound": { "Clip": "test/clip" } },
        { "base": "ui/kit/Button", "name": "Button", "ClickSound": { "Clip": "", "ClipWhenRefused": "test/clip" } }] })");
    auto& slider = *view.GetInChildren<Slider>();
    // A value set by code makes no sound; only the player's hand does.
    slider.SetValue(1);
    EXPECT_FALSE(isHeard());
    Press(MiddleOf(slider.Owner()));
    EXPECT_TRUE(isHeard());
    // Lets time pass, so that the silence after the next move comes from its small size and not
    // from following too soon.
    App::Pump(10);
    Move(MiddleOf(slider.Owner()) + Vec2{2, 0});
    EXPECT_FALSE(isHeard()) << "less than a step";
    Move(MiddleOf(slider.Owner()) + Vec2{200, 0});
    EXPECT_TRUE(isHeard());
    // As far as the move before, but with no frames pumped in between.
    Move(MiddleOf(slider.Owner()));
    EXPECT_FALSE(isHeard()) << "too soon after the last one";
    Release(MiddleOf(slider.Owner()));

    auto& button = *view.GetInChildren<Button>();
    Tap(MiddleOf(button.Owner()));
    EXPECT_FALSE(isHeard());
    // The sound for a refusal belongs to a button that cannot be used; the same tap was silent
    // while it could.
    button.SetInteractable(false);
    Tap(MiddleOf(button.Owner()));
    EXPECT_TRUE(isHeard());
    Assets::Remove("test/clip");
}

TEST_F(Controls, ARowShrinksToItsPlace) {
    // The content needs 200. Places of 400 and 200 hold it and keep the scale of 1.5; a place of
    // 100 halves it to 0.75.
    for (const auto& [width, scale] : {std::pair(400, 1.5f), {200, 1.5f}, {100, 0.75f}}) {
        auto& row = Write(R"({ "base": "ui/kit/Row", "name": "Row", "rect": { "width": )" + std::to_string(width) +
                          R"(, "height": 40 }, "scale": [1.5, 1.5, 1], "ShrinksToFit": {}, "children": [
            { "name": "Wide", "rect": {}, "LayoutElement": { "Min": [200, 40] } }] })");
        App::Pump(2);
        EXPECT_FLOAT_EQ(row.LocalScale().x, scale) << width;
    }
}

// Three pictures stand in for a film, and after the last the first comes again.
TEST_F(Controls, AFilmOfSinglePicturesGoesRound) {
    for (const char* name : {"film/0", "film/1", "film/2"}) Assets::Add(name, Object::New<Texture>(TextureShape{}));
    auto& film = *Write(R"({ "name": "Film", "rect": {}, "RawImage": {}, "VideoPlayer": {
        "Frames": ["film/0", "film/1", "film/2"], "FramesPerSecond": 10, "Target": "." } })")
                      .GetComponent<VideoPlayer>();
    // Reads the picture from the target itself, which shows that it is already in place when the
    // event comes.
    film.OnFrameReady.Add([&] { seen += film.Target->GetTexture()->Key() + " "; });
    EXPECT_FALSE(film.IsPlaying());
    film.Play();
    // Playing what already plays must neither begin again nor report pictures twice.
    film.Play();
    // Each word, such as "film/0 ", has 7 characters, so 28 are four pictures. Steps of 0.06
    // seconds are shorter than the 0.1 a picture lasts, so none is passed over.
    PumpUntil([&] { return seen.size() >= 28; }, 0.06);
    EXPECT_EQ(TakeSeen(), "film/0 film/1 film/2 film/0 ");
    film.Stop();
    // 0.6 seconds, time for six pictures if it still played.
    App::Pump(10, 0.06);
    EXPECT_EQ(TakeSeen(), "");
    for (const char* name : {"film/0", "film/1", "film/2"}) Assets::Remove(name);
}

TEST_F(Controls, HoldingSkipsOnce) {
    auto& skip = Make<QvrHoldToSkipButton>("ui/kit/HoldToSkip");
    skip.OnSkip.Add([this] { seen += "skip "; });
    const Vec2 middle = MiddleOf(skip.Owner());
    // Twelve frames are too short a hold, and letting go must not count as a skip.
    Press(middle), App::Pump(12), Release(middle);
    EXPECT_EQ(TakeSeen(), "");
    App::Pump(6);
    Press(middle), App::Pump(8);  // half of what it had has drained
    EXPECT_EQ(TakeSeen(), "");
    // The finger stays down long after the skip, which still comes only once.
    App::Pump(40);
    EXPECT_EQ(TakeSeen(), "skip ");
}

TEST_F(Controls, ATapContinues) {
    auto& view = Make<QvrTapToContinue>("ui/kit/TapToContinue");
    // Not awaited, as it ends only with the tap further down.
    WaitFor(view).Forget();
    App::Pump(60);
    EXPECT_EQ(TakeSeen(), "");
    // The first Show is still waiting, and a second one meanwhile is refused with an exception.
    EXPECT_THROW(view.Show({}).Result(), std::exception);
    // The first tap ends the wait, and the second finds nothing left to continue.
    Tap(MiddleOf(view.Owner())), Tap(MiddleOf(view.Owner()));
    App::Pump(5);
    EXPECT_EQ(TakeSeen(), "on ");
}

TEST_F(Controls, AStickAnswersAlikeOnEveryScreen) {
    Devices::SetScreen({3840, 2160}, 320);  // two pixels to the unit
    auto& view = Write(R"({
        "name": "Stick", "rect": {},
        "UiJoystick": { "DragEventGenerator": "Surface", "JoystickBase": "Base", "JoystickHandle": "Base/Handle" },
        "children": [
            { "name": "Surface", "rect": {}, "Image": {}, "UiDragEventGenerator": {}, "Selectable": {} },
            {
                "name": "Base", "rect": { "width": 200, "height": 200 },
                "children": [{ "name": "Handle", "rect": { "width": 80, "height": 80 } }]
            }
        ]
    })");
    const auto& stick = *view.GetComponent<UiJoystick>();
    // 100 pixels are 50 units here, half of the 100 from the middle of the base to its edge, hence
    // 0.5.
    Press({1000, 1000}), Move({1100, 1000}), App::Pump(2);
    EXPECT_NEAR(stick.GetJoystickInput().x, 0.5f, 0.02f);
    EXPECT_NEAR(stick.GetJoystickInput().y, 0, 0.02f);
    // Far beyond the base in both directions: the input keeps its direction but is held to a
    // length of 1.
    Move({2000, 2000}), App::Pump(2);
    EXPECT_NEAR(glm::length(stick.GetJoystickInput()), 1, 0.01f);
    Release({2000, 2000}), App::Pump(2);
    EXPECT_EQ(stick.GetJoystickInput(), Vec2(0));
    // The arrow stays down until the end of the test, so from here only the enter key decides
    // whether the stick answers.
    Devices::Write("<Keyboard>/leftArrow", 1), App::Pump(2);
    EXPECT_EQ(stick.GetJoystickInput(), Vec2(0)) << "only while a key holds it";
    Devices::Write("<Keyboard>/enter", 1), App::Pump(2);
    EXPECT_EQ(stick.GetJoystickInput(), Vec2(-1, 0));
    Devices::Write("<Keyboard>/enter", 0), App::Pump(2);
    EXPECT_EQ(stick.GetJoystickInput(), Vec2(0));
}

TEST_F(Controls, AGridGivesEachLineWhatItNeeds) {
    // Gives the widths of the three cells in order, for a given count. The braces of the scene
    // data are doubled because fmt would take single ones for places to fill.
    const auto widths = [this](int count) {
        auto& grid = Write(fmt::format(R"({{
            "name": "Grid", "rect": {{ "width": 620, "height": 400 }},
            "FlexibleGridLayoutGroup": {{ "ConstraintCount": {}, "Spacing": [20, 10] }},
            "children": [
                {{ "name": "A", "LayoutElement": {{ "Min": [100, 50] }} }},
                {{ "name": "B", "LayoutElement": {{ "Min": [100, 80] }} }},
                {{ "name": "C", "LayoutElement": {{ "Min": [100, 30] }} }}
            ]
        }})",
                                       count));
        std::string text;
        for (const auto* cell : grid.Children())
            text += fmt::format("{} ", cell->GetComponent<RectTransform>()->Size().x);
        return text;
    };
    // Two in a line share 620 less the spacing of 20, so 300 each; the third has a line to itself
    // and takes all 620.
    EXPECT_EQ(widths(2), "300 300 620 ");
    // Zero and negative counts mean the same, no limit to a line.
    EXPECT_EQ(widths(-3), widths(0));  // all in one line
}

TEST_F(Controls, PointsInTimeAndListsReadAsPlayersSay) {
    // The path is relative, so the test has to run from the folder that holds content.
    std::ifstream file("content/definitions/texts/common.json");
    const std::string text(std::istreambuf_iterator<char>(file), {});
    const std::vector documents{DefinitionDocument::Read("common", text, DateTime{})};
    const Owned<GameDatabase> database(GameDatabaseReader::Read(documents));
    // Lookup below searches the current database, so this has to come first.
    GameDatabase::SetCurrent(database.get());
    const auto& common = *GameDatabase::Lookup<CommonLocalization>("common");
    const auto& times = common.DateAndTime;
    // Each span is read both ways, as past and as future. Twenty days count as 2 weeks, since only
    // whole weeks are told.
    const std::pair<TimeSpan, const char*> cases[] = {
        {std::chrono::seconds(20), "just now, now"},        {std::chrono::minutes(5), "5 minutes ago, in 5 minutes"},
        {std::chrono::hours(3), "3 hours ago, in 3 hours"}, {std::chrono::days(1), "yesterday, tomorrow"},
        {std::chrono::days(20), "2 weeks ago, in 2 weeks"},
    };
    for (const auto& [span, expected] : cases)
        EXPECT_EQ(times.TimeSince.Localize(span) + ", " + times.TimeTill.Localize(span), expected);
    const LocalizedPointInTimeFormat dayOfYear{.DateKey = "{0}",
                                               .DayOfWeek = PointInTimeDayNameType::Exclude,
                                               .Month = PointInTimeMonthType::LeaveAsIs,
                                               .ExcludeYear = true,
                                               .Format = "{0}"};
    // The same day in five cultures: the order of day and month and the words around them come
    // from the culture, as both formats above are a bare "{0}".
    for (const auto& [culture, expected] : {std::pair{"en-US", "January 3"},
                                            {"es-419", "3 de enero"},
                                            {"ru-RU", "3 января"},
                                            {"ja-JP", "1月3日"},
                                            {"ko-KR", "1월 3일"}})
        EXPECT_EQ(times.LocalizePointInTime(
                      DateTime(std::chrono::sys_days{std::chrono::year(2027) / 1 / 3} + std::chrono::hours(12)),
                      dayOfYear, Culture(culture)),
                  expected);
    // The last two are joined by a word, without a comma before it.
    EXPECT_EQ(common.ItemList.Localize({"a", "b", "c", "d"}), "a, b, c and d");
    EXPECT_EQ(common.OptionList.Localize({"a", "b"}), "a or b");
    EXPECT_EQ(PercentText(0.125f) + PercentText(-0.125f), "13%-13%");  // halves go away from zero
}

}  // namespace
