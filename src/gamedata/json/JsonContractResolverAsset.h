// Says how some of the game's types travel in JSON. JsonConfigurator asks each of them.
#pragma once
#include "engine/data/Json.h"

class JsonContractResolverAsset {
public:
    virtual ~JsonContractResolverAsset() = default;

    // A member of a type, with the name under which it will travel.
    struct Property {
        std::string Name;
        const TypeTable& Type;
    };
    virtual void ModifyProperty(Property& property) const {}

    // Gives the type's converter; says false where the type is none of its own.
    virtual bool ResolveContract(const TypeTable& type, JsonConverter& converter) const = 0;
};
