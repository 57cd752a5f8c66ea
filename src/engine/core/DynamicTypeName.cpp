#include "engine/core/DynamicTypeName.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

std::string DynamicTypeName(const std::type_info& type) {
    const std::unique_ptr<char, decltype(&std::free)> text(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                           &std::free);
    const std::string name = text ? text.get() : type.name();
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
