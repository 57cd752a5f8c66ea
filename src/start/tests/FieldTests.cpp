/*
 * Looks through the content's templates for input fields and checks that each takes a typed
 * character. Every field found is copied alone into one view, activated, written to and destroyed
 * before the next.
 */
#include "engine/assets/FolderSource.h"
#include "engine/controls/InputField.h"
#include "start/tests/GameFixture.h"

namespace {

class InputFields : public GameFixture {};

// The letters come from a window, which sends some only where somebody writes.
TEST_F(InputFields, TakeWhatIsTypedWhereverTheyStand) {
    auto& view = InstantiateAsset("ui/kit/View");
    const auto tryOut = [&](const std::string& key, const SceneObject& original) {
        SCOPED_TRACE(key + ": " + original.Path());
        auto& field = *Instantiate(original, &view).GetComponent<InputField>();
        field.Activate();
        player.Live(2);
        player.Write("7");
        EXPECT_EQ(field.Text(), "7");
        Destroy(&field.Owner());
        player.Live(2);
    };
    int count = 0;
    const auto content = MakeFolderSource("content");
    for (const auto& key : content->Keys()) {
        const auto document = content->Read(key);
        // A search of the raw bytes spares loading templates that cannot hold a field.
        if (document->kind != "template" || !document->bytes.contains("Field")) continue;
        HeldAsset<Template>(key)->Root().EachInHierarchy([&](const SceneObject& object) {
            if (object.GetComponent<InputField>()) ++count, tryOut(key, object);
        });
    }
    // Keeps the test from passing when the search finds next to nothing.
    EXPECT_GT(count, 6);
}

}  // namespace
