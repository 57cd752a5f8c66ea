// What the player looks at on the way to another place: a photo that somebody took, where it goes, and some advice. It
// comes once the cover has been black for a moment and somebody waits for a goal, stays as long as the black, and shows
// something else each time.
#pragma once
#include "app/EnvironmentSetupBackgroundScreen.h"
#include "ui/KeyCaps.h"

class OnTheWayScreen final : public Component {
public:
    void Awake() override;
    void LateUpdate() override;
    FIELDS(OnTheWayScreen, _root, _picture, _fitter, _goal, _advice, _hint, _keys, _buttons, _credits, _photoBy,
           _photos, _lines, _comes, _goes)

private:
    struct Line {
        Ref<LocalizedString> Text;
        std::string Keys, Buttons;  // that it speaks of, as KeyCaps has them
        FIELDS(Line, Text, Keys, Buttons)
    };
    Task<> Come(std::string goal);
    void Go();

    Ref<SceneObject> _root;
    Ref<RawImage> _picture;
    Ref<AspectRatioFitter> _fitter;
    Ref<Label> _goal, _advice, _credits;
    Ref<LocalizedString> _photoBy;  // {0} the player's name
    Ref<LoadingScreenImageCollection> _photos;
    Ref<SceneObject> _hint;
    Ref<KeyCaps> _keys, _buttons;
    std::vector<Line> _lines;
    Ref<AnimationSequence> _comes, _goes;

    HeldAsset<Texture> _photo;
    std::size_t _shown = 0;  // how often: the next photo and line
    double _blackSince = 0;
    bool _isThere = false;
    Scope _ring;  // of the loading indicator, which stands in this one's picture
};
