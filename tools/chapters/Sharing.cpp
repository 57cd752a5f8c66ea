/*
 * Follows a picture from the shutter to the friend who opens its link, once in the garage and once
 * in the street. SharePhoto is the common part and ends with the shared picture open; each chapter
 * goes on from that view. What they hand on is the clipboard: the link is still in it when
 * SharedPhoto opens it a second time, from the garage. A saved file that is no picture ends the
 * chapter by an exception.
 */
#include <SDL2/SDL_scancode.h>

#include "app/links/InboundLinkManager.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/Scenes.h"
#include "engine/services/Clipboard.h"
#include "engine/services/Files.h"
#include "tools/chapters/Chapter.h"

namespace {

// Takes one, saves it, shares it, and opens the link as a friend would.
void SharePhoto(TestPlayer& player, const std::string& folder, const std::string& place, const char* share) {
    const auto photograph = [&](const char* what) {
        player.Live(90);
        player.TakePicture(fmt::format("{}/photo_{}_{}.png", folder, place, what));
    };
    player.TapButton("Photo");
    player.Live(120);
    player.TapButton("Shutter");
    player.Read("Save picture");
    photograph("taken");
    player.Tap("Save picture");
    std::string saved;
    // The path is cut out of the label that tells of it: "Saved in /a/b.png" leaves "/a/b.png". It
    // is copied into a string out here, so it outlasts the label.
    player.WaitFor("saved picture", [&] {
        constexpr std::string_view saying = "Saved in ";
        for (auto* label : Scenes::FindAll<Label>())
            if (label->VisibleText().starts_with(saying)) saved = label->VisibleText().substr(saying.size());
        return !saved.empty();
    });
    // Looks at the first four bytes of the file, the beginning of the PNG signature, and not at
    // the name, which says nothing about the content.
    if (!Files::Read(saved).starts_with("\x89PNG")) throw TestPlayer::GaveUp(saved + " is no picture");
    Clipboard::SetText("");
    player.Tap(share);
    // The link may take some frames to arrive, so the clipboard is asked until it holds text.
    player.WaitFor("link", [] { return !Clipboard::Text().empty(); });
    player.Live(180);
    // Out of the shared view and out of the photo mode, so that the link is opened from the place
    // itself, as for a friend who was not taking pictures.
    player.TapButton("Close");
    player.Live(60);
    player.TapButton("Back");
    player.Live(120);
    InboundLinkManager::TryHandleInboundLink(Clipboard::Text());
    photograph("seen");
}

const Chapter SharedBuild("sharedbuild", [](TestPlayer& player, const std::string& folder) {
    player.Read("PLAY");
    SharePhoto(player, folder, "garage", "SHARE BUILD");
    // Offered in the view that SharePhoto has left open.
    player.Tap("COPY BUILD");
    player.Read("Paint and livery");
    player.Live(120);
    player.TakePicture(folder + "/copy_build.png");
    player.Tap("NEXT");
    player.Read("Unlock all items");  // the workshop goes on with it
    player.Live(120);
    player.TakePicture(folder + "/copied_build.png");
    player.PressKey(SDL_SCANCODE_ESCAPE);
    player.Read("Change car");
});

const Chapter SharedPhoto("sharedphoto", [](TestPlayer& player, const std::string& folder) {
    WaitForStreet(player);
    SharePhoto(player, folder, "street", "SHARE LINK");
    player.TapButton("Close");
    WaitForStreet(player);
    // The garage has a header, which would lie over the way out.
    InboundLinkManager::TryHandleInboundLink("play-qvr://duskline/lobby-code/GULL-42");
    // The invitation is declined and its screen left with DONE, which leads to the garage.
    player.Tap("Cancel");
    player.Tap("DONE");
    player.Read("Change car");
    // The link from the street is opened once more, now over the garage. "Change car" can be
    // tapped at the end only if closing the view gives the garage back.
    InboundLinkManager::TryHandleInboundLink(Clipboard::Text());
    player.TapButton("Close");
    player.Tap("Change car");
});

}  // namespace
