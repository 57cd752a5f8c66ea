#include "engine/graphics/DeviceCopy.h"

static std::unordered_set<DeviceCopy::Holder*>& AllHolders() {
    static auto& holders = *new std::unordered_set<DeviceCopy::Holder*>;
    return holders;
}

DeviceCopy::DeviceCopy(Holder& holder) : _holder(holder) { AllHolders().insert(&holder); }
DeviceCopy::~DeviceCopy() { AllHolders().erase(&_holder); }

const std::unordered_set<DeviceCopy::Holder*>& DeviceCopy::Holders() { return AllHolders(); }
void DeviceCopy::FreeAll() {
    while (!AllHolders().empty()) (*AllHolders().begin())->reset();
}
