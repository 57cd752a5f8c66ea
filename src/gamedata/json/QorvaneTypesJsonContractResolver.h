// The game's own types. Those of higher layers bring their converters along, beside the type:
//
//   static const bool Added = QorvaneTypesJsonContractResolver::AddConverter<FrameIndex>(
//       [](const FrameIndex& frame, JsonOutput& output) { output.Integer(frame.Index); },
//       [](FrameIndex& frame, const JsonValue& json, JsonInput& input) { input.Read(frame.Index, json); });
#pragma once
#include "gamedata/json/JsonContractResolverAsset.h"

class QorvaneTypesJsonContractResolver final : public JsonContractResolverAsset {
public:
    bool ResolveContract(const TypeTable& type, JsonConverter& converter) const override;

    template<class T>
    static bool AddConverter(void (*write)(const T&, JsonOutput&), void (*read)(T&, const JsonValue&, JsonInput&)) {
        return Add(typeid(T),
                   {[write](const void* value, JsonOutput& output) { write(*static_cast<const T*>(value), output); },
                    [read](void* value, const JsonValue& json, JsonInput& input) {
                        read(*static_cast<T*>(value), json, input);
                    }});
    }

private:
    static bool Add(const std::type_info& type, JsonConverter converter);
};
