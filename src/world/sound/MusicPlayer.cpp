/*
 * Plays a shuffled track list round and round. StartMusic, NextSong and StopMusic only queue an
 * action; Update fades the volume, and once the fade is done it takes the action, clears the old
 * track and starts LoadNextTrack. _autoPlayNext tells whether music is wanted at all.
 */
#include "world/sound/MusicPlayer.h"

#include "engine/assets/Template.h"
#include "engine/core/Time.h"
#include "engine/core/Waits.h"
#include "engine/input/Devices.h"
#include "foundation/ListUtility.h"
#include "foundation/MathUtility.h"
#include "world/sound/SoundController.h"

REGISTER_TYPE(TrackList);
REGISTER_TYPE(MusicPlayer);

static constexpr double PauseAfterFailure = 5;  // seconds until the track after one that could not be loaded

void MusicPlayer::Setup() {
    if (_instance) return;
    _instance = &InstantiateAsset<MusicPlayer>(Assets::LoadNow<Template>("sounds/MusicPlayer"));
    _instance->Owner().KeepAcrossScenes();
}

void MusicPlayer::Start() { _audioSource->Volume = 0; }

void MusicPlayer::StartMusicIfNeeded() {
    if (SoundController::Instance()->MusicVolumeController().Enabled()) StartMusic();
}

void MusicPlayer::StartMusic() {
    // A second start changes nothing. The test for an empty list also keeps LoadNextTrack from
    // dividing by zero.
    if (_autoPlayNext || _trackList->Tracks.empty()) return;
    _autoPlayNext = true;
    _queuedMusicAction = Action::PlayNextTrack;
    _shuffledTracks.clear();
    for (const auto& track : _trackList->Tracks) _shuffledTracks.push_back(&track);
    ListUtility::Shuffle(_shuffledTracks);
}

void MusicPlayer::NextSong() {
    if (_autoPlayNext) _queuedMusicAction = Action::PlayNextTrack;
}

void MusicPlayer::StopMusic() {
    if (std::exchange(_autoPlayNext, false)) _queuedMusicAction = Action::Stop;
}

// A track that is still loading does not play either; without _isLoading each frame could count it
// as ended and start another load.
bool MusicPlayer::HasEnded() const { return _autoPlayNext && !_isLoading && !_audioSource->IsPlaying(); }

void MusicPlayer::Update() {
    const bool isKey = Devices::IsPresent(DeviceKind::Keyboard) && Devices::WasReleased("<Keyboard>/n");
    if (!Devices::WritingArea() && (isKey || Devices::WasReleased("<Gamepad>/buttonNorth"))) NextSong();
    const float target = _autoPlayNext && _queuedMusicAction == Action::None ? 1 : 0;
    auto& volume = _audioSource->Volume;
    volume = MathUtility::MoveTowards(volume, target, _volumeChangeRate * Time::UnscaledDeltaTime());
    // A queued action makes the target 0, so at a rate of 1 and full volume it is carried out a
    // second later.
    if (volume != target) return;
    const auto action = std::exchange(_queuedMusicAction, Action::None);
    if (action == Action::None && !HasEnded()) return;
    StopAndCleanUpCurrentTrack();
    if (action != Action::Stop) LoadNextTrack().Forget();
}

void MusicPlayer::StopAndCleanUpCurrentTrack() {
    _currentTrackLoadCts = {};
    _isLoading = false;
    if (_audioSource) {
        _audioSource->Stop();
        _audioSource->Clip = {};
        _audioSource->Volume = 0;
    }
    _currentClip = {};
    _currentTrack = nullptr;
    // Between two tracks nothing is reported here; the next one reports itself when it plays.
    if (!_autoPlayNext) OnTrackChanged(nullptr);
}

Task<> MusicPlayer::LoadNextTrack() {
    // Steps before it reads: with two tracks the first start plays index 1, then 0, then 1.
    _trackIndex = (_trackIndex + 1) % _shuffledTracks.size();
    const Track* track = _currentTrack = _shuffledTracks[_trackIndex];
    const auto ct = CtsUtility::CreateLinkedCt(DestroyToken(), _currentTrackLoadCts);
    _isLoading = true;
    const auto load = track->Audio.Load(ct);
    co_await load.Ended();
    // One that is missing is passed over, without asking for the next in every frame.
    if (load.HasFailed() && !ct.stop_requested()) co_await Delay(PauseAfterFailure, Clock::Unscaled, ct);
    // Checked after the waits, because a skip or stop may have cleaned up meanwhile and the fields
    // may belong to a newer load.
    if (ct.stop_requested()) co_return load.MarkObserved();
    _isLoading = false;
    _currentClip = co_await load;
    _audioSource->Clip = _currentClip.Get();
    _audioSource->Play();
    OnTrackChanged(track);
}
