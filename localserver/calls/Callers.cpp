/*
 * Reads the token and the server's address from a call's headers, and turns a car that the player
 * lacks into a NotFound failure.
 */
#include "localserver/calls/Callers.h"

#include "localserver/calls/Failures.h"

std::string Visitor::Token() const {
    constexpr std::string_view scheme = "Bearer ";
    const auto authorization = http.headers.Get("Authorization");
    return authorization.starts_with(scheme) ? authorization.substr(scheme.size()) : std::string();
}

std::string Visitor::BaseUri() const { return (http.isEncrypted ? "https://" : "http://") + http.headers.Get("Host"); }

const CarDto& Caller::Owned(const Ref<CarDefinition>& car) const {
    if (const auto* found = progress.FindCar(car)) return *found;
    throw BadCall("The player owns no such car.", HttpStatusCode::NotFound);
}
const Car& Caller::Model(const Ref<CarDefinition>& car) const {
    // Called only for its throw, so GetCar is asked just for cars that the player owns.
    Owned(car);
    return progress.Model().GetCar(car);
}
