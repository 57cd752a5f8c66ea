// What ended a run, in a sentence that tells the player what happens next.
#pragma once
#include <exception>
#include <stdexcept>
#include <string>

class StartTexts;

// The game server within the game could not read what it had kept; it has been set aside.
struct DamagedProgressError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class RunFailure {
public:
    static bool IsSilent(const std::exception_ptr& failure);  // the player has been told
    static std::string SentenceFor(const std::exception_ptr& failure, const StartTexts& texts);
    // Whether it is of the type, or what lies at its bottom is.
    template<class T>
    static bool IsDueTo(const std::exception_ptr& failure) {
        try {
            std::rethrow_exception(failure);
        } catch (const T&) {
            return true;
        } catch (const std::exception& error) {
            const auto* outer = dynamic_cast<const std::nested_exception*>(&error);
            return outer && outer->nested_ptr() && IsDueTo<T>(outer->nested_ptr());
        } catch (...) {
            return false;
        }
    }
};
