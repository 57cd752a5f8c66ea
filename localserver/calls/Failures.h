// How a call ends badly. Whatever it had changed by then is undone.
#pragma once
#include "engine/net/HttpStatusCode.h"
#include "model/Refusal.h"

// The rules of the game say no: players read why.
struct Refused : std::exception {
    explicit Refused(Refusal refusal, bool requiresReboot = false)
        : refusal(std::move(refusal)), requiresReboot(requiresReboot) {}
    const char* what() const noexcept override { return refusal.ErrorId.data(); }
    Refusal refusal;
    bool requiresReboot;  // what the game knows is no longer so
};
inline void RefuseIf(std::optional<Refusal> refusal) {
    if (refusal) throw Refused(std::move(*refusal));
}

// In content/definitions/texts/errors.json.
inline constexpr std::string_view TooSoon = "too_soon";            // what was said to be done takes longer
inline constexpr std::string_view LoginUnknown = "login_unknown";  // ended, or its account is gone

// No game would have sent this.
struct BadCall : std::runtime_error {
    explicit BadCall(const std::string& message, HttpStatusCode status = HttpStatusCode::BadRequest)
        : std::runtime_error(message), status(status) {}
    HttpStatusCode status;
};
