#include <SDL2/SDL_scancode.h>
#include <fmt/format.h>

#include "customisation/livery/DecalLayerEditScreen.h"
#include "customisation/livery/DecalLayerListScreen.h"
#include "customisation/livery/DecalPickerEntries.h"
#include "engine/scene/Scenes.h"
#include "tools/chapters/Chapter.h"
#include "tools/chapters/KeyPlayer.h"

namespace {

Vec2 PlaceOf(const char* part) {
    return Scenes::FindFirst<DecalLayerEditScreen>()->Owner().FindChild(part)->Position();
}
Vec2 Handle(const std::string& name) { return PlaceOf(("Shade/Frame/Turned/Size/" + name).c_str()); }

void Click(TestPlayer& player, Vec2 place) { player.Drag(place, place); }

// A decal goes over the door, gets its size and angle, a twin on the roof; then one of them goes again.
const Chapter Livery("livery", [](TestPlayer& player, const std::string& folder) {
    int pictures = 0;
    const auto look = [&](int frames = 40) {
        player.Live(frames);
        player.TakePicture(fmt::format("{}/livery_{}.png", folder, ++pictures));
    };
    player.SignInAsGuest("Saffi_9");
    player.Tap("Customise");
    player.Tap("Paint");
    player.Tap("Livery");
    player.Read("NEW DECALS");
    player.Live(60);
    player.PressKey(SDL_SCANCODE_ESCAPE);
    player.Tap("Add layer");
    player.Tap("Decals");
    player.Live(60);
    for (const auto* decal : Scenes::FindAll<DecalPickerEntry>())
        if (decal->DecalDefinition()->GetId() == "dc_star") Click(player, decal->Owner().Position());
    player.Tap("Placing");
    look(16);  // the parts that take the decal are lit
    player.Tap("Placing");
    look();

    const Vec2 middle = PlaceOf("Shade/Frame");
    player.Drag(middle, middle - Vec2(150, 0));
    look(0);
    player.Drag(Handle("Turn"), middle + (Handle("Turn") - middle) * 0.6f);
    look(0);
    player.Live(60);
    const Vec2 corner = Handle("Turn") - middle;
    player.Drag(middle + corner, middle + Vec2(corner.x, -corner.y));
    look(0);
    player.Drag(Handle("Width"), middle + (Handle("Width") - middle) * 1.8f);
    look();
    Click(player, PlaceOf("Safe/Bottom/Up"));
    look(60);
    player.Tap("UPDATE LIVERY");
    player.Read("Layers");
    look(90);

    const auto* row = Scenes::FindFirst<DecalLayerListEntry>();
    const auto& list = Scenes::FindFirst<DecalLayerListScreen>()->Owner();
    player.Drag(row->DraggingPosition(), list.FindChild("Safe/Zones/Copy")->Position());
    look();
    player.PressKey(SDL_SCANCODE_ESCAPE);
    player.Read("Unlock all items");
    look(60);
});

// The same by a gamepad alone: three decals, of which one is moved, turned and sized, copied, put on top and taken off.
// Then there are too many, and the way out is to give all of it up.
const Chapter LiveryByPad("liverybypad", [](TestPlayer& player, const std::string& folder) {
    player.SignInAsGuest("Saffi_9");
    KeyPlayer keys(player, true);
    const auto look = [&](const std::string& what) {
        player.Live(40);
        player.TakePicture(folder + "/pad_" + what + ".png");
    };
    const auto hold = [&](const char* handle, Vec2 way, int steps) {
        keys.ChooseButton(handle);
        for (int i = 0; i < steps; ++i) keys.Move(way);
        keys.Submit();
    };
    const auto takeUp = [&] {  // what has just come takes no second press
        player.Live(30);
        keys.Submit();
    };
    const auto layers = [] { return Scenes::FindAll<DecalLayerListEntry>().size(); };
    const auto expect = [&](std::size_t count) {
        if (layers() != count) throw TestPlayer::GaveUp(fmt::format("There are {} layers, not {}", layers(), count));
    };
    keys.Choose("Customise");
    keys.Choose("Paint");
    keys.Choose("Livery");
    player.Read("NEW DECALS");
    player.Live(60);
    keys.GoBack();
    player.Read("Layers");
    const auto before = layers();
    for (int decals = 0; decals < 3; ++decals) {
        keys.Choose("Add layer");
        player.Read("UPDATE LIVERY");
        hold("Move", {-1, 0}, 10 * decals);
        hold("Turn", {0, 1}, 15);
        keys.Choose("UPDATE LIVERY");
        player.Read("Layers");
    }
    expect(before + 3);
    keys.ChooseButton("Row");
    player.Read("UPDATE LIVERY");
    hold("Turn", {1, 0}, 9);
    hold("Width", {1, 0}, 8);
    look("decal");
    keys.Choose("UPDATE LIVERY");
    player.Read("Layers");
    keys.ChooseButton("Grip");
    keys.Move({0, -1});
    look("row");
    keys.ChooseButton("Copy");
    expect(before + 4);
    takeUp();
    keys.ChooseButton("Delete");
    expect(before + 3);
    while (!player.Find("Too complex")) {
        takeUp();
        keys.ChooseButton("Copy");
    }
    keys.GoBack();
    player.Read("Too many decals for one car. Take some off first.");
    look("too_many");
    keys.Choose("Discard changes");
    keys.Choose("OK");
    player.Read("Change car");
});

}  // namespace
