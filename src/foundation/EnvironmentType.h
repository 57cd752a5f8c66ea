// The kinds of game server that a program can ask for.
#pragma once
#include "engine/data/Fields.h"

enum class EnvironmentType { Development, Staging, Production };
ENUM_NAMES(EnvironmentType, Development, Staging, Production)
TRAVELS_BY_NAME(EnvironmentType)
