// The one JSON convention of the game, for every wire and every file.
//
// - Names and map keys are in camel case; a private member travels under the name of its property: _frontRims is
//   "frontRims". Members come in the order of their description, values that a type works out behind them.
// - Definitions are their ids: a CarDefinition is "carDefinitionId", a list of ItemDefinitions "itemDefinitionIds".
// - What is absent is left out. Reading keeps what the document lacks or gives as null, adds to lists, ignores unknown
//   members and matches names without regard to case.
// - Enumerations are numbers, but for those marked with TRAVELS_BY_NAME. Bytes are base64, points in time ISO 8601.
// - The types of a family are told apart by their first member, "type" for rewards (TypeFamily).
//
// Types of higher layers that do not travel as their members: see QorvaneTypesJsonContractResolver::AddConverter.
#pragma once
#include <memory>

#include "gamedata/json/JsonContractResolverAsset.h"

class JsonConfigurator {
public:
    class Resolver;
    static const JsonStyle& Settings();

    static void SetTraceLevel(JsonTraceLevel level);
    // Takes what reading says about a document to the log.
    class DebugLogTraceWriter {
    public:
        static void Trace(JsonTraceLevel level, const std::string& message, const std::exception_ptr& exception);
    };

    static std::string ToCamelCase(std::string name);  // "CarID" is "carID", "URLValue" is "urlValue"
};

class JsonConfigurator::Resolver final : public JsonStyle {
public:
    explicit Resolver(std::vector<std::unique_ptr<JsonContractResolverAsset>> resolverAssets);

    std::string MemberName(const TypeTable& owner, const FieldEntry& field) const override;
    std::string PropertyName(const TypeTable& owner, const PropertyEntry& property) const override;
    const JsonConverter* ConverterOf(const TypeTable& type) const override;
    bool IsWrittenByName(const TypeTable& enumeration) const override { return enumeration.travelsByName; }
    std::string DiscriminatorOf(const TypeTable& type) const override;
    std::string DiscriminatorValue(const TypeTable& type) const override;
    std::string KeyText(std::string key) const override { return ToCamelCase(std::move(key)); }
    void Trace(JsonTraceLevel level, const std::string& message, const std::exception_ptr& failure) const override;

private:
    std::string NameOf(std::string_view name, const TypeTable& type) const;
    std::vector<std::unique_ptr<JsonContractResolverAsset>> _resolverAssets;
    mutable std::unordered_map<const TypeTable*, JsonConverter> _converters;  // the style asks one thread at a time
};
