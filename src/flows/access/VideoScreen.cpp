/*
 * Sets up a screen with a video and waits for its first frame, but no longer than LongestWait.
 * Prepare fills in the server's details, which are hidden in production, and then lets
 * TryPlayVideo start the playback. A video that is late is logged and the screen is used all the
 * same; only an exception, such as a cancel, keeps it from the caller.
 */
#include "flows/access/VideoScreen.h"

#include "engine/core/Waits.h"
#include "foundation/CancelOnDisposeCts.h"
#include "foundation/D.h"
#include "foundation/InstancingStage.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(VideoScreen);

static constexpr double LongestWait = 3;  // seconds

Task<Ref<VideoScreen>> VideoScreen::Instantiate(GameServerDetails gameServerDetails, CancelToken ct) {
    const Ref screen = &InstancingStage::InstantiateUi(CommonTemplates::Ui().VideoScreen.Get());
    // Disposes of the screen if Prepare throws. Release ends that duty, and from then on the
    // caller has to dispose of it.
    auto unlessItFails = DisposeAtEnd(*screen);
    co_await screen->Prepare(std::move(gameServerDetails), std::move(ct));
    unlessItFails.Release();
    co_return screen;
}

Task<> VideoScreen::Prepare(GameServerDetails gameServerDetails, CancelToken ct) {
    _gameServerDetailsText->SetText(Label::Literal(gameServerDetails.ToString()));
    _gameServerDetailsText->Owner().SetActive(gameServerDetails.EnvironmentType != EnvironmentType::Production);
    if (co_await TryPlayVideo(std::move(ct)))
        D::Log("Video playback started successfully");
    else
        D::Error("Video playback failed, falling back to static image...");
}

Task<bool> VideoScreen::TryPlayVideo(CancelToken ct) {
    const auto waits = CancelOnDisposeCts::Create(ct);
    // The wait begins before Play, so that a frame that comes at once is not missed.
    const auto firstFrame = _videoPlayer->OnFrameReady.Next(waits.Token());
    _videoPlayer->Play();
    const auto first = co_await WhenAny(firstFrame, Delay(LongestWait, Clock::Real, waits.Token()));
    // A cancel must not pass for a video that failed, so it is looked at before the index: 0 is
    // the frame, 1 the delay.
    ThrowIfCancelled(ct);
    co_return first == 0;
}
