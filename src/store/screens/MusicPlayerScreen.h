// The card of a track that begins. It waits for a place where it covers nothing.
#pragma once
#include "engine/controls/Selectable.h"
#include "engine/tween/AnimationSequence.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

struct Track;

class MusicPlayerScreen final : public Component {
public:
    static Task<> Show(const Track& track, CancelToken ct);  // until it has gone by itself
    FIELDS(MusicPlayerScreen, _albumArt, _artist, _songName, _showAnimation, _button, _enableIfClickable, _places,
           _placesOnDrives)

private:
    void Setup(const Track& track);
    bool TakePlace();  // where there is room
    bool IsPlaceFree() const;
    Ref<Image> _albumArt;
    Ref<Label> _artist, _songName;
    Ref<AnimationSequence> _showAnimation;  // in, hold and out
    Ref<Button> _button;
    std::vector<Ref<SceneObject>> _enableIfClickable;
    std::vector<Ref<SceneObject>> _places, _placesOnDrives;  // the best first
};
