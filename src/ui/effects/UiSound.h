// The sounds of the interface: of a control that is clicked, of a view that comes, of a slider, and of what its owner
// says.
#pragma once
#include "engine/assets/Assets.h"
#include "engine/audio/AudioClip.h"
#include "engine/controls/Pointer.h"

class ClickSound final : public Component, public IPointerClickHandler {
public:
    AssetReference<AudioClip> Clip;
    AssetReference<AudioClip> ClipWhenOff;      // of a toggle that is switched off
    AssetReference<AudioClip> ClipWhenRefused;  // of a control that cannot be used now
    void OnPointerClick(PointerEvent& pointer) override;
    FIELDS(ClickSound, Clip, ClipWhenOff, ClipWhenRefused)
};

class EntranceSound final : public Component {
public:
    AssetReference<AudioClip> Clip;
    void Start() override;
    FIELDS(EntranceSound, Clip)
};

// Whoever has it may play it as often as something happens: it is heard twenty times in a second at most.
class CueSound : public Component {
public:
    AssetReference<AudioClip> Clip;
    void Play();
    FIELDS(CueSound, Clip)

private:
    double _silentUntil = 0;
};

// Ticks while the player moves the slider beside it.
class SliderSound final : public CueSound {
public:
    void Awake() override;
    FIELDS_OF_DERIVED(SliderSound, CueSound)

private:
    int _step = 0;
};
