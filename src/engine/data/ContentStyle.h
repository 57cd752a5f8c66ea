// How people write values in authored content: fields named as in the class (a private _textSize is "TextSize"),
// enumerations by name, colours as "#F2C230", vectors as lists, rotations as degrees [x, y, z], assets by key, objects
// of the same template by path.
#pragma once
#include "engine/data/Json.h"

// A type that is written otherwise says so beside itself: give a static's value to Add.
class ContentStyle final : public JsonStyle {
public:
    static const ContentStyle& Instance();
    static bool Add(const TypeTable& type, JsonConverter converter);

    ContentStyle();
    const JsonConverter* ConverterOf(const TypeTable& type) const override;
    std::string MemberName(const TypeTable& owner, const FieldEntry& field) const override;
    std::string DiscriminatorOf(const TypeTable& base) const override;
};
