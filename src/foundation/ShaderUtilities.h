// What a shader reads and which of its variants there are.
#pragma once
#include <algorithm>
#include <span>

#include "engine/graphics/Shader.h"

class ShaderUtilities {
public:
    static bool HasAnyProperties(const Shader& shader, std::span<const PropertyId> propertyIds) {
        return std::ranges::any_of(propertyIds, [&](PropertyId id) { return shader.HasProperty(id); });
    }
    static bool HasAnyKeywords(const Shader& shader, std::span<const std::string_view> keywords) {
        return std::ranges::any_of(keywords, [&](std::string_view keyword) { return shader.HasKeyword(keyword); });
    }
};
