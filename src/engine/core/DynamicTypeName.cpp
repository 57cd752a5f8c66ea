/*
 * Cuts the namespaces off a class name, taken from a type or from whatever an exception_ptr holds.
 */
#include "engine/core/DynamicTypeName.h"

#include <cxxabi.h>

#include "engine/core/ClassName.h"

std::string DynamicTypeName(const std::type_info& type) {
    const auto name = ClassNameOf(type);
    // Only the part before '<' is searched: "a::B<c::D>" becomes "B<c::D>".
    const auto scope = name.substr(0, name.find('<')).rfind("::");
    return scope == name.npos ? name : name.substr(scope + 2);
}

std::string DynamicTypeName(const std::exception_ptr& failure) {
    try {
        std::rethrow_exception(failure);
    } catch (...) {
        return DynamicTypeName(*abi::__cxa_current_exception_type());
    }
}
