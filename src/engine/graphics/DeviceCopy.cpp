#include "engine/graphics/DeviceCopy.h"

static std::unordered_set<DeviceCopy::Holder*>& Known() {
    static auto& holders = *new std::unordered_set<DeviceCopy::Holder*>;
    return holders;
}

DeviceCopy::DeviceCopy(Holder& holder) : _holder(holder) { Known().insert(&holder); }
DeviceCopy::~DeviceCopy() { Known().erase(&_holder); }

const std::unordered_set<DeviceCopy::Holder*>& DeviceCopy::Holders() { return Known(); }
void DeviceCopy::FreeAll() {
    while (!Known().empty()) (*Known().begin())->reset();
}
