/*
 * Follows the music player while enabled and redraws for each track it reports, with substitute
 * art and text when there is none.
 */
#include "shell/MusicWidget.h"

#include "app/links/QvrLinkvane.h"
#include "world/sound/MusicPlayer.h"

REGISTER_TYPE(MusicWidget);

void MusicWidget::OnEnable() {
    auto* player = MusicPlayer::Instance();
    if (player) _trackChanged = player->OnTrackChanged.Subscribe([this](const Track* track) { Show(track); });
    Show(player ? player->CurrentTrack() : nullptr);
}

void MusicWidget::Show(const Track* track) {
    // Only the first call initialises the state; enabling the widget again goes through SetState.
    if (std::exchange(_init, true))
        _songPlaying.SetState(track != nullptr);
    else
        _songPlaying.InitToState(track != nullptr);
    _albumArt->SetSprite(track ? track->AlbumArt.Get() : _noSongArt.Get());
    _artist->SetText(track ? track->Artist : TextOf(_noSongPlayingText));
    _songName->SetText(track ? track->Name : "");

    // Ended first, or a track without a link would keep the previous track's handler.
    _clicked.End();
    const bool hasLink = track && !StringUtility::IsBlank(track->Link);
    for (const auto& part : _enableIfClickable) part->SetActive(hasLink);
    _button->SetInteractable(hasLink);
    // The link is captured by itself, so a later click doesn't need the track.
    if (hasLink) _clicked = _button->OnClick.Subscribe([link = track->Link] { QvrLinkvane::Open(link).Forget(); });
}
