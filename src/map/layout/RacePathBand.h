// The quads of a way on a map. The first texture coordinates go across the band and along its tiles, the second ones
// across it and along the way in metres.
#pragma once
#include "engine/glyphs/UiMesh.h"
#include "gamedata/activities/ActivityUiData.h"

struct RacePathBand {
    float Width = 1, TileDistance = 1;
    bool FixTightCorners = true;
    Colour32 Tint;

    // An open way ends with a quad back to its start, which its shader leaves out.
    void AddTo(UiMesh& mesh, const ActivityUiData::RacePathData& way) const;
};
