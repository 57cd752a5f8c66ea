// Which program this is.
#pragma once
#include <string>

class Build {
public:
    static const std::string& Version();  // "2.0.0"
    static bool IsDevelopment();          // made for those who work on it
};
