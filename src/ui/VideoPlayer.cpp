/*
 * Keeps one picture loaded ahead: Play asks for the first, Update shows it when it is due, and
 * ShowNext asks for the one after. At the end of a film that does not loop, LoadNext stops the
 * player.
 */
#include "ui/VideoPlayer.h"

#include <algorithm>

#include "engine/core/Time.h"

REGISTER_TYPE(VideoPlayer);

void VideoPlayer::Play() {
    if (_isPlaying || Frames.empty()) return;
    _isPlaying = true;
    _nextIndex = 0;
    _next = {};
    LoadNext();
}

void VideoPlayer::Stop() { _isPlaying = false; }

void VideoPlayer::LoadNext() {
    if (_isLoading) return;
    if (_nextIndex == Frames.size() && Loops) _nextIndex = 0;
    if (_nextIndex == Frames.size()) return Stop();
    _isLoading = true;
    [](this auto, Ref<VideoPlayer> player, AssetReference<Texture> frame) -> Task<> {
        const auto picture = co_await frame.Load();
        // The player may have been destroyed while the picture loaded.
        if (!player) co_return;
        player->_next = picture;
        player->_isLoading = false;
    }(Ref(this), Frames[_nextIndex++])
                                                                                 .Forget();
}

void VideoPlayer::ShowNext() {
    _before = std::exchange(_shown, std::exchange(_next, {}));
    _time = 0;
    if (Target) Target->SetTexture(Above && _before ? _before.Get() : _shown.Get());
    if (Above) Above->SetTexture(_shown.Get());
    LoadNext();
    OnFrameReady.Raise();
}

void VideoPlayer::Update() {
    _time += Time::UnscaledDeltaTime();
    // The first picture shows as soon as it is loaded; at 12 a second, later ones wait a twelfth
    // of a second, or longer if loading is slower.
    if (_isPlaying && _next && (!_shown || _time * FramesPerSecond >= 1)) ShowNext();
    if (Above) Above->SetColour(Colour{}.WithAlpha(BlendTime > 0 ? std::min(1.0f, float(_time) / BlendTime) : 1));
}
