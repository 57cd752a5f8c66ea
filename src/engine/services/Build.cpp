/*
 * Gives the version and the development flag, both fixed at compile time.
 */
#include "engine/services/Build.h"

const std::string& Build::Version() {
    static const std::string version = PROGRAM_VERSION;
    return version;
}

bool Build::IsDevelopment() {
#ifdef NDEBUG
    return false;
#else
    return true;
#endif
}
