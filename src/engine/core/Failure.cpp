/*
 * Rethrows a stored exception to learn its type, which the pointer alone does not tell; a null one
 * is no cancellation and has an empty message.
 */
#include "engine/core/Failure.h"

bool IsCancellation(const std::exception_ptr& failure) {
    if (!failure) return false;
    try {
        std::rethrow_exception(failure);
    } catch (const Cancelled&) {
        return true;
    } catch (...) {
        return false;
    }
}

std::string MessageOf(const std::exception_ptr& failure) {
    if (!failure) return {};
    try {
        std::rethrow_exception(failure);
    } catch (const std::exception& error) {
        return error.what();
    } catch (...) {
        return "unknown failure";
    }
}
