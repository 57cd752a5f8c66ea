// A small line that says which build this is, and which content. It shows as soon as there is any.
#pragma once
#include "engine/ui/Label.h"

class BuildContentVersionDisplay final : public Component {
public:
    void Update() override;
    FIELDS(BuildContentVersionDisplay, Root, VersionInfo)

private:
    Ref<SceneObject> Root;
    Ref<Label> VersionInfo;
};
