// Shared, authored things that outlive scenes: meshes, textures, templates, definitions, sounds.
#pragma once
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/core/Object.h"

class Asset : public Object {
public:
    const std::string& Key() const { return _key; }
    const std::vector<std::string>& References() const { return _references; }  // assets that were loaded to make it
    std::string DisplayName() const override { return _key; }
    void SetKey(std::string key) { _key = std::move(key); }  // of one that comes within another

private:
    friend class Assets;
    std::string _key;
    std::vector<std::string> _references;
    int _holders = 0;
};

// Names the asset and what is wrong with it.
struct AssetError : std::runtime_error {
    AssetError(std::string key, const std::string& problem)
        : std::runtime_error("Asset \"" + key + "\": " + problem), key(std::move(key)) {}
    std::string key;
};
