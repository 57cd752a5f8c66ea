// Where the bytes come from: a pack, or a folder of content (FolderSource.h). Reading may happen on a worker thread.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Asset.h"

class AssetSource {
public:
    virtual ~AssetSource() = default;
    // The kind tells what the bytes are, e.g. "template" or "mesh". Nothing where the source lacks the key.
    struct Found {
        std::string kind;
        std::string bytes;
        std::vector<std::string> references{};  // keys of assets that are loaded to make it, where the source knows
        Owned<Asset> made{};                    // where the thread that read it has made it as well
    };
    virtual std::optional<Found> Read(std::string_view key) const = 0;
    virtual bool Has(std::string_view key) const { return Read(key).has_value(); }
    virtual std::vector<std::string> Keys() const = 0;
};
