// Whether a failure is of the type and meant, or what lies at its bottom is. None is due to nothing.
#pragma once
#include <exception>

template<class T>
bool IsDueTo(const std::exception_ptr& failure, bool (*isMeant)(const T&) = [](const T&) { return true; }) {
    if (!failure) return false;
    try {
        std::rethrow_exception(failure);
    } catch (const T& error) {
        return isMeant(error);
    } catch (const std::exception& error) {
        const auto* outer = dynamic_cast<const std::nested_exception*>(&error);
        return outer && IsDueTo<T>(outer->nested_ptr(), isMeant);
    } catch (...) {
        return false;
    }
}
