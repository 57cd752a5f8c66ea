// One purchase at a time. Whoever buys takes the turn and keeps it until the server has answered; a second press in the
// meantime is dropped, which its flow sees as a cancellation.
#pragma once
#include <memory>

#include "engine/core/PerRun.h"
#include "engine/core/Task.h"

class PurchaseTurn {
public:
    PurchaseTurn() = default;
    static PurchaseTurn Take() {
        if (!_current->expired()) throw Cancelled{};
        PurchaseTurn turn;
        *_current = turn._held = std::make_shared<char>();
        return turn;
    }
    void GiveBack() { _held.reset(); }

private:
    std::shared_ptr<char> _held;
    static inline PerRun<std::weak_ptr<char>> _current;
};
