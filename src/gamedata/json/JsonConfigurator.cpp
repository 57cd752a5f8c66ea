/*
 * Holds the JSON rules that reading and writing share, built once on first use. A member's name
 * loses its leading underscore, turns to camel case and then passes through every resolver. A
 * type's converter comes from the first resolver that claims it, or else from the standard ones.
 * Trace messages go to the log by their level.
 */
#include "gamedata/json/JsonConfigurator.h"

#include <stdexcept>

#include "foundation/D.h"
#include "gamedata/json/EngineTypesJsonContractResolver.h"
#include "gamedata/json/QorvaneTypesJsonContractResolver.h"
#include "gamedata/json/QuillmoorTypesJsonContractResolver.h"
#include "gamedata/json/StandardJsonConverters.h"

namespace {
// The object is created on the first call and never deleted, so code that runs while the program
// shuts down can still use it.
JsonConfigurator::Resolver& Shared() {
    // The order of the list is the order of asking: where two resolvers claim the same type, the
    // earlier one wins.
    static auto& settings = [] -> JsonConfigurator::Resolver& {
        std::vector<std::unique_ptr<JsonContractResolverAsset>> assets;
        assets.push_back(std::make_unique<QuillmoorTypesJsonContractResolver>());
        assets.push_back(std::make_unique<EngineTypesJsonContractResolver>());
        assets.push_back(std::make_unique<QorvaneTypesJsonContractResolver>());
        return *new JsonConfigurator::Resolver(std::move(assets));
    }();
    return settings;
}
}  // namespace

const JsonStyle& JsonConfigurator::Settings() { return Shared(); }
// The level sits in the shared settings and so holds for everybody who uses them, not just for the
// caller.
void JsonConfigurator::SetTraceLevel(JsonTraceLevel level) { Shared().traceLevel = level; }

void JsonConfigurator::DebugLogTraceWriter::Trace(JsonTraceLevel level, const std::string& message,
                                                  const std::exception_ptr& exception) {
    // Comes before the switch, so an exception is logged at any level, even Off, and separately
    // from the message.
    if (exception) D::Exception(exception);
    switch (level) {
        case JsonTraceLevel::Off:
            return;
        case JsonTraceLevel::Error:
            return D::Error(message);
        case JsonTraceLevel::Warning:
            return D::Warn(message);
        case JsonTraceLevel::Info:
        case JsonTraceLevel::Verbose:
            return D::Log(message);
    }
    // Reached only by a value that none of the cases above takes.
    throw std::out_of_range("level");
}

// Lowers the capitals at the front and leaves the rest alone. A name that is all capitals is
// lowered whole, "ID" to "id", and so is a run before a space, "URL Value" to "url Value". For
// "URLValue" the run is 4 long and is cut to 3, which keeps the V. Empty names and those that
// begin in lower case come back unchanged.
std::string JsonConfigurator::ToCamelCase(std::string name) {
    const auto isUpper = [&](std::size_t at) { return at < name.size() && name[at] >= 'A' && name[at] <= 'Z'; };
    std::size_t run = 0;
    while (isUpper(run)) ++run;
    // The last capital of a run starts the next word.
    if (run > 1 && run < name.size() && name[run] != ' ') --run;
    // The run holds nothing but A to Z, so this arithmetic is enough and no locale plays a part.
    for (std::size_t i = 0; i < run; ++i) name[i] = char(name[i] - 'A' + 'a');
    return name;
}

JsonConfigurator::Resolver::Resolver(std::vector<std::unique_ptr<JsonContractResolverAsset>> resolverAssets)
    : _resolverAssets(std::move(resolverAssets)) {
    largestGrowth = 8;
    matchesAnyCase = true;
    skipsNulls = true;
}

// The underscore has to go first: it is no capital, so ToCamelCase would stop at it. The resolvers
// come last and can replace the finished name.
std::string JsonConfigurator::Resolver::NameOf(std::string_view name, const TypeTable& type) const {
    if (name.starts_with('_')) name.remove_prefix(1);
    JsonContractResolverAsset::Property property{ToCamelCase(std::string(name)), type};
    for (const auto& asset : _resolverAssets) asset->ModifyProperty(property);
    return property.Name;
}

std::string JsonConfigurator::Resolver::MemberName(const TypeTable&, const FieldEntry& field) const {
    return NameOf(field.name, field.type());
}
std::string JsonConfigurator::Resolver::PropertyName(const TypeTable&, const PropertyEntry& property) const {
    return NameOf(property.name, property.type());
}

const JsonConverter* JsonConfigurator::Resolver::ConverterOf(const TypeTable& type) const {
    // The entry is the storage behind the returned pointer, not a shortcut: the resolvers are
    // asked again on each call. An unordered_map leaves its elements in place as it grows, so
    // pointers given out earlier stay valid.
    auto& converter = _converters[&type];
    for (const auto& asset : _resolverAssets) {
        if (asset->ResolveContract(type, converter)) return &converter;
    }
    return StandardJsonConverter(type);
}

// A type without a family gives an empty string.
std::string JsonConfigurator::Resolver::DiscriminatorOf(const TypeTable& type) const {
    return std::string(type.family ? type.family->discriminator : "");
}

// Drops the family's common ending: with the ending "Reward", a type CurrencyReward is written as
// "Currency". A name without that ending stays whole, and the case of the letters is kept.
std::string JsonConfigurator::Resolver::DiscriminatorValue(const TypeTable& type) const {
    auto name = type.name;
    if (type.family && name.ends_with(type.family->ending)) name.remove_suffix(type.family->ending.size());
    return std::string(name);
}

void JsonConfigurator::Resolver::Trace(JsonTraceLevel level, const std::string& message,
                                       const std::exception_ptr& failure) const {
    DebugLogTraceWriter::Trace(level, message, failure);
}
