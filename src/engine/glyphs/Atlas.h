// One texture for all that the interface draws in small: letters, icons and, at its corner (0, 0), plain colour. Each
// is drawn at exactly the size that it has on the screen. When it is full it begins anew with what is in use, and
// everything built before is old.
#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/math/Math.h"

class Atlas {
public:
    // How much of each pixel a shape covers, from the top left.
    struct Bitmap {
        int width = 0, height = 0;
        std::vector<std::uint8_t> coverage;
    };
    struct Entry {
        Vec4 uv{0};  // left, bottom, right, top
        int width = 0, height = 0;
        Vec2 offset{0};  // of its top left corner from the place that was asked for, in pixels, y upwards
    };

    // Made when it is first asked for. The key says all that its look depends on.
    static const Entry& Get(const std::string& key, const std::function<Entry(Bitmap&)>& make);
    static int Version();  // differs after it began anew

    static const Bitmap& Pixels();
    static int ChangeCount();  // differs after anything was added
    static void Reset();
};
