/*
 * Cooks a small content folder in the temporary directory and looks at the report, the pack files
 * and the assets loaded from them. The packs stay between the runs of one test, so a second run
 * shows what is made again and what is kept. The generators, the check and the asset kind
 * registered here are global to the program and serve all its tests. A test typically runs once on
 * good content, changes a file and runs again.
 */
#include "cooker/Cook.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "cooker/Checks.h"
#include "cooker/Generator.h"
#include "engine/assets/Template.h"
#include "engine/graphics/Texture.h"
#include "engine/services/Files.h"

namespace {

namespace fs = std::filesystem;
using namespace cook;
using testing::ElementsAre;
using testing::EndsWith, testing::HasSubstr;

// Has a field for each sort of reference a template can get wrong: an object, a list of objects
// and an asset.
class CookTestLabel : public Component {
public:
    std::string Text;
    Ref<SceneObject> Target;
    std::vector<Ref<SceneObject>> Others;
    AssetReference<Texture> Picture;
    FIELDS(CookTestLabel, Text, Target, Others, Picture)
};
REGISTER_TYPE(CookTestLabel);

// One template for each line of the file, with the text of a second file.
const bool KnowsLines = AddGenerator({"lines", "*.lines", [](Job& job) {
                                          // Reading a second file ties these assets to it: when
                                          // shared.txt changes they are cooked again, though the
                                          // list did not change. Its text goes into the JSON as it
                                          // is, so it must hold no quotes or line breaks.
                                          const auto text = job.Read("shared.txt");
                                          int number = 0;
                                          // Counts line ends, from 1: "1\n2\n" in a/list.lines
                                          // makes a/list1 and a/list2. An empty file makes
                                          // nothing.
                                          for (const char c : job.Read())
                                              if (c == '\n')
                                                  job.Add(job.Key() + std::to_string(++number), "template",
                                                          R"({"name": ")" + text + R"("})");
                                      }});
// Makes no assets but claims the pattern. Without it shared.txt would be reported as a file that
// no generator knows.
const bool KnowsTexts = AddGenerator({"ignored", "*.txt", [](Job&) {}});
// Stays silent unless a test writes a document with this key.
const bool ChecksNames = AddCheck([](Findings& findings) {
    if (Assets::Exists("forbidden")) findings.Add("forbidden", "it has a forbidden name");
});

// How the program writes and reads a kind of asset: it changes while documents stay.
std::string form = "old";
// The reader accepts just the current form, and the generator below writes it. Once form changes,
// bytes cooked earlier can no longer be read, as after a change to the program.
const bool KnowsForms = Assets::RegisterKind("form",
                                             [](const std::string& key, std::string bytes) -> Asset* {
                                                 if (bytes != form) throw AssetError(key, "it has another form");
                                                 return Object::New<Asset>();
                                             }) &&
                        AddGenerator({"forms", "*.form", [](Job& job) { job.Add(job.Key(), "form", form); }});

class CookTests : public testing::Test {
protected:
    // The process id keeps tests that run side by side out of each other's folders. The content
    // here makes three assets: two from the list and the label.
    CookTests() : _folder(fs::temp_directory_path() / ("cook-" + std::to_string(getpid()))) {
        Write("shared.txt", "Hello");
        Write("a/list.lines", "1\n2\n");
        Write("ui/Label.template.json", R"({ "name": "Label", "children": [{ "name": "Icon" }],
            "CookTestLabel": { "Text": "x", "Target": "Icon", "Others": ["Icon"] } })");  // a comment
    }
    ~CookTests() override { fs::remove_all(_folder); }

    void Write(const std::string& path, const std::string& text) {
        fs::create_directories((_folder / "content" / path).parent_path());
        Files::Save(_folder / "content" / path, text);
    }
    Report Run() { return Cook(_folder / "content", Packs()); }
    std::string Packs() const { return _folder / "packs"; }
    // Opens the pack anew at each call, as a run may have rewritten it since. The asset is
    // released before its source is removed.
    std::string NameOf(const std::string& key) {
        const auto pack = Pack::Open(Packs());
        Assets::AddSource(pack);
        auto& asset = Assets::LoadNow<Template>(key);
        const auto name = asset.Root().Name();
        Assets::Release(&asset);
        Assets::RemoveSource(pack.get());
        return name;
    }
    // The path of a bundle whose name starts this way, or an empty string if there is none.
    std::string FileOf(const std::string& start) {
        for (const auto& entry : fs::directory_iterator(Packs()))
            if (entry.path().filename().string().starts_with(start)) return entry.path();
        return {};
    }

    fs::path _folder;
};

TEST_F(CookTests, CooksOnlyWhatChanged) {
    auto report = Run();
    EXPECT_THAT(report.problems, ElementsAre());
    EXPECT_EQ(report.cooked, 3);
    EXPECT_EQ(NameOf("a/list2"), "Hello");
    EXPECT_EQ(NameOf("ui/Label"), "Label");
    const auto bundle = FileOf("ui-");

    EXPECT_EQ(Run().cooked, 0);
    Write("shared.txt", "Bye");
    // Only the two templates with the shared text are cooked. The label does not read it, and its
    // bundle keeps its name.
    EXPECT_EQ(Run().cooked, 2);
    EXPECT_EQ(NameOf("a/list2"), "Bye");
    EXPECT_EQ(FileOf("ui-"), bundle);

    fs::remove(bundle);
    // No document changed, but the missing bundle is noticed and its one asset is made again.
    EXPECT_EQ(Run().cooked, 1);
    EXPECT_EQ(NameOf("ui/Label"), "Label");

    // Without lines there are no assets, so the old ones and their bundle must go.
    Write("a/list.lines", "");
    report = Run();
    EXPECT_THROW(NameOf("a/list2"), AssetError);
    EXPECT_EQ(FileOf("a-"), "");
}

TEST_F(CookTests, PicturesBecomeTextures) {
    const auto red = MakeOwned<Texture>(TextureShape{.width = 4, .height = 2});
    red->Pixels()[0] = 255;
    Write("red.png", red->ToPng());
    Write("clear.png", MakeOwned<Texture>(TextureShape{.width = 4, .height = 2})->ToPng());
    Write("both.texture.json", R"({ "Images": ["clear.png", "red.png"], "Kind": "Array", "Wrap": "Repeat" })");
    EXPECT_THAT(Run().problems, ElementsAre());
    const auto pack = Pack::Open(Packs());
    Assets::AddSource(pack);
    auto& both = Assets::LoadNow<Texture>("both");
    EXPECT_EQ(both.Shape().layers, 2);
    EXPECT_EQ(both.Wrap, TextureWrap::Repeat);
    // The order of Images is the order of the layers: clear.png is 0 and red.png is 1, so the red
    // pixel is looked for in the second.
    EXPECT_EQ(both.PixelAt(0, 0, 1).r, 1);
    Assets::Release(&both);
    Assets::RemoveSource(pack.get());

    Write("clear.png", "no picture");
    EXPECT_THAT(Run().problems, testing::Each(HasSubstr("clear.png")));
}

TEST_F(CookTests, MakesAnewWhatDoesNotSuitANewProgram) {
    Write("a.form", "");
    Run();
    form = "new";
    // A change of form alone goes unnoticed, as neither the documents nor the program changed.
    EXPECT_EQ(Run().cooked, 0);
    const auto state = Packs() + "/cook_state.json";
    auto text = Files::Read(state);
    // The 11 characters of "Program":" are skipped, so the digit lands at the start of the value
    // and the state seems to come from another program.
    text.insert(text.find("\"Program\":\"") + 11, "1");
    Files::Save(state, text);
    const auto report = Run();
    EXPECT_THAT(report.problems, ElementsAre());
    // The new program tries what is there and remakes only what it cannot read: a.form, but not
    // the three templates.
    EXPECT_EQ(report.cooked, 1);
}

TEST_F(CookTests, OneMistakeIsToldOnce) {
    for (const auto* path : {"ui/Sign.template.json", "ui/Title.template.json"})
        Write(path, R"({ "base": "ui/Label" })");
    Write("ui/Label.template.json", "{\n  \"name\": \"Label\"\n  \"active\": true\n}");
    EXPECT_THAT(Run().problems, ElementsAre(AllOf(HasSubstr("content/ui/Label.template.json:3:3: "),
                                                  HasSubstr("Not JSON"), HasSubstr("(2 others need it)"))));
    Write("ui/Label.template.json", R"({ "base": "ui/Plat" })");
    EXPECT_THAT(
        Run().problems,
        ElementsAre(EndsWith("ui/Label.template.json:1:11: there is no asset: \"ui/Plat\" (2 others need it)")));
}

TEST_F(CookTests, MistakesAreNamedAndChangeNothing) {
    // Gives good packs to begin with, which the mistakes below must leave as they are.
    Run();
    struct Case {
        const char *path, *text, *problem;
    };
    for (const auto& [path, text, problem] : {
             // The columns show what is blamed: an unknown field is reported at its name, column
             // 62, and a missing asset, further down, at its value, column 73.
             Case{
                 "ui/Label.template.json",
                 R"({ "name": "Label", "components": [{ "type": "CookTestLabel", "Txet": "x" }] })",
                 "content/ui/Label.template.json:1:62: Asset \"ui/Label\": Label CookTestLabel: a CookTestLabel has no "
                 "field \"Txet\""},
             Case{"ui/Label.template.json",
                  R"({ "name": "Label", "components": [{ "type": "CookTestLabel", "Target": "Ikon" }] })",
                  "Label CookTestLabel: Target: there is no object \"Ikon\""},
             Case{"ui/Label.template.json",
                  R"({ "name": "Label", "components": [{ "type": "CookTestLabel", "Picture": "ui/Qauy" }] })",
                  "content/ui/Label.template.json:1:73: Label CookTestLabel Picture: there is no asset \"ui/Qauy\""},
             Case{"ui/Sign.template.json",
                  R"({ "base": "ui/Label", "children": [{ "name": "Edge" }],
                      "CookTestLabel": { "Others": ["Edge", "Icon"] } })",
                  "Label CookTestLabel: Others has one entry for \"Icon\" from its base: lists are added to"},
             Case{"ui/Label.template.json", "{", "Not JSON"},
             Case{"ui/New.tempalte.json", "{}", "ui/New.tempalte.json: there is no such kind of document"},
             Case{"ui/New.bmp", "x", "ui/New.bmp: no generator knows such a file"},
             Case{"a/list1.template.json", "{}", "it makes the asset \"a/list1\", as a/list.lines does"},
             Case{"ui/Bell.template.json", R"({ "name": "Bell", "AudioSource": {} })",
                  "\"Bell\" is heard past the mixer: give its AudioSource a Mixer and a Group"},
             Case{"texts/Help.texts.json", R"({ "Map": { "en": "M opens the map", "fr": "M ouvre la carte",
                      "it": "M apre la mappa", "de": "M öffnet die Karte", "es": "M abre el mapa", "ja": "Mで地図",
                      "ko": "M은 지도", "pt": "M abre o mapa", "ru": "M открывает карту", "zh": "M 打开地图",
                      "pl": "M otwiera mapę", "id": "M membuka peta" } })",
                  "\"Help.Map\" names a key by a fixed letter"},
             Case{"forbidden.template.json", "{}", "forbidden.template.json: it has a forbidden name"},
         }) {
        // Empty means the case brings a new file, which is removed afterwards. Otherwise the old
        // text is written back.
        const auto before = fs::exists(_folder / "content" / path) ? Files::Read(_folder / "content" / path) : "";
        Write(path, text);
        const auto report = Run();
        // Exactly one problem: a mistake must not draw others after it. The text is printed to
        // tell the cases apart.
        ASSERT_EQ(report.problems.size(), 1u) << text;
        EXPECT_THAT(report.problems[0], HasSubstr(problem));
        // The run failed, so the packs must still give what the last good run put there.
        EXPECT_EQ(NameOf("ui/Label"), "Label");
        EXPECT_EQ(NameOf("a/list1"), "Hello");
        if (before.empty())
            fs::remove(_folder / "content" / path);
        else
            Write(path, before);
        // Shows that the content is whole again, so that the next case starts from the same state.
        EXPECT_TRUE(Run().Succeeded()) << text;
    }
}

TEST_F(CookTests, DamagedPacksAreNamed) {
    Run();
    // Returns the bytes from before the change, so that the caller can put them back.
    const auto damage = [](const std::string& path, auto change) {
        auto bytes = Files::Read(path);
        const auto original = bytes;
        change(bytes);
        Files::Save(path, bytes);
        return original;
    };
    // The message of the error from loading the label, or an empty string if it loads.
    const auto failure = [&] {
        try {
            NameOf("ui/Label");
        } catch (const std::exception& error) {
            return std::string(error.what());
        }
        return std::string();
    };
    const auto bundle = FileOf("ui-");
    // Flips one bit and leaves the size alone, so the damage can only be found by looking at the
    // contents.
    const auto original = damage(bundle, [](std::string& bytes) { bytes[bytes.size() / 2] ^= 1; });
    EXPECT_THAT(failure(), testing::AllOf(HasSubstr("Asset \"ui/Label\""),
                                          HasSubstr(fs::path(bundle).filename().string()), HasSubstr("damaged")));
    damage(bundle, [](std::string& bytes) { bytes.resize(3); });
    EXPECT_THAT(failure(), HasSubstr("cut off"));
    fs::remove(bundle);
    EXPECT_THAT(failure(), HasSubstr("No such file"));
    // These are the bytes from before the flipped bit, not the three that were left after the
    // second change.
    Files::Save(bundle, original);
    EXPECT_EQ(failure(), "");
    damage(Packs() + "/catalog_root.json", [](std::string& bytes) { bytes.pop_back(); });
    EXPECT_THAT(failure(), testing::AllOf(HasSubstr(Packs()), HasSubstr("its catalog is damaged")));
    // No document changed, yet the run has to get over the broken catalog and leave packs that
    // load.
    EXPECT_TRUE(Run().Succeeded());
    EXPECT_EQ(failure(), "");
}

}  // namespace
