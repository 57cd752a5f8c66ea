// Cutscenes are authored for a flat and open street. This fits one to the street where it stands: its places onto the
// ground, its flights so near to what they look at that no wall comes between.
#pragma once
#include <utility>
#include <vector>

#include "cameras/CameraTracks.h"

class StreetFitter {
public:
    void Fit(SceneObject& cutscene, const std::vector<Ref<CameraTrackBase>>& tracks);

private:
    void SetOnGround(const SceneObject& cutscene) const;
    std::vector<std::pair<Ref<SceneObject>, Vec3>> _authored;  // places, in the cutscene's space
};
