/*
 * Builds a GameDatabase out of definition documents, whether from a folder or a pack. Reading
 * works in two rounds: Make creates an object for each definition and notes it by id, then Fill
 * reads the fields, so references can point forwards, across documents and in circles. Finish
 * either throws what went wrong or hands out the database. Problems with definitions are gathered
 * rather than thrown at once, so one run shows them together.
 */
#include "gamedata/authoring/GameDatabaseReader.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <boost/json.hpp>
#include <filesystem>

#include "engine/assets/Assets.h"
#include "engine/assets/Content.h"
#include "engine/assets/Pack.h"
#include "engine/services/Files.h"
#include "gamedata/items/CarItemCompatibility.h"
#include "gamedata/items/DecalDefinition.h"

namespace json = boost::json;

namespace {

// Rules never look at assets, but they rely on every definition that another one names.
class DefinitionInput final : public ContentInput {
public:
    void ReadReference(const TypeTable& type, void* reference, const JsonValue& json) override {
        ContentInput::ReadReference(type, reference, json);
        const auto* name = json.if_string();
        // Checks only when assets are left out. An empty name asks for nothing, and a reference
        // that was set needs no check.
        if (!leavesOutAssets || !name || name->empty() || type.reference.get(reference)) return;
        // An unset reference is an error only if its target is a database element; one to another
        // asset, or to a type not registered here, stays empty without a message.
        const auto* target = TypeRegistry::Find(*type.reference.target);
        if (target && target->IsA(TableOf<GameDatabaseElement>()))
            Fail("there is no definition \"" + std::string(*name) + "\"");
    }
};

// Entries point into the documents' JSON and the lookup holds this, so the documents have to
// outlive a Reading, and it must not be copied or moved.
class Reading {
public:
    explicit Reading(std::span<const DefinitionDocument> documents, bool leavesOutAssets = false) {
        _input.leavesOutAssets = leavesOutAssets;
        for (const auto& document : documents) Make(document);
        _input.findById = [this](std::string_view id) -> Asset* {
            const auto found = _byId.find(std::string(id));
            return found == _byId.end() ? nullptr : found->second;
        };
        for (const auto& entry : _entries) Fill(entry);
        // What follows from several definitions.
        for (const auto& [id, asset] : _byId) {
            if (auto* group = dynamic_cast<CarItemCompatibilityGroup*>(asset)) group->TakeContractsFromItems();
            if (auto* decals = dynamic_cast<DecalPackDefinition*>(asset)) decals->ListPreviews();
        }
    }

    GameDatabase* Finish() {
        // Ordered by Guid, so the order of elements doesn't hang on how the documents were listed.
        std::ranges::sort(_elements, {}, &GameDatabaseElement::GetGuid);
        // Held by an Owned until release, so it is given up when a check below throws. A damaged
        // asset goes before the gathered problems, and its error is rethrown unchanged.
        auto database = MakeOwned<GameDatabase>(std::move(_elements), std::move(_others), std::move(_input.heldAssets));
        if (_damage) std::rethrow_exception(_damage);
        if (!_problems.empty())
            throw AssetError(GameDatabase::ContentKey, fmt::format("{}", fmt::join(_problems, "\n")));
        return database.release();
    }

private:
    static bool IsAsset(const TypeTable& type) {
        const Owned<Object> sample(type.makeObject());
        return dynamic_cast<Asset*>(sample.get());
    }

    struct Entry {
        std::string name;  // for messages
        const TypeTable* type;
        Asset* asset;
        const json::value* fields;
    };

    // Says so where there is none.
    const json::object* ObjectIn(const json::value& value, std::string_view place) {
        if (!value.is_object()) _problems.push_back(fmt::format("{}: expected an object", place));
        return value.if_object();
    }

    void Make(const DefinitionDocument& document) {
        const auto* sections = ObjectIn(document.Json, document.Path);
        if (!sections) return;
        for (const auto& section : *sections) {
            const std::string_view typeName(section.key());
            const auto* type = TypeRegistry::Find(typeName);
            const auto* definitions = ObjectIn(section.value(), fmt::format("{}: {}", document.Path, typeName));
            if (!definitions) continue;
            // IsAsset calls makeObject, so it has to come after the test for null.
            if (!type || !type->makeObject || !IsAsset(*type)) {
                _problems.push_back(
                    fmt::format("{}: there are no definitions of the type \"{}\"", document.Path, typeName));
                continue;
            }
            for (const auto& definition : *definitions) {
                const std::string id(definition.key());
                auto name = fmt::format("{}: {} \"{}\"", document.Path, typeName, id);
                auto* asset = dynamic_cast<Asset*>(type->makeObject());
                if (auto* element = dynamic_cast<GameDatabaseElement*>(asset)) {
                    // The id in the document supplies the identity: "mis_jump" becomes both Guid
                    // and Id, and the entry needn't repeat them.
                    _input.Read(TableOf<GameDatabaseElement>(), element,
                                {{"Guid", id}, {"IdType", "Name"}, {"Id", id}});
                    element->SetAssetName(id);
                    _elements.push_back(element);
                } else {
                    asset->SetKey(id);
                    _others.emplace_back(asset);
                }
                // Ids are shared by all types and documents. A second one is reported, the first
                // keeps its place in the lookup, and both are still filled so that their own
                // problems show.
                if (!_byId.emplace(id, asset).second) _problems.push_back(name + ": another definition has the id");
                _entries.push_back({std::move(name), type, asset, &definition.value()});
            }
        }
    }

    void Fill(const Entry& entry) {
        void* object = entry.type->fromObject(entry.asset);
        try {
            // Lists take the place of what the constructor put there.
            for (const auto& field : entry.type->fields) {
                const auto& type = field.type();
                const auto name = ContentStyle::Instance().MemberName(*entry.type, field);
                // Only a list that the entry names is emptied; one it leaves out keeps its
                // defaults. Fields that aren't an object are left for Read below to deal with.
                if (type.kind == TypeKind::List && entry.fields->is_object() &&
                    entry.fields->get_object().contains(name))
                    type.list.clear(field.in(object));
            }
            _input.Read(*entry.type, object, *entry.fields);
        } catch (const DamagedAssetError&) {
            // Has its own catch so that the exception is kept whole for Finish; a later one
            // replaces it.
            _damage = std::current_exception();
        } catch (const std::exception& error) {
            _problems.push_back(entry.name + ": " + error.what());
        }
    }

    std::vector<Entry> _entries;
    std::unordered_map<std::string, Asset*> _byId;
    std::vector<GameDatabaseElement*> _elements;
    std::vector<Owned<Asset>> _others;
    std::vector<std::string> _problems;
    std::exception_ptr _damage;  // of an asset that a definition names: no fault of the definitions
    DefinitionInput _input;
};

// Registers at start-up that assets of the kind "definitions" are unpacked by this reader.
const bool Registered = Assets::RegisterKind(
    "definitions", [](const std::string&, std::string bytes) -> Asset* { return GameDatabaseReader::Unpack(bytes); });

}  // namespace

GameDatabase* GameDatabaseReader::Read(std::span<const DefinitionDocument> documents) {
    return Reading(documents).Finish();
}

static void LeaveOutUnknownTypes(DefinitionDocument& document) {
    auto& types = document.Json.get_object();
    // erase returns the place to look at next, so the step is taken only for a type that stays.
    for (auto type = types.begin(); type != types.end();)
        type = TypeRegistry::Find(type->key()) ? type + 1 : types.erase(type);
}

std::vector<DefinitionDocument> GameDatabaseReader::DocumentsIn(const std::string& folder) {
    namespace fs = std::filesystem;
    std::vector<DefinitionDocument> documents;
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        const auto path = entry.path().generic_string();
        // Braces are filled here, with today as the release day. Files with other endings are
        // passed over.
        if (path.ends_with(".json"))
            documents.push_back(DefinitionDocument::Read(path, Files::Read(path), DeviceUtcNow()));
    }
    return documents;
}

// Drops sections of types that aren't registered in this program; Read alone would report them as
// problems.
GameDatabase* GameDatabaseReader::ReadFolder(const std::string& folder) {
    auto documents = DocumentsIn(folder);
    for (auto& document : documents) LeaveOutUnknownTypes(document);
    return Read(documents);
}

// Keyed by path, which names a document in messages after unpacking. Braces are already filled, so
// release dates are fixed and don't move when the pack is read.
std::string GameDatabaseReader::Pack(std::span<const DefinitionDocument> documents) {
    json::object packed;
    for (const auto& document : documents) packed.emplace(document.Path, document.Json);
    return json::serialize(packed);
}

static std::vector<DefinitionDocument> PackedDocuments(std::string_view bytes) {
    std::vector<DefinitionDocument> documents;
    const auto packed = [&] {
        try {
            return ParseJson(bytes);
        } catch (const JsonSyntaxError& error) {
            throw AssetError(GameDatabase::ContentKey, error.what());
        }
    }();
    if (!packed.is_object()) throw AssetError(GameDatabase::ContentKey, "expected documents by name");
    for (const auto& document : packed.get_object()) documents.emplace_back(document.key(), document.value());
    return documents;
}

GameDatabase* GameDatabaseReader::Unpack(std::string_view bytes) { return Read(PackedDocuments(bytes)); }

// Differs from Unpack in two ways: unregistered types are dropped, and assets are left out, which
// also turns on the check for missing definitions in DefinitionInput.
GameDatabase* GameDatabaseReader::UnpackForRules(std::string_view bytes) {
    auto documents = PackedDocuments(bytes);
    for (auto& document : documents) LeaveOutUnknownTypes(document);
    return Reading(documents, true).Finish();
}
