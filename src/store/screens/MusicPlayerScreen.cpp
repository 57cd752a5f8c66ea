#include "store/screens/MusicPlayerScreen.h"

#include "app/links/QvrLinkvane.h"
#include "engine/scene/Scenes.h"
#include "foundation/InstancingStage.h"
#include "foundation/StringUtility.h"
#include "foundation/ui/UiAnimationUtility.h"
#include "foundation/ui/UiUtilities.h"
#include "ui/CommonTemplates.h"
#include "world/cameras/DrivingCamera.h"
#include "world/sound/MusicPlayer.h"

REGISTER_TYPE(MusicPlayerScreen);

Task<> MusicPlayerScreen::Show(const Track& track, CancelToken ct) {
    const auto screen = InstancingStage::InstantiateScoped(CommonTemplates::Ui().MusicPlayerScreen.Get(), nullptr,
                                                           false, [&](MusicPlayerScreen& copy) { copy.Setup(track); });
    co_await UiUtilities::ForceUpdateCanvasesOncePerFrame(ct);
    co_await UiAnimationUtility::PlaySmoothlyAsync(*screen->_showAnimation, ct);
}

void MusicPlayerScreen::Setup(const Track& track) {
    _albumArt->SetSprite(track.AlbumArt.Get());
    _artist->SetText(track.Artist);
    _songName->SetText(track.Name);
    if (Scenes::FindFirst<GameplayCamera>()) _button->Owner().SetParent(_placeOnDrives.Get(), false);
    const bool hasLink = !StringUtility::IsBlank(track.Link);
    for (const auto& part : _enableIfClickable) part->SetActive(hasLink);
    if (hasLink) _button->OnClick.Add(this, [link = track.Link] { QvrLinkvane::Open(link).Forget(); });
}
