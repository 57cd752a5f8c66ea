// The game's music: the tracks in a new order each time it starts, one after the other, faded out and in between. Only
// the track that plays is in memory.
//
// Calls note what is wanted; the next frames do it. Of several in one frame the last counts.
#pragma once
#include "engine/assets/Assets.h"
#include "engine/assets/DataAsset.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Event.h"
#include "engine/glyphs/Sprite.h"
#include "foundation/CancelOnDisposeCts.h"

struct Track {
    Ref<Sprite> AlbumArt;
    AssetReference<AudioClip> Audio;
    std::string Name, Artist, Link, Credits;
    FIELDS(Track, AlbumArt, Audio, Name, Artist, Link, Credits)
};

class TrackList final : public DataAsset {
public:
    std::vector<Track> Tracks;
    FIELDS(TrackList, Tracks)
};

class MusicPlayer final : public Component {
public:
    // One for each run of the game.
    static void Setup();
    static MusicPlayer* Instance() { return _instance.Get(); }
    static void SetInstance(MusicPlayer* instance) { _instance = instance; }

    Event<const Track*> OnTrackChanged;  // one that starts; none when the music has ended
    const Track* CurrentTrack() const { return _currentTrack; }
    bool IsPlaying() const { return _autoPlayNext; }
    const std::vector<Track>& Tracks() const { return _trackList->Tracks; }

    void StartMusicIfNeeded();  // unless the player has turned it down
    void StartMusic();
    void NextSong();
    void StopMusic();

    void Start() override;
    void Update() override;
    void OnDestroy() override { StopAndCleanUpCurrentTrack(); }
    FIELDS(MusicPlayer, _trackList, _audioSource, _volumeChangeRate)

private:
    enum class Action { None, PlayNextTrack, Stop };
    bool HasEnded() const;
    void StopAndCleanUpCurrentTrack();
    Task<> LoadNextTrack();

    static inline Ref<MusicPlayer> _instance;
    Ref<TrackList> _trackList;
    Ref<AudioSource> _audioSource;
    float _volumeChangeRate = 1;  // in a second
    std::vector<const Track*> _shuffledTracks;
    std::size_t _trackIndex = 0;
    const Track* _currentTrack = nullptr;
    HeldAsset<AudioClip> _currentClip;
    CancelOnDisposeCts _currentTrackLoadCts;
    bool _isLoading = false, _autoPlayNext = false;
    Action _queuedMusicAction = Action::None;
};
