// The camera in the player's hands: it flies, turns, zooms and tilts, focuses, plays a sequence of places, and takes
// the picture. Whoever lets the player take photos shows it and listens to its buttons.
#pragma once
#include "cars/CarManager.h"
#include "engine/render/Texture.h"

class PhotoModeCameraSystem final : public Component {
public:
    Event<>& OnCaptureClick() const;
    Event<>& OnBackClick() const;

    bool IsCarInFrame(const CarManager& car) const;
    Task<Owned<Texture>> CaptureIntoTexture(glm::ivec2 resolution, CancelToken ct);  // without the interface
    void ReverseIntroAnim();                                                         // glides back out
};
