// Visits every value within an object that its description tells of, with the path to it: "Levels[2].Rewards".
#pragma once
#include <fmt/format.h>

#include "engine/data/Fields.h"

namespace cook {

void EachValue(const TypeTable& type, const void* value, const std::string& path,
               const std::function<void(const TypeTable& type, const void* value, const std::string& path)>& visit);

}  // namespace cook
