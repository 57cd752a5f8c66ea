// Shared, authored things that outlive scenes: meshes, textures, templates, definitions, sounds.
#pragma once
#include <string>

#include "engine/core/Object.h"

class Asset : public Object {
public:
    const std::string& Key() const { return _key; }
    std::string DisplayName() const override { return _key; }

private:
    friend class Assets;
    std::string _key;
    int _holders = 0;
};
