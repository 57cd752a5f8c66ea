// The ground in squares of 50 m. What registers in a square is told when a viewer comes near it and when all have left:
// props far away cost nothing, and lie as they were placed when somebody comes back.
//
// A square comes into view within 5 squares of a viewer, counted along the axes, and leaves it beyond 5.5.
#pragma once
#include <functional>

#include "engine/scene/SceneObject.h"
#include "foundation/Scopes.h"

class VisibilityGrid {
public:
    static constexpr float GridCellSize = 50;
    static constexpr float EnterViewDistance = 250, ExitViewDistance = 275;                   // metres
    static constexpr float EnterViewManhattanDistance = 5, ExitViewManhattanDistance = 5.5f;  // squares

    using Callback = std::function<void()>;
    // One of the two is called at once.
    static RuntimeDisposeCallback RegisterForVisibilityChanges(Vec3 position, Callback onCellInView,
                                                               Callback onCellOutOfView);

    // The main camera always counts.
    static void RegisterViewer(SceneObject& viewer);
    static void UnregisterViewer(SceneObject& viewer);

    static IVec2 GetGridCoord(Vec3 position);
    static void UpdateVisibilityGrid();  // each frame, before renderers look

private:
    struct Cell;
    struct State;
    static State& Current();
};
