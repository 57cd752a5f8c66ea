/*
 * Announces music tracks with a card when the player changes track. PresentScope and SuppressScope
 * hand out scopes that undo their effect, and both meet in Present, which decides by the shared
 * per-run state.
 */
#include "store/TrackPresenter.h"

#include "engine/core/PerRun.h"
#include "foundation/CancelOnDisposeCts.h"
#include "store/screens/MusicPlayerScreen.h"
#include "world/sound/MusicPlayer.h"

namespace {
PerRun<const Track*> LastPresentedTrack;
PerRun<CancelOnDisposeCts> MostRecentMusicPlayerScreen;
PerRun<int> Suppressions;
}  // namespace

Scope TrackPresenter::PresentScope(CancelToken ct) {
    auto* player = MusicPlayer::Instance();
    if (!player) return {};
    auto changed = player->OnTrackChanged.Subscribe([ct](const Track* track) { Present(track, ct); });
    // The subscription reports later changes, so the track already playing is presented here.
    Present(player->CurrentTrack(), ct);
    return Scope([changed = std::move(changed)]() mutable { changed.End(); });
}

Scope TrackPresenter::SuppressScope() {
    // A count, not a flag, so that overlapping suppressions last until the final one ends.
    ++*Suppressions;
    CtsUtility::CancelDisposeAndNullify(*MostRecentMusicPlayerScreen);
    return Scope([] { --*Suppressions; });
}

void TrackPresenter::Present(const Track* track, const CancelToken& ct) {
    // A suppressed track is not recorded as presented, so it can still be announced when it comes
    // up after the suppression.
    if (!track || ct.stop_requested() || track == *LastPresentedTrack || *Suppressions > 0) return;
    *LastPresentedTrack = track;
    MusicPlayerScreen::Show(*track, CtsUtility::CreateLinkedCt(ct, *MostRecentMusicPlayerScreen)).Forget();
}
