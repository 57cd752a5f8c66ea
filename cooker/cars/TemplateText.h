// Writes templates as text: objects with their components and children.
#pragma once
#include <boost/json/value.hpp>
#include <string>

#include "engine/math/Math.h"

namespace cook {

// Each method but Text and List changes the object itself and returns it, so calls can be chained.
// Components and children keep the order in which they were added.
class TemplateObject {
public:
    explicit TemplateObject(std::string name, std::string base = {});

    TemplateObject& At(Vec3 position, Vec3 rotation = Vec3{0}, Vec3 scale = Vec3{1});
    TemplateObject& Inactive();
    TemplateObject& With(const std::string& component, boost::json::object fields = {});
    TemplateObject& Add(TemplateObject child);
    std::string Text() const;

    // Numbers are stored as doubles, with their float rounding.
    static boost::json::array List(Vec3 value) { return {value.x, value.y, value.z}; }

private:
    boost::json::object _json;
};

}  // namespace cook
