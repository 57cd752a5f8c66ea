/*
 * Gathers a canvas's draws and joins a new one to an earlier one of the same look where nothing
 * between them touches it.
 */
#include "engine/ui/CanvasDrawing.h"

#include <algorithm>

#include "engine/graphics/Material.h"
#include "engine/graphics/Texture.h"

void CanvasDrawing::BeginAnew() {
    vertices.clear();
    indices.clear();
    draws.clear();
    ++version;
}

void CanvasDrawing::Add(Draw draw) {
    // Only the last eight draws are looked at, which bounds the search.
    constexpr std::size_t farthest = 8;
    for (std::size_t i = draws.size(); i > 0 && i + farthest > draws.size(); --i) {
        Draw& earlier = draws[i - 1];
        if (earlier.IsDrawnAs(draw)) {
            const auto end = indices.begin() + earlier.firstIndex + earlier.indexCount;
            // With the earlier draw's indices at 0 to 5, another's at 6 to 11 and three new ones
            // at 12, the new ones move to 6 and the other draw then starts at 9.
            std::rotate(end, indices.end() - draw.indexCount, indices.end());
            earlier.indexCount += draw.indexCount;
            earlier.area.Add(draw.area);
            for (; i < draws.size(); ++i) draws[i].firstIndex += draw.indexCount;
            return;
        }
        if (earlier.inner || earlier.area.Touches(draw.area)) break;
    }
    draws.push_back(std::move(draw));
}
