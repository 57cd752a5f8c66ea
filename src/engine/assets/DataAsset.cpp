/*
 * Turns a JSON record into an object of the type that its "type" member names, and registers this
 * as the reader for assets of the kind "data". Other assets met while reading are held by the
 * record and released when it is destroyed. Text of the wrong shape or syntax ends in an
 * AssetError with the key.
 */
#include "engine/assets/DataAsset.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Content.h"

static const bool registered = Assets::RegisterKind(
    "data", [](const std::string& key, std::string bytes) -> Asset* { return DataAsset::Read(key, bytes); });

DataAsset::~DataAsset() {
    for (const auto& asset : _heldAssets) Assets::Release(static_cast<Asset*>(asset.Get()));
}

DataAsset* DataAsset::Read(const std::string& key, std::string_view json) {
    try {
        auto document = ParseJson(json, true);
        auto* members = document.if_object();
        const auto* name = members ? members->if_contains("type") : nullptr;
        const auto* type =
            name && name->is_string() ? TypeRegistry::Find(std::string_view(name->get_string())) : nullptr;
        Owned<Object> object(type && type->makeObject ? type->makeObject() : nullptr);
        auto* asset = dynamic_cast<DataAsset*>(object.get());
        if (!asset) throw AssetError(key, "\"type\" names no record");
        // Removed before the fields are read, as it is none of them. `name` must not be used from
        // here on.
        members->erase("type");
        ContentInput input;
        const auto keep = [&] { asset->_heldAssets = std::move(input.heldAssets); };
        try {
            input.Read(*type, type->fromObject(asset), document);
        } catch (...) {
            // What was held before the failure goes to the record too, so that destroying the
            // record releases it.
            keep();
            throw;
        }
        keep();
        object.release();
        return asset;
    } catch (const JsonShapeError& error) {
        throw AssetError(key, error.what());
    } catch (const JsonSyntaxError& error) {
        throw AssetError(key, error.what());
    }
}
