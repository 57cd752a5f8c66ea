// Visits every value within an object that its description tells of, with the path to it: "Levels[2].Rewards".
#pragma once
#include <fmt/format.h>

#include "engine/data/Fields.h"

namespace cook {

void EachValue(const TypeTable& type, const void* value, const std::string& path,
               const std::function<void(const TypeTable& type, const void* value, const std::string& path)>& visit);

// Each asset that it names by key, to be loaded once it is needed, and that does not exist. Says where the name stands.
void EachMissingAsset(const TypeTable& type, const void* value,
                      const std::function<void(const std::string& path, const std::string& key)>& tell);

}  // namespace cook
