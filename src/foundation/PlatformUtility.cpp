/*
 * Picks the platform while compiling, from the macros that the compiler predefines.
 */
#include "foundation/PlatformUtility.h"

#ifdef __APPLE__
#include <TargetConditionals.h>
#endif

bool PlatformUtility::TryGetBuildPlatform(Platform& platform) {
#if defined(__ANDROID__)
    // Has to be tested before __linux__, which compilers for Android define as well.
    platform = Platform::Android;
    return true;
#elif defined(__APPLE__)
    platform = TARGET_OS_IPHONE ? Platform::iOS : Platform::Mac;
    return true;
#elif defined(_WIN32) || defined(__linux__)
    platform = Platform::Windows;  // the desktop build; the server knows no Linux
    return true;
#else
    // Sets a value even so, which leaves nothing uninitialised for the caller.
    platform = Platform::Android;
    return false;
#endif
}
