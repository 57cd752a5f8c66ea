/*
 * Supplies the JSON converters for references to definitions, two kinds of identifier, versions
 * and percentages, and renames the properties that hold definitions. A definition travels as its
 * id alone: writing takes the element's id, reading looks the id up in GameDatabase, so the
 * elements have to be there before JSON that names them is read. ResolveContract picks the
 * converter by type and answers false for other types. The static GuidIdsAllowed is read at each
 * write, so a change also reaches converters handed out earlier.
 */
#include "gamedata/json/QuillmoorTypesJsonContractResolver.h"

#include "foundation/Percent.h"
#include "foundation/SemVer.h"
#include "foundation/StringUtility.h"
#include "foundation/Uuid.h"
#include "gamedata/GameDatabase.h"

namespace {
// A reference to an asset is one to a definition: no other asset travels.
bool IsDefinition(const TypeTable& type) { return type.kind == TypeKind::Reference && !type.reference.isInScene; }

// Null reads as an empty text, the counterpart of the null that IdConverter and the definition
// converter write.
std::string TextIn(const JsonValue& json, const JsonInput& input) {
    if (json.is_null()) return {};
    if (!json.is_string()) input.Fail("expected a text");
    return std::string(json.get_string());
}

template<class T>
JsonConverter IdConverter() {
    return {
        [](const void* value, JsonOutput& output) {
            const auto& id = static_cast<const T*>(value)->Id();
            if (id.empty())
                output.Null();
            else
                output.Text(id);
        },
        [](void* value, const JsonValue& json, JsonInput& input) { *static_cast<T*>(value) = T(TextIn(json, input)); }};
}

const JsonConverter MongoDBObjectIdConverter = IdConverter<MongoDbObjectId>();
const JsonConverter UuidConverter = IdConverter<Uuid>();

const JsonConverter SemVerConvertor{
    [](const void* value, JsonOutput& output) { output.Text(static_cast<const SemVer*>(value)->ToString()); },
    [](void* value, const JsonValue& json, JsonInput& input) {
        *static_cast<SemVer*>(value) = SemVer(TextIn(json, input));
    }};

// Travels on the scale from 0 to 100: a half is written as 50, and 50 is read back as a half.
const JsonConverter PercentConvertor{
    [](const void* value, JsonOutput& output) { output.Float(static_cast<const Percent*>(value)->Value0To100()); },
    [](void* value, const JsonValue& json, JsonInput& input) {
        float number = 0;
        input.Read(number, json);
        *static_cast<Percent*>(value) = Percent::FromZeroToOneHundred(number);
    }};
}  // namespace

// Both functions keep a reference to the type table, so the table has to live as long as the
// converter.
JsonConverter QuillmoorTypesJsonContractResolver::GameDatabaseElementConvertor(const TypeTable& reference) {
    return {[&reference](const void* value, JsonOutput& output) {
                const auto* target = reference.reference.get(value);
                if (!target) return output.Null();
                const auto* element = dynamic_cast<const GameDatabaseElement*>(target);
                if (!element) throw std::logic_error("A " + std::string(reference.name) + " has no JSON form");
                if (element->GetIdType() == GameDatabaseElementIdType::Guid && !GuidIdsAllowed)
                    throw std::runtime_error("'" + element->DisplayName() +
                                             "' is using Guid ID. Guid ID's are disabled when serialising "
                                             "GameDatabaseElement. You should change the ID type to be 'Name' or "
                                             "'Custom' Ids.");
                output.Text(element->GetId());
            },
            [&reference](void* value, const JsonValue& json, JsonInput& input) {
                const auto id = TextIn(json, input);
                // A null or blank id clears the reference. Lookup gets only the id and not the
                // wanted kind, so it is set that decides whether the element fits.
                auto* element = StringUtility::IsBlank(id) ? nullptr : GameDatabase::Lookup(id);
                if (!reference.reference.set(value, element))
                    input.Fail("the definition \"" + id + "\" is of another kind");
            }};
}

// "CarDefinition" becomes "CarDefinitionId" and "CarDefs" becomes "CarDefIds". A name changed in
// the first round ends in "Id" or "Ids" and so cannot match again in the second. Names with other
// endings stay as they are.
void QuillmoorTypesJsonContractResolver::ModifyProperty(Property& property) const {
    // An optional is looked through first, so an optional definition or list is named like a plain
    // one.
    const auto& type = property.Type.kind == TypeKind::Optional ? property.Type.holder.target() : property.Type;
    if (!IsDefinition(type) && !(type.kind == TypeKind::List && IsDefinition(type.list.element()))) return;
    auto& name = property.Name;
    for (const char* ending : {"Definition", "Def"}) {
        if (name.ends_with(ending))
            name += "Id";
        else if (name.ends_with(std::string(ending) + "s"))
            name.replace(name.size() - 1, 1, "Ids");
    }
}

// Definitions are told by their kind, the rest by their exact type. On false the converter is left
// untouched.
bool QuillmoorTypesJsonContractResolver::ResolveContract(const TypeTable& type, JsonConverter& converter) const {
    if (IsDefinition(type))
        converter = GameDatabaseElementConvertor(type);
    else if (*type.info == typeid(MongoDbObjectId))
        converter = MongoDBObjectIdConverter;
    else if (*type.info == typeid(Uuid))
        converter = UuidConverter;
    else if (*type.info == typeid(SemVer))
        converter = SemVerConvertor;
    else if (*type.info == typeid(Percent))
        converter = PercentConvertor;
    else
        return false;
    return true;
}
