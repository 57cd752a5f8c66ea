// What the music player plays: picture, artist and title, and the way to the artist where there is one.
#pragma once
#include "engine/controls/Selectable.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "foundation/LocalizedString.h"
#include "ui/IntroOutroAnimationState.h"

struct Track;

class MusicWidget final : public Component {
public:
    void OnEnable() override;
    void OnDisable() override { _trackChanged.End(); }
    FIELDS(MusicWidget, _noSongArt, _albumArt, _artist, _songName, _songPlaying, _button, _enableIfClickable,
           _noSongPlayingText)

private:
    void Show(const Track* track);
    Ref<Sprite> _noSongArt;
    Ref<Image> _albumArt;
    Ref<Label> _artist, _songName;
    IntroOutroAnimationState _songPlaying;
    Ref<Button> _button;
    std::vector<Ref<SceneObject>> _enableIfClickable;
    Ref<LocalizedString> _noSongPlayingText;
    Subscription _trackChanged, _clicked;
    bool _init = false;
};
