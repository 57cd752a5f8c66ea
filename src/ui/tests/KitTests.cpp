#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/assets/Template.h"
#include "engine/frame/App.h"
#include "engine/tests/InterfacePicture.h"

namespace {

// The kit as players see it, on every shape of screen. Set UI_PICTURES to a folder to look at it.
class Kit : public testing::Test {
protected:
    void SetUp() override { App::Reset(), Assets::AddSource(_content); }
    void TearDown() override {
        App::Reset();
        Assets::RemoveSource(_content.get());
    }
    SceneObject& Show(const char* key, Vec2 screen) {
        Devices::SetScreen(screen, 160);
        auto& view = Instantiate(Assets::LoadNow<Template>(key).Root());
        App::Pump(2);
        return view;
    }
    void Save(const std::string& name) {
        if (const char* folder = std::getenv("UI_PICTURES"))
            InterfacePicture(Colour::FromHex(0x0A0F1F)).Save(std::string(folder) + "/" + name + ".png");
    }
    std::shared_ptr<AssetSource> _content = MakeFolderSource("content");
};

TEST_F(Kit, Sheet) {
    Show("ui/kit/Sheet", {1920, 3420});
    Save("kit");
}

}  // namespace
