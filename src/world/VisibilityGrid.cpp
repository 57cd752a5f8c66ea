#include "world/VisibilityGrid.h"

#include <cmath>
#include <map>
#include <set>

#include "engine/render/Camera.h"

namespace {

struct InGridOrder {
    bool operator()(IVec2 a, IVec2 b) const { return a.x != b.x ? a.x < b.x : a.y < b.y; }
};

}  // namespace

struct VisibilityGrid::Cell {
    struct Entry {
        int id;
        Callback onInView, onOutOfView;
        bool isGone = false;
    };
    bool inView = false;
    std::vector<std::shared_ptr<Entry>> entries;

    void Tell() const {
        // Callbacks may register others, or end themselves.
        for (const auto& entry : std::vector(entries)) {
            if (entry->isGone) continue;
            if (const auto& callback = inView ? entry->onInView : entry->onOutOfView) callback();
        }
    }
};

struct VisibilityGrid::State {
    std::map<IVec2, Cell, InGridOrder> cells;  // they stay where they are when others come
    std::vector<Ref<SceneObject>> viewers;
    int lastId = 0;
};

VisibilityGrid::State& VisibilityGrid::Current() {
    static auto& state = *new State;
    return state;
}

// Halves go to the even neighbour.
IVec2 VisibilityGrid::GetGridCoord(Vec3 position) {
    return {int(std::nearbyint(position.x / GridCellSize)), int(std::nearbyint(position.z / GridCellSize))};
}

RuntimeDisposeCallback VisibilityGrid::RegisterForVisibilityChanges(Vec3 position, Callback onCellInView,
                                                                    Callback onCellOutOfView) {
    auto& cell = Current().cells[GetGridCoord(position)];
    const auto entry = std::make_shared<Cell::Entry>(
        Cell::Entry{++Current().lastId, std::move(onCellInView), std::move(onCellOutOfView)});
    cell.entries.push_back(entry);
    if (const auto& callback = cell.inView ? entry->onInView : entry->onOutOfView) callback();
    return RuntimeDisposeCallback([&cell, entry] {
        entry->isGone = true;
        std::erase(cell.entries, entry);
    });
}

void VisibilityGrid::RegisterViewer(SceneObject& viewer) { Current().viewers.push_back(&viewer); }

void VisibilityGrid::UnregisterViewer(SceneObject& viewer) { std::erase(Current().viewers, Ref(&viewer)); }

void VisibilityGrid::UpdateVisibilityGrid() {
    auto& state = Current();
    std::erase_if(state.viewers, [](const auto& viewer) { return !viewer; });
    std::set<IVec2, InGridOrder> viewed;
    for (const auto& viewer : state.viewers) viewed.insert(GetGridCoord(viewer->Position()));
    if (const auto* camera = Camera::Main()) viewed.insert(GetGridCoord(camera->Owner().Position()));
    for (auto& [coord, cell] : state.cells) {
        const float limit = cell.inView ? ExitViewManhattanDistance : EnterViewManhattanDistance;
        bool isNear = false;
        for (const IVec2& viewer : viewed)
            isNear |= float(std::abs(coord.x - viewer.x) + std::abs(coord.y - viewer.y)) <= limit;
        if (isNear == cell.inView) continue;
        cell.inView = isNear;
        cell.Tell();
    }
}
