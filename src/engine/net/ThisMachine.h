// Whether an address leads no further than this machine. Nobody else can listen there, and no name server can make
// another machine of it.
#pragma once
#include <string_view>

bool IsThisMachine(std::string_view authority);  // "127.0.0.1:7700", "[::1]", "localhost"
