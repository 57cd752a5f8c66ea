// Views of the content, looked at and touched as players do.
#pragma once
#include "engine/assets/FolderSource.h"
#include "engine/assets/Template.h"
#include "engine/audio/AudioClip.h"
#include "engine/scene/Scenes.h"
#include "engine/tests/InterfaceFixture.h"
#include "engine/ui/Label.h"

// Stands in for the sounds, which only cooked content has.
class Silence final : public AssetSource {
public:
    // Answers for keys below sounds/ except sounds/game, and returns nothing for the rest. The
    // kind it names is the one registered below.
    std::optional<Found> Read(std::string_view key) const override {
        if (!key.starts_with("sounds/") || key == "sounds/game") return {};
        return Found{"no sound", ""};
    }
    std::vector<std::string> Keys() const override { return {}; }

private:
    // Registered while the program starts, before a test can ask for a sound. The same tiny clip
    // is made whatever the key.
    static inline const bool IsKindKnown = Assets::RegisterKind(
        "no sound",
        [](const std::string&, std::string) -> Asset* { return Object::New<AudioClip>(AudioSamples{1, 48000, {0}}); });
};

class ViewFixture : public InterfaceFixture {
protected:
    // The sources are added before the base is set up and removed after it is torn down, so
    // content can be loaded throughout its life.
    void SetUp() override {
        Assets::AddSource(_silence);
        Assets::AddSource(_content);
        InterfaceFixture::SetUp();
    }
    void TearDown() override {
        InterfaceFixture::TearDown();
        Assets::RemoveSource(_content.get());
        Assets::RemoveSource(_silence.get());
    }
    SceneObject& Make(const char* key, SceneObject* parent = nullptr) {
        return Instantiate(Assets::LoadNow<Template>(key).Root(), parent);
    }
    template<class T>
    T& Make(const char* key) {
        // The component has to sit on the root of the template, as children are not searched.
        auto& made = *Make(key, &canvas->Owner()).template GetComponent<T>();
        App::Pump(2);
        return made;
    }
    // Written as templates are.
    SceneObject& Write(std::string_view view) {
        // The template is freed on return; the view that stays is the copy.
        const Owned<Template> made(Template::Read("test/view", view));
        auto& copy = Instantiate(made->Root(), &canvas->Owner());
        App::Pump(2);
        return copy;
    }
    static Vec2 MiddleOf(const SceneObject& object) {
        // Corners 0 and 2 lie opposite each other, so half their sum is the centre.
        const auto corners = object.GetComponent<RectTransform>()->WorldCorners();
        return Vec2(corners[0] + corners[2]) * 0.5f;
    }
    // However it is broken into lines.
    static Label* FindText(std::string_view text) {
        // Line breaks become spaces on both sides. The whole text must then be equal, a part of it
        // does not match.
        const auto inOneLine = [](std::string lines) {
            std::ranges::replace(lines, '\n', ' ');
            return lines;
        };
        for (auto* label : Scenes::FindAll<Label>())
            if (inOneLine(label->VisibleText()) == inOneLine(std::string(text))) return label;
        return nullptr;
    }
    // Waits for a text, then touches it.
    void TapText(std::string_view text) {
        Label* label = nullptr;
        // Pumps one frame at a time, at most 1000, and stops at the first match.
        for (int i = 0; i < 1000 && !(label = FindText(text)); ++i) App::Pump();
        ASSERT_TRUE(label) << text;
        // Lets movement settle before the position is measured, or the tap could miss.
        App::Pump(30);
        Tap(MiddleOf(label->Owner()));
    }

private:
    // Kept as members because the teardown removes each source by its pointer.
    std::shared_ptr<AssetSource> _content = MakeFolderSource("content"), _silence = std::make_shared<Silence>();
};
