/*
 * Checks what lies above the views: the cover, screens, loading rings, dialogs, toasts and the
 * back key. Requests start as forgotten tasks, and frames are pumped by hand between the steps, so
 * the frame counts decide whether a fade or delay is still running or over. Answers and handlers
 * append words to seen, and TakeSeen hands them over for comparison. Where scopes compete, the
 * tests give them back in a chosen order to see which one decides.
 */
#include "engine/controls/Focus.h"
#include "ui/BlackoutScreen.h"
#include "ui/CommonTemplates.h"
#include "ui/Dialog.h"
#include "ui/DownloadScreen.h"
#include "ui/GlobalBack.h"
#include "ui/LoadingIndicator.h"
#include "ui/PopupSystem.h"
#include "ui/Toast.h"
#include "ui/tests/ViewFixture.h"

// Stays until its button is pressed.
class ScreenForTests final : public AnimatedScreen {
public:
    FIELDS_OF_DERIVED(ScreenForTests, AnimatedScreen)
};
// Registered so that the view written as text in a test below can name it as a component.
REGISTER_TYPE(ScreenForTests);

namespace {

class Overlays : public ViewFixture {
protected:
    // Waits for the request and stores the callback that gives it back. An entry appears only once
    // its request is fulfilled, so the indexes in held follow that order. The vector is taken by
    // reference and has to outlive the task.
    static Task<> Keep(std::vector<std::function<Task<>()>>& held, Task<RuntimeAsyncDisposeCallback> request) {
        held.emplace_back(co_await request);
    }
    // Adds the text of the chosen option to seen once the dialog is answered. The dialog and the
    // token are taken by value, so they live on in the task after the caller has forgotten it.
    Task<> Ask(DialogBuilder dialog, CancelToken ct) { seen += (co_await dialog.Show(std::move(ct)))->Text + " "; }
};

TEST_F(Overlays, TheNewestWishDecidesAboutTheCover) {
    auto& cover = *BlackoutScreen::Instance();
    std::vector<std::function<Task<>()>> held;
    // The 40 frames let the fade end and the callback arrive, so each call adds one entry: here 0
    // hides, 1 shows and 2 hides.
    const auto hold = [&](Task<RuntimeAsyncDisposeCallback> request) {
        Keep(held, std::move(request)).Forget();
        App::Pump(40);
    };
    EXPECT_TRUE(cover.Showing());  // nobody wishes anything
    hold(cover.HideScopeAsync());
    EXPECT_FALSE(cover.Showing());
    hold(cover.ShowScopeAsync());
    EXPECT_TRUE(cover.Showing());
    hold(cover.HideScopeAsync());
    EXPECT_FALSE(cover.Showing());
    held[1]().Forget();  // not the newest: nothing changes
    App::Pump(40);
    EXPECT_FALSE(cover.Showing());
    held[2]().Forget();
    // With the last wish gone the cover is back where it began, showing.
    held[0]().Forget();
    App::Pump(40);
    EXPECT_TRUE(cover.Showing());
}

TEST_F(Overlays, AScreenThatGoesWithItsViewPlaysNoOutro) {
    auto& view = Write(R"({ "name": "View", "rect": {}, "children": [
        { "name": "In", "AnimationSequence": {} }, { "name": "Out", "AnimationSequence": {} },
        { "base": "ui/kit/Button", "name": "Close" }],
        "ScreenForTests": { "IntroAnimation": "In", "OutroAnimation": "Out" } })");
    // The closure is passed by value through its own parameter, so the capture lives in the task
    // and not in the temporary lambda.
    WithScopes([&view](this auto, AsyncScopes& scopes) -> Task<> {
        scopes.Add(*view.GetComponent<ScreenForTests>());
        co_await view.GetInChildren<Button>()->OnClick.Next();
    }).Forget();
    // The flow still waits for the button when the whole view goes, so its scope ends without a
    // press.
    Destroy(&view);
    App::Pump(2);
    EXPECT_EQ(Scenes::FindAll<ScreenForTests>().size(), 0u);
}

// One flow gives it back, the next one takes it: nobody waits for a cover that nobody saw going.
TEST_F(Overlays, ACoverThatIsTakenAgainAtOnceStaysBlack) {
    auto& cover = *BlackoutScreen::Instance();
    std::vector<std::function<Task<>()>> held;
    // This wish to hide stays at index 0 throughout, so the cover starts to go whenever the wish
    // to show is given back.
    Keep(held, cover.HideScopeAsync()).Forget();
    App::Pump(40);
    // After 1 frame the cover has not visibly begun to go, so taking it again starts no
    // transition. After 12 frames it has, and it must fade back in.
    for (const int frames : {1, 12}) {
        Keep(held, cover.ShowScopeAsync()).Forget();
        App::Pump(40);
        held[1]().Forget();
        App::Pump(frames);
        // Removes the used callback, so that the next request lands at index 1 again.
        held.pop_back();
        Keep(held, cover.ShowScopeAsync()).Forget();
        EXPECT_EQ(cover.Transitioning(), frames > 2) << frames;
        App::Pump(40);
        held[1]().Forget();
        held.pop_back();
        App::Pump(40);
    }
}

TEST_F(Overlays, LoadingGoesFromNothingToASmallRingToALargeOne) {
    auto& loading = *LoadingIndicator::Instance();
    // Looks at the large ring first, so it wins if both are active. A ring inside an inactive
    // parent does not count.
    const auto stage = [&] {
        const auto shown = [&](const char* path) { return loading.Owner().FindChild(path)->ActiveInHierarchy(); };
        return shown("Major") ? "large" : shown("Safe/Minor") ? "small" : "none";
    };
    auto first = loading.ShowScope("Tyres");
    App::Pump(12);
    EXPECT_STREQ(stage(), "none");
    // That makes 36 frames since the first request, enough for the small ring.
    App::Pump(24);
    EXPECT_STREQ(stage(), "small");
    auto second = loading.ShowScope("Roads");  // takes over, and the time runs on
    // The second scope is already held, so there is no gap in which the waiting time could start
    // over.
    first.Dispose();
    App::Pump(120);
    EXPECT_STREQ(stage(), "large");
    EXPECT_TRUE(FindText("Roads"));
    {
        // Hides the rings until the end of this block, though the second request is still held.
        const auto hush = loading.GlobalSuppressScope();
        App::Pump();
        EXPECT_STREQ(stage(), "none");
    }
    App::Pump(12);
    EXPECT_STREQ(stage(), "none");  // it begins anew
    second.Dispose();
}

TEST_F(Overlays, DialogsAnswerWithWhatWasChosen) {
    // Opens the dialog and returns at once, so the test can press keys or open another one while
    // it waits for its answer.
    const auto ask = [this](CancelToken ct = {}) {
        Ask(DialogBuilder::Create()
                .WithTitle("Leave?")
                .AddOption(DialogOption::Create("No", true))
                .AddOption(DialogOption::Create("Yes")),
            std::move(ct))
            .Forget();
    };
    ask();
    TapText("Yes");
    App::Pump(30);
    EXPECT_EQ(TakeSeen(), "Yes ");
    EXPECT_FALSE(FindText("Leave?"));

    // While it fades, the back key is still its own.
    {
        const auto behind = GlobalBack::BackHandlerScope([this] { seen += "behind "; });
        ask();
        TapText("Yes");
        App::Pump(2);
        EXPECT_TRUE(FindText("Leave?"));
        GlobalBack::Invoke();
        App::Pump(40);
        // One answer alone: the back key neither answered the fading dialog a second time nor
        // reached the handler behind it.
        EXPECT_EQ(TakeSeen(), "Yes ");
    }

    // The one on top hides the one below, and the back key answers it.
    ask(), App::Pump(10), ask(), App::Pump(40);
    // Two were asked but one is found, as the lower one is hidden for now.
    EXPECT_EQ(Scenes::FindAll<Dialog>().size(), 1u);
    GlobalBack::Invoke();
    App::Pump(60);
    EXPECT_EQ(TakeSeen(), "No ");
    // The top one has gone and the lower one has come back, still unanswered, so the next Yes is
    // meant for it.
    EXPECT_EQ(Scenes::FindAll<Dialog>().size(), 1u);
    TapText("Yes");
    App::Pump(30);
    EXPECT_EQ(TakeSeen(), "Yes ");

    CancelSource leaving;
    ask(leaving.get_token()), App::Pump(30);
    // A cancelled dialog disappears and leaves no word in seen.
    leaving.request_stop(), App::Pump(30);
    EXPECT_FALSE(FindText("Leave?"));
    EXPECT_EQ(TakeSeen(), "");

    // Held until the test ends, so the dialog has to get the keys in spite of it.
    const SteeringScope driving;
    EXPECT_FALSE(Focus::HasKeys()) << "nobody asks any longer";
    ask(), App::Pump(30);
    EXPECT_TRUE(Focus::HasKeys());
    TapText("Yes");
    App::Pump(30);
}

TEST_F(Overlays, ANewToastTakesThePlaceOfTheOneBefore) {
    const auto toast = MakeOwned<Toast>();
    toast->DisplayTemplate = Assets::LoadNow<Template>("ui/toasts/Toast").Root().GetComponent<ToastDisplay>();
    const auto first = toast->Show("Saved");
    App::Pump(20);
    EXPECT_TRUE(FindText("Saved"));
    const auto second = toast->Show("Copied");
    App::Pump(5);
    EXPECT_FALSE(FindText("Saved"));
    // Being replaced ends the first toast's wait, so nobody who awaits it is left hanging.
    EXPECT_TRUE(first.IsDone());
    EXPECT_TRUE(FindText("Copied"));
    // Nothing replaces the second toast, so it has to run out by itself.
    App::Pump(200);
    EXPECT_TRUE(second.IsDone());
    EXPECT_FALSE(FindText("Copied"));
}

TEST_F(Overlays, TheBackKeyWorksWhileTheGameIsPaused) {
    // Scaled time stands still from here on, so the delays of the back key must run on another
    // clock. The scale is global and is set back at the end.
    Time::SetScale(0);
    const auto outer = GlobalBack::BackHandlerScope([this] { seen += "outer "; });
    bool isOpen = true;
    // The first function tells whether this handler is open to the key. While it returns false,
    // the key passes on to the outer one.
    const auto inner = GlobalBack::BackHandlerScope([&] { return isOpen; }, [this] { seen += "inner "; });
    GlobalBack::Invoke();  // too soon after the screen came
    App::Pump(40);
    GlobalBack::Invoke(), GlobalBack::Invoke();  // twice at once counts once
    // A single word also proves that the early press before the 40 frames was ignored.
    EXPECT_EQ(TakeSeen(), "inner ");
    App::Pump(40);
    isOpen = false;
    GlobalBack::Invoke();
    EXPECT_EQ(TakeSeen(), "outer ");
    Time::SetScale(1);
}

TEST_F(Overlays, TheirDemonstrationCanBeClickedThrough) {
    Make("ui/demo/UiTester");
    TapText("Loading Screen");
    App::Pump(60);
    ASSERT_TRUE(FindText("Loading"));
    EXPECT_NEAR(MiddleOf(*FindText("Loading")->Owner().Parent()).x, 960, 1);
    TapText("Half a second");
    TapText("OK");
    TapText("Download");
    // Gives the download at most 400 rounds of 10 frames and stops as soon as its final text
    // shows.
    for (int i = 0; i < 400 && !FindText("Demo Over"); ++i) App::Pump(10, 0.1);
    TapText("OK");
    TapText("Error Dialog");
    // Texts are compared with their case, so Ok and OK are different buttons.
    TapText("Ok");
    TapText("OK");
    TapText("Download");
    App::Pump(30);
    // The second download is not played to its end; it is enough that its screen is up.
    EXPECT_EQ(Scenes::FindAll<DownloadScreen>().size(), 1u);
}

}  // namespace
