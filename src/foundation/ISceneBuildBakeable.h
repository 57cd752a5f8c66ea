// Implemented by components that do their work once, when a scene is prepared for the pack.
#pragma once

class ISceneBuildBakeable {
public:
    virtual ~ISceneBuildBakeable() = default;
    virtual void BakeForBuild() = 0;
};
