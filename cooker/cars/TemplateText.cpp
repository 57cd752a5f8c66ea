/*
 * Collects an object as JSON while its methods are called, and writes it out at the end. Default
 * rotations, scales and bases are left out to keep the text short.
 */
#include "cooker/cars/TemplateText.h"

#include <boost/json/serialize.hpp>

namespace cook {

TemplateObject::TemplateObject(std::string name, std::string base) {
    if (!base.empty()) _json["base"] = std::move(base);
    _json["name"] = std::move(name);
}

TemplateObject& TemplateObject::At(Vec3 position, Vec3 rotation, Vec3 scale) {
    _json["position"] = List(position);
    if (rotation != Vec3{0}) _json["rotation"] = List(rotation);
    if (scale != Vec3{1}) _json["scale"] = List(scale);
    return *this;
}

TemplateObject& TemplateObject::Inactive() {
    _json["active"] = false;
    return *this;
}

TemplateObject& TemplateObject::With(const std::string& component, boost::json::object fields) {
    // Set last, the component's name replaces a "type" among the fields.
    fields["type"] = component;
    auto& components = _json["components"];
    // Looking up a missing key inserts null, which the first component turns into a list; Add does
    // the same for children.
    if (components.is_null()) components.emplace_array();
    components.as_array().emplace_back(std::move(fields));
    return *this;
}

TemplateObject& TemplateObject::Add(TemplateObject child) {
    auto& children = _json["children"];
    if (children.is_null()) children.emplace_array();
    // The child is a copy, so later changes to the caller's object don't reach this one.
    children.as_array().emplace_back(std::move(child._json));
    return *this;
}

std::string TemplateObject::Text() const { return boost::json::serialize(_json); }

}  // namespace cook
