#include "localserver/calls/Callers.h"

std::string Visitor::Token() const {
    constexpr std::string_view scheme = "Bearer ";
    const auto authorization = http.headers.Get("Authorization");
    return authorization.starts_with(scheme) ? authorization.substr(scheme.size()) : std::string();
}

std::string Visitor::BaseUri() const { return (http.isEncrypted ? "https://" : "http://") + http.headers.Get("Host"); }
