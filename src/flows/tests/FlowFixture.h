// A player before the screen, a real game server behind it.
#pragma once
#include <filesystem>

#include "app/EnvironmentSetupBackgroundScreen.h"
#include "app/GameplaySettings.h"
#include "app/QvrLocalizationController.h"
#include "backend/GameRun.h"
#include "backend/remote/RemoteGameServerTransport.h"
#include "engine/audio/AudioClip.h"
#include "engine/controls/InputField.h"
#include "engine/services/Folders.h"
#include "engine/ui/HitTest.h"
#include "foundation/InstancingStage.h"
#include "gamedata/tests/TestDatabase.h"
#include "localserver/tests/ServerFixture.h"
#include "shell/HeaderBar.h"
#include "ui/CommonTemplates.h"
#include "ui/Dialog.h"
#include "ui/tests/ViewFixture.h"

// Gives a test a local server, a phone connected to it and a header bar. Tests act through the
// screen: Press, Type and See look for labels and fields and pump frames until they are there, so
// no test has to know how long an answer takes.
class FlowFixture : public ViewFixture {
protected:
    // One machine with what the game keeps there.
    struct Device {
        std::filesystem::path folder;
        std::optional<GameRun> run;
        Ref<GameServerClient> client;

        void Begin(const std::string& uri) {
            // The old run ends before a new one opens the same folder. The folder stays, so a
            // second Begin is a restart with all that was saved, and client is set to the new
            // run's.
            run.reset();
            std::filesystem::create_directories(folder);
            run.emplace(CancelToken{});
            client = &run->Connect(MakeOwned<RemoteGameServerTransport>(uri), LocalJsonStorage(folder));
        }
    };

    static void SetUpTestSuite() {
        Server::SetUpTestSuite();
        // Runs once in the process, although each suite built on this fixture calls
        // SetUpTestSuite.
        [[maybe_unused]] static const bool areAdded = [] {  // for good: templates keep them
            for (const char* key : Sounds) Assets::Add(key, Object::New<AudioClip>(AudioSamples{1, 48000, {0}}));
            for (const char* key : Pictures)
                Assets::Add(key, Object::New<Texture>(TextureShape{.width = 32, .height = 18}));
            return true;
        }();
    }
    static void TearDownTestSuite() { Server::TearDownTestSuite(); }

    void SetUp() override {
        server.emplace();
        ViewFixture::SetUp();
        Folders::Set(folder, folder, folder);
        // Comes before phone.Begin, which needs the address of the running server.
        server->Start();
        phone.folder = folder / "phone";
        phone.Begin(server->server->Uri());
        GameplaySettings::Setup(LocalJsonStorage(phone.folder), 4000);
        header = &InstancingStage::InstantiateUi(CommonTemplates::Ui().HeaderBar.Get());
        HeaderBar::SetInstance(header.Get());
        App::Pump(40);
    }
    void TearDown() override {
        // The run ends while its server is still there, and the folder goes last, after both that
        // keep files in it.
        phone.run.reset();
        GameplaySettings::Forget();
        QvrLocalizationController::Forget();
        // This is static and would reach into the next test if one had changed the language.
        LocalizedValueSettings::SetDefaultLanguageForGetValue(Language::English);
        ViewFixture::TearDown();
        server.reset();
        std::filesystem::remove_all(folder);
    }

    // As quick as the server answers.
    void WaitUntilTrue(const std::function<bool()>& isMet, const std::string& what) {
        for (int frames = 0; !isMet(); ++frames) {
            // With the sleep below, 20,000 frames are at least 6 seconds. After that the test
            // fails with a list of the labels on the screen.
            if (frames == 20'000) throw std::runtime_error(what + " does not come. There is: " + Texts());
            App::Pump();
            // Real time for the server, as the frames alone could run out before it answers.
            std::this_thread::sleep_for(std::chrono::microseconds(300));
        }
    }
    template<class T>
    T Wait(const Task<T>& task) {
        WaitUntilTrue([&] { return task.IsDone(); }, "The end");
        // Throws what the task threw, which is how tests can expect an HttpError or Cancelled from
        // Wait.
        return task.Result();
    }
    void See(const std::string& text) {
        WaitUntilTrue([&] { return FindText(text) != nullptr; }, text);
    }
    // Once it can be pressed, and all that leaves has left. Tabs, toggles and cards are no buttons.
    void Press(const std::string& text, bool isButton = true) {
        const auto isInReach = [](const Selectable& control) {  // under a loading screen, say, nothing is
            // The middle must belong to the control or to a child of it, since its own label may
            // be what lies on top.
            const auto* hit = HitTest::Topmost(MiddleOf(control.Owner()));
            return control.IsInteractable() && hit && hit->IsChildOf(control.Owner());
        };
        const auto find = [&]() -> Selectable* {
            const auto questions = Scenes::FindAll<Dialog>();  // nothing behind one can be pressed
            for (auto* label : Scenes::FindAll<Label>()) {
                auto* control = label->Owner().GetInParents<Selectable>();
                if (!questions.empty() && !label->Owner().GetInParents<Dialog>()) continue;
                if (label->VisibleText() == text && control && isInReach(*control) &&
                    isButton == (dynamic_cast<Button*>(control) != nullptr))
                    return control;
            }
            return nullptr;
        };
        Ref<Selectable> control;
        // Being found once is not enough, as a dialog may be about to leave or another to cover
        // it. After 60 frames the control is tested again, and if it is gone or out of reach the
        // search starts over.
        while (!control || !isInReach(*control)) {
            WaitUntilTrue([&] { return (control = find()).Get() != nullptr; }, text);
            App::Pump(60);
        }
        Tap(MiddleOf(control->Owner()));
    }
    // Into the field that is the nth on the screen, once all that leaves has left.
    void Type(const std::string& text, std::size_t nth = 0) {
        Ref<InputField> field;
        // The Ref turns null if its field is destroyed during the 60 frames, and then the search
        // starts over.
        while (!field) {
            WaitUntilTrue([&] { return Scenes::FindAll<InputField>().size() > nth; }, "A field");
            field = Scenes::FindAll<InputField>()[nth];
            App::Pump(60);
        }
        // Emptied first, so that the text typed is all there is. The tap gives the field the
        // focus, which WriteText needs.
        field->SetText("");
        Tap(MiddleOf(field->Owner()));
        Devices::WriteText(text);
        App::Pump();
    }
    static std::string Texts() {
        std::string texts;
        for (auto* label : Scenes::FindAll<Label>()) texts += label->VisibleText() + "|";
        return texts;
    }

    // Lets a fixture be a member of another one. The using lines open what the tests need of it,
    // and the empty TestBody is there because a gtest class without one is abstract and cannot be
    // made.
    struct Server final : ServerFixture {
        using ServerFixture::CodeFor, ServerFixture::options, ServerFixture::server, ServerFixture::Start;
        using ServerFixture::SetUpTestSuite, ServerFixture::TearDownTestSuite;
        void TestBody() override {}
    };
    static constexpr std::array Sounds = {"sounds/car_nitro_on", "sounds/ui_tap",        "sounds/ui_tap_main",
                                          "sounds/ui_toggle_on", "sounds/ui_toggle_off", "sounds/ui_tab",
                                          "sounds/ui_back",      "sounds/ui_dialog",     "sounds/ui_error",
                                          "sounds/ui_denied",    "sounds/ui_slider_tick"};
    static constexpr std::array Pictures = {"pictures/opening/parade",  "pictures/opening/lantern",
                                            "pictures/opening/bollard", "pictures/opening/crank",
                                            "pictures/loading/hexabel", "pictures/loading/quillan",
                                            "pictures/loading/saffi",   "pictures/loading/tarnhook"};

    // The process id keeps test programs that run side by side apart. Tests within one program
    // share the path, so TearDown has to remove it.
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("flows-" + std::to_string(getpid()));
    LogLines log;
    std::optional<Server> server;
    Device phone;
    Ref<HeaderBar> header;
};
