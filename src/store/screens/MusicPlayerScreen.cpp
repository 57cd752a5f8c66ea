/*
 * Shows a track's card in a free spot and takes it away when its animation ends. Show makes a
 * scoped copy, looks four times a second for a place with room, then plays the animation while it
 * keeps checking that the place is still free. TakePlace and IsPlaceFree work on the button's
 * rectangle, which is moved from place to place.
 */
#include "store/screens/MusicPlayerScreen.h"

#include "app/links/QvrLinkvane.h"
#include "engine/core/Waits.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "foundation/InstancingStage.h"
#include "foundation/StringUtility.h"
#include "foundation/ui/UiAnimationUtility.h"
#include "foundation/ui/UiUtilities.h"
#include "ui/CommonTemplates.h"
#include "ui/FreePlaces.h"
#include "world/cameras/DrivingCamera.h"
#include "world/sound/MusicPlayer.h"

REGISTER_TYPE(MusicPlayerScreen);

Task<> MusicPlayerScreen::Show(const Track& track, CancelToken ct) {
    constexpr double untilNextLook = 0.25;  // seconds
    const auto screen = InstancingStage::InstantiateScoped(CommonTemplates::Ui().MusicPlayerScreen.Get(), nullptr,
                                                           false, [&](MusicPlayerScreen& copy) { copy.Setup(track); });
    // The canvases have to be laid out first, or the rectangles measured below would be out of
    // date.
    co_await UiUtilities::ForceUpdateCanvasesOncePerFrame(ct);
    while (!screen->TakePlace()) co_await Delay(untilNextLook, Clock::Unscaled, ct);
    screen->_button->Owner().GetComponent<CanvasGroup>()->SetBlocksRaycasts(true);  // not while nobody sees it
    const auto shown = UiAnimationUtility::PlaySmoothlyAsync(*screen->_showAnimation, ct);
    while (!shown.IsDone()) {
        // Killing the animation is what ends the card early: the loop stops once its task is done.
        if (!screen->IsPlaceFree()) screen->_showAnimation->Kill();  // something came that matters more
        co_await Delay(untilNextLook, Clock::Unscaled, ct);
    }
}

bool MusicPlayerScreen::IsPlaceFree() const {
    const auto& card = RectTransform::Of(*_button);
    return FreePlaces(Canvas::Of(*this)->Root()).Has(card.OnScreen(card.GetRect()));
}

bool MusicPlayerScreen::TakePlace() {
    // Asked on every try, so the list of places changes if a drive begins or ends while the card
    // waits.
    const bool isDriving = Scenes::FindFirst<GameplayCamera>();
    for (const auto& place : isDriving ? _placesOnDrives : _places) {
        // The card has to be moved before it can be measured. If no place is free it stays, still
        // not clickable, in the last one tried.
        _button->Owner().SetParent(place.Get(), false);
        if (IsPlaceFree()) return true;
    }
    return false;
}

void MusicPlayerScreen::Setup(const Track& track) {
    _albumArt->SetSprite(track.AlbumArt.Get());
    _artist->SetText(track.Artist);
    _songName->SetText(track.Name);
    const bool hasLink = !StringUtility::IsBlank(track.Link);
    for (const auto& part : _enableIfClickable) part->SetActive(hasLink);
    _button->SetInteractable(hasLink);
    // The link is copied, so a later click does not depend on the track passed in.
    if (hasLink) _button->OnClick.Add(this, [link = track.Link] { QvrLinkvane::Open(link).Forget(); });
}
