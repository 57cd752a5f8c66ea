// A picture that fades out towards its edges.
#pragma once
#include "engine/ui/Graphic.h"

class SoftEdges final : public Component, public IMeshModifier {
public:
    Vec2 Width{40};  // on the left and right, and at the top and bottom

    void ModifyMesh(UiMesh& mesh) override;
    FIELDS(SoftEdges, Width)
};
