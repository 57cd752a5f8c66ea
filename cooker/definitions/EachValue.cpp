/*
 * Walks an object depth-first along its type description: first the value itself, then its fields,
 * list elements and whatever an optional or owner holds, each with the path that leads there.
 * EachMissingAsset runs on the same walk and reports the references whose key is set but unknown
 * to Assets.
 */
#include "cooker/definitions/EachValue.h"

#include "engine/assets/Assets.h"

namespace cook {

void EachValue(const TypeTable& type, const void* value, const std::string& path,
               const std::function<void(const TypeTable&, const void*, const std::string&)>& visit) {
    visit(type, value, path);
    for (const auto& field : type.fields) {
        // One leading underscore is dropped: "_Levels" appears in the path as "Levels".
        const auto name = field.name.substr(field.name.starts_with('_') ? 1 : 0);
        EachValue(field.type(), field.in(const_cast<void*>(value)),
                  fmt::format("{}{}{}", path, path.empty() ? "" : ".", name), visit);
    }
    if (type.kind == TypeKind::List) {
        int index = 0;
        type.list.each(value, [&](const void* element) {
            EachValue(type.list.element(), element, fmt::format("{}[{}]", path, index++), visit);
        });
    }
    if (type.kind == TypeKind::Optional || type.kind == TypeKind::Owned) {
        const void* held = type.holder.get(value);
        if (!held) return;
        const auto& declared = type.holder.target();
        // The held object may be of a derived type. Its own table, where registered, also tells of
        // the fields that the declared one lacks.
        const auto* actual = declared.dynamicType ? TypeRegistry::Find(*declared.dynamicType(held)) : nullptr;
        // A holder adds no step to the path.
        EachValue(actual ? *actual : declared, held, path, visit);
    }
}

void EachMissingAsset(const TypeTable& type, const void* value,
                      const std::function<void(const std::string&, const std::string&)>& tell) {
    EachValue(type, value, "", [&](const TypeTable& part, const void* named, const std::string& path) {
        if (!part.name.starts_with("AssetReference<") && !part.name.starts_with("TemplateReference<")) return;
        const auto& key = *static_cast<const std::string*>(named);
        if (!key.empty() && !Assets::Exists(key)) tell(path, key);
    });
}

}  // namespace cook
