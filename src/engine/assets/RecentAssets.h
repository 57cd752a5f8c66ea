// Keeps what was in use last in memory: much of it is soon wanted again.
#pragma once
#include <algorithm>
#include <deque>

#include "engine/assets/Assets.h"

template<std::size_t Most>
class RecentAssets {
public:
    using Group = std::vector<Ref<Asset>>;

    RecentAssets() = default;
    RecentAssets(RecentAssets&& other) noexcept : _groups(std::exchange(other._groups, {})) {}
    RecentAssets& operator=(RecentAssets&& other) noexcept {
        std::swap(_groups, other._groups);
        return *this;
    }
    ~RecentAssets() {
        for (const auto& group : _groups) Release(group);
    }

    // Takes over one hold of each.
    void Keep(Group group) {
        std::ranges::sort(group, {}, &Ref<Asset>::Get);
        const auto known = std::ranges::find(_groups, group);
        if (known != _groups.end()) {
            Release(*known);
            _groups.erase(known);
        }
        _groups.push_back(std::move(group));
        if (_groups.size() <= Most) return;
        Release(_groups.front());
        _groups.pop_front();
    }

private:
    static void Release(const Group& group) {
        for (const auto& asset : group) Assets::Release(asset.Get());
    }
    std::deque<Group> _groups;
};
