/*
 * Runs photo mode as a loop: each round waits for the camera's back or capture button, and a
 * picture is taken and shown before the next round begins. Run ends when CapturePhoto returns
 * false, which happens once the camera agrees to be left.
 */
#include "garage/PhotoShoot.h"

#include "foundation/CancelOnDisposeCts.h"
#include "gamedata/GameDatabase.h"
#include "ui/GlobalBack.h"

static constexpr IVec2 PhotoSize{1920, 1080};

Task<> PhotoShoot::Run(CancelToken ct) const {
    // Copied into the coroutine frame, so that nothing after a suspension reads through this.
    const PhotoShoot shoot = *this;
    const auto key = GlobalBack::BackHandlerScope([camera = shoot.Camera] { camera->GoBack(); });
    while (co_await shoot.CapturePhoto(ct)) {
    }
}

Task<bool> PhotoShoot::CapturePhoto(CancelToken ct) const {
    const PhotoShoot shoot = *this;
    auto waits = CancelOnDisposeCts::Create(ct);
    // WhenAny gives the index of the wait that ended first, so 0 means back and 1 means capture.
    const bool isLeaving = co_await WhenAny(shoot.Camera->OnBackClick().Next(waits.Token()),
                                            shoot.Camera->OnCaptureClick().Next(waits.Token())) == 0;
    waits.Cancel();
    // Checked before the result is used, since a cancelled token may have ended the waits without
    // a click.
    ThrowIfCancelled(ct);
    if (isLeaving) co_return !co_await shoot.Camera->MayLeave(ct);
    // Without a MayTake check every picture is allowed. A refusal takes none but still returns
    // true, so the loop goes on.
    if (!shoot.MayTake || co_await shoot.MayTake(ct)) co_await shoot.TakeAndShow(ct);
    co_return true;
}

Task<> PhotoShoot::TakeAndShow(CancelToken ct) const {
    const PhotoShoot shoot = *this;
    shoot.GameServerClient->ReportTrackablesProgress(GameDatabase::First<TrackableTypes>().PhotoTaken, 1).Forget();
    const auto photo = co_await shoot.Camera->CaptureIntoTexture(PhotoSize, ct);
    auto share = PhotoShareScreenBuilder::Create(shoot.GameServerClient, photo.get());
    if (shoot.SharedBuild)
        if (auto build = shoot.SharedBuild()) share.WithCarBuild(std::move(*build));
    co_await share.Show(ct);
}
