// The sound of a control when it is clicked, or of a view when it comes.
#pragma once
#include "engine/assets/Assets.h"
#include "engine/audio/AudioClip.h"
#include "engine/controls/Pointer.h"

class ClickSound final : public Component, public IPointerClickHandler {
public:
    AssetReference<AudioClip> Clip;
    AssetReference<AudioClip> ClipWhenOff;  // of a toggle that is switched off
    void OnPointerClick(PointerEvent& pointer) override;
    FIELDS(ClickSound, Clip, ClipWhenOff)
};

class EntranceSound final : public Component {
public:
    AssetReference<AudioClip> Clip;
    void Start() override;
    FIELDS(EntranceSound, Clip)
};
