/*
 * Reads and writes the catalog of cooked content and serves assets out of its bundles. Reading a
 * catalog checks it and sorts its assets by key, which the binary search in Pack::Find needs. A
 * read then goes from the key to the asset's entry, to a slice of the mapped bundle, through the
 * hash check and on to unpacking. Bundles are mapped on first use under a mutex and stay mapped as
 * long as the pack lives, so slices remain valid after the lock is released.
 */
#include "engine/assets/Pack.h"

#include <fmt/format.h>
#include <zlib.h>

#include <algorithm>
#include <filesystem>

#include "engine/data/Hash.h"
#include "engine/data/Json.h"

namespace {
class CatalogStyle final : public JsonStyle {
public:
    CatalogStyle() { largestGrowth = 8; }
};
const JsonStyle& Style() {
    // Never deleted, so that it can still be used while other statics are destroyed at exit.
    static const auto& style = *new CatalogStyle;
    return style;
}
}  // namespace

std::string PackCatalog::Write() const { return ToJson(*this, Style()); }

PackCatalog PackCatalog::Read(const std::string& name, std::string_view text, std::string_view hash) {
    // Only the first line of the hash counts, so a line break at the end of its file does not
    // matter.
    if (HashOf(text) != hash.substr(0, hash.find_first_of("\r\n"))) throw PackError(name, "its catalog is damaged");
    PackCatalog catalog;
    try {
        catalog = FromJson<PackCatalog>(text, Style());
    } catch (const std::exception& error) {
        throw PackError(name, std::string("its catalog cannot be read: ") + error.what());
    }
    if (catalog.Format != CurrentFormat)
        throw PackError(name, "its format " + std::to_string(catalog.Format) + " is not known here");
    // Later code indexes Bundles with this number unchecked.
    for (const auto& asset : catalog.Assets) {
        if (asset.Bundle < 0 || asset.Bundle >= int(catalog.Bundles.size()))
            throw PackError(name, "the asset \"" + asset.Key + "\" lies in no bundle");
    }
    for (const auto& bundle : catalog.Bundles) {
        // The name is appended to a folder's path, so it must not lead out of it: "../cars.bundle"
        // is refused.
        if (bundle.File.empty() || bundle.File.front() == '.' || bundle.File.find_first_of("/\\") != std::string::npos)
            throw PackError(name, "\"" + bundle.File + "\" is no name for a bundle");
    }
    std::ranges::sort(catalog.Assets, {}, &PackAsset::Key);
    return catalog;
}

// Keeps the deflated form only up to nine tenths of the size: of 1000 bytes, 900 are kept
// deflated, while at 901 the original stays. Deflated bytes are thus always fewer than the
// original, and Unpack can take equal sizes to mean "stored as it is".
StoredBytes StoredBytes::Pack(std::string bytes) {
    const auto size = std::int64_t(bytes.size());
    std::string packed(compressBound(uLong(size)), '\0');
    uLongf packedSize = packed.size();
    compress2(reinterpret_cast<Bytef*>(packed.data()), &packedSize, reinterpret_cast<const Bytef*>(bytes.data()),
              uLong(size), Z_DEFAULT_COMPRESSION);
    // Loading is quicker without, so it must be worth it.
    if (std::int64_t(packedSize) > size * 9 / 10) return {std::move(bytes), size};
    packed.resize(packedSize);
    return {std::move(packed), size};
}

std::string StoredBytes::Unpack(std::string_view stored, std::int64_t size) {
    if (std::int64_t(stored.size()) == size) return std::string(stored);
    constexpr std::int64_t MostPerByte = 1032;  // as tightly as anything can be packed
    // Checked before the buffer is made, so that a wrong size cannot ask for huge memory. Dividing
    // avoids an overflow and rounds down: 10 stored bytes are refused from 11352 on.
    if (size < 0 || size / MostPerByte > std::int64_t(stored.size()))
        throw std::runtime_error(fmt::format("its {} bytes cannot hold {}", stored.size(), size));
    std::string bytes(std::size_t(size), '\0');
    uLongf unpackedSize = bytes.size();
    const int result = uncompress(reinterpret_cast<Bytef*>(bytes.data()), &unpackedSize,
                                  reinterpret_cast<const Bytef*>(stored.data()), stored.size());
    // uncompress also succeeds when the data ends early, so the size is compared too.
    if (result != Z_OK || unpackedSize != bytes.size()) throw std::runtime_error("its bytes cannot be unpacked");
    return bytes;
}

// _files takes its size from the member, as the parameter is moved from by then; _catalog must
// stay declared before _files.
Pack::Pack(std::string name, PackCatalog catalog, Locate locate, Discard discard)
    : _name(std::move(name)),
      _catalog(std::move(catalog)),
      _locate(std::move(locate)),
      _discard(std::move(discard)),
      _files(_catalog.Bundles.size()) {}

std::shared_ptr<Pack> Pack::Open(const std::string& folder) {
    const auto read = [&](std::string_view file) {
        try {
            // The copy is made before the temporary mapping ends.
            return std::string(MappedFile(folder + "/" + std::string(file)).Bytes());
        } catch (const std::exception& error) {
            throw PackError(folder, error.what());
        }
    };
    return std::make_shared<Pack>(
        folder, PackCatalog::Read(folder, read(PackCatalog::FileName), read(PackCatalog::HashFileName)),
        [folder](const PackBundle& bundle) { return folder + "/" + bundle.File; });
}

const PackAsset* Pack::Find(std::string_view key) const {
    const auto found = std::ranges::lower_bound(_catalog.Assets, key, {}, &PackAsset::Key);
    // lower_bound gives the first key that is not less, which may be a different one.
    return found != _catalog.Assets.end() && found->Key == key ? &*found : nullptr;
}

std::string_view Pack::StoredBytesOf(const PackAsset& asset) const {
    const auto& bundle = _catalog.Bundles[std::size_t(asset.Bundle)];
    // Keeps two threads from filling the same slot. _locate runs under this lock and must not read
    // from this pack.
    const std::scoped_lock lock(_mutex);
    auto& file = _files[std::size_t(asset.Bundle)];
    if (!file) file = std::make_unique<MappedFile>(_locate(bundle));
    const auto bytes = file->Bytes();
    const auto size = std::int64_t(bytes.size());
    // Subtracts instead of adding, so that large numbers cannot overflow. In a file of 100 bytes,
    // offset 90 with 20 stored bytes fails, as 20 > 10.
    if (asset.Offset < 0 || asset.StoredSize < 0 || asset.Offset > size || asset.StoredSize > size - asset.Offset)
        throw std::runtime_error("the bundle is cut off");
    return bytes.substr(std::size_t(asset.Offset), std::size_t(asset.StoredSize));
}

std::optional<AssetSource::Found> Pack::Read(std::string_view key) const {
    const auto* asset = Find(key);
    if (!asset) return std::nullopt;
    try {
        const auto stored = StoredBytesOf(*asset);
        if (HashOf(stored) != asset->Hash) throw std::runtime_error("its bytes are damaged");
        Found found{asset->Kind, StoredBytes::Unpack(stored, asset->Size), asset->References};
        // The result has its own bytes by now, so the mapped pages can go.
        MappedFile::Forget(stored);
        return found;
    } catch (const std::exception& error) {
        const auto& bundle = _catalog.Bundles[std::size_t(asset->Bundle)];
        // Reached for a bundle that cannot be located or opened as well as for damaged bytes. The
        // lock is free again here.
        if (_discard) _discard(bundle);
        throw DamagedAssetError(asset->Key,
                                "the bundle \"" + bundle.File + "\" of the pack \"" + _name + "\": " + error.what());
    }
}

std::vector<std::string> Pack::Keys() const {
    std::vector<std::string> keys;
    for (const auto& asset : _catalog.Assets) keys.push_back(asset.Key);
    return keys;
}
