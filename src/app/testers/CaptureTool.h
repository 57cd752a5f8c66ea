// What a camera would be rendered with into a file. Only editors do it; in the game it does nothing.
#pragma once
#include "engine/render/Camera.h"

class CaptureTool final : public Component {
public:
    Ref<::Camera> Camera;
    int ResolutionWidth = 2048, ResolutionHeight = 2048, AntiAliasing = 1;
    std::string OutputLocation = "captures", FileName = "FileName";
    FIELDS(CaptureTool, Camera, ResolutionWidth, ResolutionHeight, AntiAliasing, OutputLocation, FileName)

    void Capture() {}
};
