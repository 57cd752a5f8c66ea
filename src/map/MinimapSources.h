// What objects of a scene put on the minimap by themselves, for as long as they are enabled.
#pragma once
#include "driving/MinimapIconCollection.h"
#include "driving/RacePath.h"
#include "engine/scene/Component.h"

class MinimapIconSource final : public Component {
public:
    void OnEnable() override;
    void OnDisable() override { _entry.Dispose(); }
    FIELDS(MinimapIconSource, _iconTemplate, _rotation)

private:
    TemplateReference<MinimapIcon> _iconTemplate;
    bool _rotation = false;  // whether the icon turns with the object
    RuntimeDisposeCallback _entry;
};

// In the district that the active scene is.
class MinimapRacePathSource final : public Component {
public:
    void OnEnable() override;
    void OnDisable() override { _entry.Dispose(); }
    FIELDS(MinimapRacePathSource, _racePath)

private:
    Ref<RacePath> _racePath;
    RuntimeDisposeCallback _entry;
};
