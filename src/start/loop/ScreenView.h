// Tells those who count what players do which part of the game they are in.
#pragma once
#include "backend/QvrFirebase.h"

inline void LogScreenView(const char* name) { QvrFirebase::LogEvent("screen_view", "screen_name", name); }
