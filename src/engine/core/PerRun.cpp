/*
 * Lists each per-run value as it is constructed, so that all can be renewed together.
 */
#include "engine/core/PerRun.h"

#include <vector>

static std::vector<RunValue*>& All() {
    static auto& values = *new std::vector<RunValue*>;
    return values;
}

RunValue::RunValue() { All().push_back(this); }
void RunValue::RenewAll() {
    for (auto* value : All()) value->Renew();
}
