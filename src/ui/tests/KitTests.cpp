/*
 * Shows the kit's templates on screens of several shapes and looks for faults of layout by
 * measuring, without comparing pictures. Show or a dialog puts something on the screen, some
 * frames are pumped, and Faults walks through all canvases and returns a line for each fault, so
 * an empty string is a pass and a failure tells what is wrong and where. Save can keep a picture
 * of the same moment. As Faults sees everything on the screen, a test has to clear away one view
 * before it brings the next.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/assets/FolderSource.h"
#include "engine/assets/Template.h"
#include "engine/controls/ScrollRect.h"
#include "engine/controls/Selectable.h"
#include "engine/frame/App.h"
#include "engine/glyphs/TextLayout.h"
#include "engine/scene/Scenes.h"
#include "engine/tests/InterfacePicture.h"
#include "engine/ui/Label.h"
#include "foundation/LocalizedString.h"
#include "ui/CommonTemplates.h"
#include "ui/Dialog.h"

namespace {

// The kit as players see it, on every shape of screen. Set UI_PICTURES to a folder to look at it.
class Kit : public testing::Test {
protected:
    // The source is added after the reset, so that the test starts from a fresh App with the
    // content in place.
    void SetUp() override { App::Reset(), Assets::AddSource(_content); }
    void TearDown() override {
        // The default language outlives a test, and one below changes it.
        LocalizedValueSettings::SetDefaultLanguageForGetValue(Language::English);
        App::Reset();
        Assets::RemoveSource(_content.get());
    }
    SceneObject& Show(const char* key, Vec2 screen) {
        Devices::SetScreen(screen, 160);
        auto& view = Instantiate(Assets::LoadNow<Template>(key).Root());
        // Frames for the new view to be laid out before anyone measures it.
        App::Pump(2);
        return view;
    }
    void Save(const std::string& name) {
        // Without the variable this does nothing, so that ordinary runs write no files.
        if (const char* folder = std::getenv("UI_PICTURES"))
            InterfacePicture(Colour::FromHex(0x0A0F1F)).Save(std::string(folder) + "/" + name + ".png");
    }
    static std::string Text(const char* name) {
        return Assets::LoadNow<TextGroup>("texts/Interface").Find(name)->ToString();
    }

    // Texts that are cut off, leave their place or the screen, and buttons that overlap.
    static std::string Faults() {
        // Sizes have to be up to date before they are measured.
        Canvas::ForceUpdateAll();
        std::string faults;
        std::vector<std::pair<SceneObject*, Rect>> buttons;
        for (const auto* canvas : Canvas::All()) {
            for (auto* label : canvas->Owner().GetAllInChildren<Label>()) {
                const Rect own = label->Rectangle().GetRect(), shown = OnScreen(label->Rectangle());
                const auto& layout = label->Layout();
                // Inside a ScrollRect a text may well reach beyond the screen, and one without
                // lines has nothing to cut off.
                if (layout.Lines().empty() || label->Owner().GetInParents<ScrollRect>()) continue;
                float width = 0;
                for (const auto& line : layout.Lines()) width = std::max(width, line.width);
                const float height = float(layout.Lines().size()) * layout.LineHeight();
                const Vec2 screen = Devices::ScreenSize();
                // Blanks at the end may be lost: "Go on " has its last letter at 4. A text of
                // blanks alone gives -1, which no line falls short of.
                const int end = int(layout.Text().text.find_last_not_of(u' '));
                // In order: cut off, too wide, too high, off the screen. A pixel of leeway, and 12
                // in height, keep rounding and line spacing from counting as faults.
                if (layout.Lines().back().end < end || width > own.width + 1 || height > own.height + 12 ||
                    shown.x < -1 || shown.y < -1 || shown.Right() > screen.x + 1 || shown.Top() > screen.y + 1)
                    faults += fmt::format("text \"{}\" {}x{} in {}x{} at {}, {}\n", label->VisibleText(), width, height,
                                          own.width, own.height, shown.x, shown.y);
            }
            for (auto* button : canvas->Owner().GetAllInChildren<Selectable>())
                buttons.emplace_back(&button->Owner(), OnScreen(RectTransform::Of(*button)));
        }
        for (std::size_t i = 0; i < buttons.size(); ++i)
            for (std::size_t k = 0; k < i; ++k) {
                const auto& [one, a] = buttons[i];
                const auto& [other, b] = buttons[k];
                // A button within another covers it by design.
                if (one->IsChildOf(*other) || other->IsChildOf(*one)) continue;
                // Sharing up to a pixel is no overlap: with a right edge at 100 and a neighbour
                // that starts at 99, the test 99 < 99 fails.
                if (a.x < b.Right() - 1 && b.x < a.Right() - 1 && a.y < b.Top() - 1 && b.y < a.Top() - 1)
                    faults += fmt::format("{} overlaps {}\n", one->Path(), other->Path());
            }
        return faults;
    }
    static Rect OnScreen(const RectTransform& rectangle) {
        // Corners 0 and 2 lie opposite each other, which is enough for position and size.
        const auto corners = rectangle.WorldCorners();
        return {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
    }

    std::shared_ptr<AssetSource> _content = MakeFolderSource("content");
};

constexpr Vec2 screens[] = {{1920, 1080}, {2400, 1080}, {1920, 1440}, {1280, 720}};

TEST_F(Kit, Sheet) {
    // The screen is tall enough to show the whole sheet at once, as a text beyond the edge would
    // be a fault.
    Show("ui/kit/Sheet", {1920, 4240});
    EXPECT_EQ(Faults(), "");
    Save("kit");
}

TEST_F(Kit, ChatAndSpeechOnEveryScreen) {
    for (const Vec2& screen : screens) {
        auto& view = Show("ui/demo/Chat", screen);
        EXPECT_EQ(Faults(), "") << screen.x << " x " << screen.y;
        Save(fmt::format("chat {}x{}", screen.x, screen.y));
        // The view has to be gone before the next is shown, or Faults would measure both together.
        Destroy(&view);
        App::Pump();
    }
}

TEST_F(Kit, DialogsInEveryLanguageOnEveryScreen) {
    for (int language = 0; language < LanguageCount; ++language) {
        // Set before the texts are fetched below, since they are turned into strings there and
        // then.
        LocalizedValueSettings::SetDefaultLanguageForGetValue(Language(language));
        // The languages take the screens in turn, so each is seen on one: language 5 gets the
        // second, 2400 by 1080.
        const Vec2 screen = screens[language % 4];
        Devices::SetScreen(screen, 160);
        CancelSource closing;
        DialogBuilder::Create()
            .WithTemplate(CommonTemplates::Ui().ErrorDialog.Get())
            .WithTitle(Text("NoConnection"))
            .WithBody(Text("TryAgainLater"))
            .AddOption(DialogOption::Create(Text("Quit")))
            .AddOption(DialogOption::Create(Text("UnderConstruction")))
            .Show(closing.get_token())
            .Forget();
        App::Pump(60);
        EXPECT_EQ(Faults(), "") << LanguageCodes[std::size_t(language)];
        // One and no more, so the dialog of the language before has really closed.
        EXPECT_EQ(Scenes::FindAll<Dialog>().size(), 1u);
        Save(fmt::format("dialog {}", LanguageCodes[std::size_t(language)]));
        closing.request_stop();
        // Closing takes some frames too; without them the next round could find two dialogs.
        App::Pump(60);
    }
}

}  // namespace
