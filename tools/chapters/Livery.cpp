#include <SDL2/SDL_scancode.h>
#include <fmt/format.h>

#include "customisation/livery/DecalLayerEditScreen.h"
#include "customisation/livery/DecalLayerListScreen.h"
#include "customisation/livery/DecalPickerEntries.h"
#include "engine/scene/Scenes.h"
#include "tools/chapters/Chapter.h"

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

}  // namespace
