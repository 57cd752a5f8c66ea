// Authored records that several share: settings, presets, numbers. Content: { "type": "UiParallaxConfig", "Depth": 20 }
#pragma once
#include "engine/assets/Asset.h"
#include "engine/data/Fields.h"

class DataAsset : public Asset {
public:
    ~DataAsset() override;
    // Throws AssetError, which names the field.
    static DataAsset* Read(const std::string& key, std::string_view json);

private:
    std::vector<Ref<Object>> _heldAssets;
};
