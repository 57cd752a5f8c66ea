// Cooked content: bundles of assets, and the catalog that says what lies where.
//
//   catalog_root.json              the catalog
//   catalog_root.hash              its hash: tells whether it is whole, and whether it is new
//   cars_nibbet-9f2c61e0.bundle    assets one after another, deflated where that saves space
#pragma once
#include <functional>
#include <memory>
#include <mutex>

#include "engine/assets/Asset.h"
#include "engine/assets/AssetSource.h"
#include "engine/assets/MappedFile.h"
#include "engine/data/Fields.h"

struct PackBundle {
    std::string File;
    std::int64_t Size = 0;
    std::string Hash;
    FIELDS(PackBundle, File, Size, Hash)
};

struct PackAsset {
    std::string Key, Kind;
    int Bundle = 0;
    std::int64_t Offset = 0, StoredSize = 0, Size = 0;  // stored as it is where both sizes agree
    std::string Hash;                                   // of the stored bytes
    std::vector<std::string> References;                // assets that are loaded to make it
    FIELDS(PackAsset, Key, Kind, Bundle, Offset, StoredSize, Size, Hash, References)
};

struct PackCatalog {
    static constexpr int CurrentFormat = 1;
    static constexpr std::string_view FileName = "catalog_root.json", HashFileName = "catalog_root.hash";

    int Format = CurrentFormat;
    std::string BundlePath = "{ContentVariables.LoadPath}";  // on a content server
    std::vector<PackBundle> Bundles;
    std::vector<PackAsset> Assets;  // by key
    FIELDS(PackCatalog, Format, BundlePath, Bundles, Assets)

    // The name stands in errors. Throws PackError where the text is no catalog, or not the one that the hash was made
    // of.
    static PackCatalog Read(const std::string& name, std::string_view text, std::string_view hash);
    std::string Write() const;
};

struct PackError : std::runtime_error {
    PackError(const std::string& pack, const std::string& problem)
        : std::runtime_error("Content pack \"" + pack + "\": " + problem) {}
};

// The bytes in a bundle are not those that were cooked: it has to be fetched anew.
struct DamagedAssetError : AssetError {
    using AssetError::AssetError;
};

// The bytes as a bundle holds them, and back.
struct StoredBytes {
    std::string bytes;
    std::int64_t size = 0;  // unpacked
    static StoredBytes Pack(std::string bytes);
    static std::string Unpack(std::string_view stored, std::int64_t size);  // throws std::runtime_error
};

class Pack final : public AssetSource {
public:
    // Where a bundle's file lies; it may say by an exception why there is none.
    using Locate = std::function<std::string(const PackBundle& bundle)>;
    // Hears of each damage, on the thread that reads.
    using Discard = std::function<void(const PackBundle& bundle)>;
    Pack(std::string name, PackCatalog catalog, Locate locate, Discard discard = {});
    static std::shared_ptr<Pack> Open(const std::string& folder);

    const std::string& Name() const { return _name; }
    const PackCatalog& Catalog() const { return _catalog; }

    std::optional<Found> Read(std::string_view key) const override;
    bool Has(std::string_view key) const override { return Find(key); }
    std::vector<std::string> Keys() const override;
    std::string_view StoredBytesOf(const PackAsset& asset) const;  // as long as the pack lives

private:
    const PackAsset* Find(std::string_view key) const;

    std::string _name;
    PackCatalog _catalog;
    Locate _locate;
    Discard _discard;
    mutable std::mutex _mutex;
    mutable std::vector<std::unique_ptr<MappedFile>> _files;  // one for each bundle, mapped when first read
};
