// Keeps what was in use last in memory: much of it is soon wanted again.
#pragma once
#include <algorithm>
#include <deque>

#include "engine/assets/Assets.h"

template<std::size_t Most>
class RecentAssets {
public:
    using Group = std::vector<HeldAsset<Asset>>;

    void Keep(Group group) {
        std::ranges::sort(group, {}, &HeldAsset<Asset>::Get);
        std::erase(_groups, group);
        _groups.push_back(std::move(group));
        if (_groups.size() > Most) _groups.pop_front();
    }

private:
    std::deque<Group> _groups;
};
