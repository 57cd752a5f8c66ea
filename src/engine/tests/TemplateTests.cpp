/*
 * Checks how JSON templates become objects, how scenes hold the loaded content, and what a faulty
 * template reports. The types at the top give the templates fields of several kinds to fill, and
 * an in-memory source supplies the texts. Each test writes texts under keys, loads them through
 * Assets and must have let go of everything by its end, which the fixture checks.
 */
#include <gtest/gtest.h>

#include "engine/assets/SceneLoading.h"
#include "engine/assets/Template.h"
#include "engine/frame/App.h"
#include "engine/scene/Scenes.h"
#include "engine/tests/PumpUntil.h"

namespace {

// Held through a pointer to this base, so it needs the virtual destructor; the "type" in the JSON
// chooses the derived class.
class Tool {
public:
    virtual ~Tool() = default;
    float Reach = 1;
    FIELDS(Tool, Reach)
};
class Brush : public Tool {
public:
    int Width = 2;
    FIELDS_OF_DERIVED(Brush, Tool, Width)
};
REGISTER_TYPE(Brush);

// Its fields cover a plain value, a reference to a component, a list of references to objects and
// an owned object of a derived type.
class Lamp : public Component {
public:
    Colour Glow;
    Ref<Lamp> Next;
    std::vector<Ref<SceneObject>> Lit;
    std::unique_ptr<Tool> Held;
    FIELDS(Lamp, Glow, Next, Lit, Held)
};
REGISTER_TYPE(Lamp);

// Serves whatever the map holds at the moment of reading, so a test can change a text between two
// loads.
class Texts final : public AssetSource {
public:
    std::map<std::string, std::string, std::less<>> texts;
    std::optional<Found> Read(std::string_view key) const override {
        const auto found = texts.find(key);
        return found == texts.end() ? std::nullopt : std::optional(Found{"template", found->second});
    }
    std::vector<std::string> Keys() const override { return {}; }
};

class Templates : public testing::Test {
protected:
    void SetUp() override { App::Reset(), Assets::AddSource(_texts); }
    // Held keys are checked before the source goes and the engine is reset, so a test that forgets
    // a release fails here.
    void TearDown() override {
        EXPECT_TRUE(Assets::HeldKeys().empty());
        Assets::RemoveSource(_texts.get());
        App::Reset();
    }
    std::shared_ptr<Texts> _texts = std::make_shared<Texts>();
};

TEST_F(Templates, BuildOnOthersAndPointIntoTheirCopies) {
    // Paths start at the object that holds the component: from Bulb, "../../Arm" climbs over Arm
    // to the post and down again, and "." is Bulb itself. The empty path gives the root of the
    // template.
    _texts->texts["post"] = R"({
        "name": "Post", "position": [0, 1, 2],
        "components": [{"type": "Lamp", "Glow": "#FF0000", "Next": "Arm/Bulb", "Held": {"type": "Brush", "Width": 7}}],
        "children": [{"name": "Arm", "children": [{"name": "Bulb", "components": [{"type": "Lamp", "Lit": ["", "../../Arm", "."]}]}]}],
    })";
    // Parts are matched with the base: the Lamp changes only its Glow, and the child Arm keeps its
    // Bulb and is merely switched off. Sign has no counterpart, so both signs are added, which
    // makes three children.
    _texts->texts["green"] = R"({
        "base": "post", "name": "Green post",      // only the glow differs
        "components": [{"type": "Lamp", "Glow": "#00FF0080"}],
        "children": [{"name": "Arm", "active": false}, {"name": "Sign"}, {"name": "Sign"}],
    })";
    auto& green = Assets::LoadNow<Template>("green");
    auto& lamp = InstantiateAsset<Lamp>(green);
    EXPECT_EQ(lamp.Glow.g, 1);
    EXPECT_NEAR(lamp.Glow.a, 0.5f, 0.01f);
    EXPECT_EQ(lamp.Owner().LocalPosition(), Vec3(0, 1, 2));
    auto* arm = lamp.Owner().FindChild("Arm");
    EXPECT_FALSE(arm->ActiveSelf());
    EXPECT_EQ(lamp.Owner().Children().size(), 3u);  // two signs
    ASSERT_TRUE(lamp.Next);
    // The reference must lead to the Bulb under the copied Arm, not to an object of the template.
    EXPECT_EQ(lamp.Next->Owner().Parent(), arm);
    EXPECT_EQ(lamp.Next->Lit[0].Get(), &lamp.Owner());
    EXPECT_EQ(lamp.Next->Lit[1].Get(), arm);
    EXPECT_EQ(lamp.Next->Lit[2].Get(), &lamp.Next->Owner());
    EXPECT_EQ(dynamic_cast<Brush&>(*lamp.Held).Width, 7);
    Assets::Release(&green);
}

TEST_F(Templates, ScenesHoldACopyAndWhatItNeeds) {
    _texts->texts["garage"] = R"({"name": "Garage", "children": [{"name": "Lamp", "components": [{"type": "Lamp"}]}]})";
    SceneObject::Create("Old");
    // Pumps frames until the load is done, because the task goes on only while the engine runs.
    const auto load = [](const char* key, SceneMode mode) {
        const auto task = LoadScene(key, mode);
        PumpUntil([&] { return task.IsDone(); });
        return task.Result();
    };
    const auto garage = load("garage", SceneMode::Single);
    EXPECT_EQ(Scene::Loaded().size(), 2u);
    EXPECT_EQ(&Scene::Active(), garage.Get());
    const auto second = load("garage", SceneMode::Additive);
    // An additive load leaves the active scene as it was.
    EXPECT_EQ(&Scene::Active(), garage.Get());
    EXPECT_EQ(Scenes::FindAll<Lamp>().size(), 2u);
    Scenes::Unload(*garage);
    // Both scenes came from one key, which stays held as long as the second scene needs it.
    EXPECT_EQ(Assets::HeldKeys().size(), 1u);
    Scenes::Unload(*second);
    App::Pump();  // the content goes with the last of its objects, at the frame's end
}

TEST_F(Templates, AMistakeNamesAssetObjectAndField) {
    // Each pair holds a faulty text and a piece that its message must contain. Places are named by
    // path, as in "A/B", and a missing base is reported under its own key, "gone", not under
    // "bad".
    const std::pair<const char*, const char*> cases[] = {
        {R"({"name": "A", "components": [{"type": "Lamp", "Glow": "red"}]})",
         "Asset \"bad\": A Lamp: Glow: expected a colour"},
        {R"({"name": "A", "components": [{"type": "Lamp", "Glo": 1}]})", "has no field \"Glo\""},
        {R"({"name": "A", "components": [{"type": "Lamp", "Next": "B/C"}]})", "Next: there is no object \"B/C\""},
        {R"({"name": "A", "children": [{"name": "B", "components": [{"type": "Torch"}]}]})",
         "A/B: no REGISTER_TYPE makes the component \"Torch\""},
        {R"({"name": "A", "children": [{"base": "gone"}]})", "Asset \"gone\": no pack holds it"},
        {R"({"name": )", "Not JSON"},
    };
    for (const auto& [text, wanted] : cases) {
        // The same key is used for each case, so a failed load must leave nothing behind that
        // would hide the next text.
        _texts->texts["bad"] = text;
        try {
            Assets::LoadNow<Template>("bad");
            ADD_FAILURE() << text;
        } catch (const AssetError& error) {
            EXPECT_NE(std::string(error.what()).find(wanted), std::string::npos) << error.what();
        }
    }
}

}  // namespace
