// A short message that comes, stays for a moment and goes by itself.
#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/tween/AnimationSequence.h"
#include "engine/ui/Label.h"

class ToastDisplay : public Component {
public:
    virtual void Setup(const std::string& text = {});  // a blank one hides the label
    virtual Task<> Play();                             // ends early where the display is destroyed
    FIELDS(ToastDisplay, _animation, _dynamicText)

private:
    Ref<AnimationSequence> _animation;  // in, hold and out
    Ref<Label> _dynamicText;
};

// One kind of toast.
class Toast final : public DataAsset {
public:
    Ref<ToastDisplay> DisplayTemplate;
    // Ends when the toast has played and is gone. A new one takes the place of the one that still shows.
    Task<> Show(std::string text = {}) const;
    FIELDS(Toast, DisplayTemplate)
};
