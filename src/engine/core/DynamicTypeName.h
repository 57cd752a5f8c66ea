// What something turned out to be, for those who read logs: "HttpError" for net::HttpError.
#pragma once
#include <exception>
#include <string>
#include <typeinfo>

std::string DynamicTypeName(const std::type_info& type);
std::string DynamicTypeName(const std::exception_ptr& failure);
template<class T>
std::string DynamicTypeNameOf(const T& object) {
    return DynamicTypeName(typeid(object));
}
