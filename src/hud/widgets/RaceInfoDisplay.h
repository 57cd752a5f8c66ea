// One value over the drive with its name: the time, the lap, the way that is left.
#pragma once
#include "engine/ui/Label.h"
#include "hud/RaceInfoDisplays.h"

class RaceInfoDisplay final : public Component {
public:
    void Setup(const RaceInfoDisplayConfig& config);

    void Update() override { Refresh(); }
    FIELDS(RaceInfoDisplay, Root, Value)

private:
    void Refresh() const;
    Ref<SceneObject> Root;
    Ref<Label> Value;
    RaceInfoDisplayConfig _config;
};
