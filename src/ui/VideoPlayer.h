// Plays a film that is kept as single pictures. Only those that show and the next one are in memory.
#pragma once
#include "engine/assets/Assets.h"
#include "engine/core/Event.h"
#include "engine/ui/Image.h"

class VideoPlayer final : public Component {
public:
    std::vector<AssetReference<Texture>> Frames;
    float FramesPerSecond = 12;
    bool Loops = true;
    Ref<RawImage> Target;
    // Lies over the target and is as large. With it, each picture comes up out of the one before, for so many seconds.
    Ref<RawImage> Above;
    float BlendTime = 1;

    Event<> OnFrameReady;  // the next picture shows

    void Play();  // from the start, unless it plays already
    void Stop();  // the last picture stays
    bool IsPlaying() const { return _isPlaying; }

    void Update() override;
    FIELDS(VideoPlayer, Frames, FramesPerSecond, Loops, Target, Above, BlendTime)

private:
    void LoadNext();
    void ShowNext();
    HeldAsset<Texture> _before, _shown, _next;
    std::size_t _nextIndex = 0;
    double _time = 0;  // that the picture has shown
    bool _isPlaying = false, _isLoading = false;
};
