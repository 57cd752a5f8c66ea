// The colours of the interface by name: in templates "volt" or "volt 16%", in texts <color=volt>. They stand in the
// asset "ui/palette".
#pragma once
#include <map>

#include "engine/assets/Assets.h"
#include "engine/assets/DataAsset.h"

class Palette final : public DataAsset {
public:
    std::map<std::string, Colour, std::less<>> Colours;
    static std::optional<Colour> Find(std::string_view name);
    FIELDS(Palette, Colours)
};
