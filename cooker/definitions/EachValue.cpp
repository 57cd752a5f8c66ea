#include "cooker/definitions/EachValue.h"

namespace cook {

void EachValue(const TypeTable& type, const void* value, const std::string& path,
               const std::function<void(const TypeTable&, const void*, const std::string&)>& visit) {
    visit(type, value, path);
    for (const auto& field : type.fields) {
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
        const auto* actual = declared.dynamicType ? TypeRegistry::Find(*declared.dynamicType(held)) : nullptr;
        EachValue(actual ? *actual : declared, held, path, visit);
    }
}

}  // namespace cook
