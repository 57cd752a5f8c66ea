#include "backend/wire/ServerState.h"

#include <fmt/format.h>

#include "foundation/EnumUtility.h"

std::string GameServerDetails::ToString() const {
    return fmt::format("'{}' /// Env {} / Build {} / Pack {}", Name, EnumUtility::NameOf(EnvironmentType),
                       BuildVersion.ToString(), PackVersion.ToString());
}
