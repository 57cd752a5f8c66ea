#include "engine/services/Browser.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <stdexcept>

std::function<bool(const std::string&)> Browser::Opener = [](const std::string& url) {
    return SDL_OpenURL(url.c_str()) == 0;
};

bool Browser::CanOpen(std::string_view url) {
    std::string scheme(url.substr(0, std::min(url.find(':'), url.size())));
    std::ranges::transform(scheme, scheme.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? char(c | 32) : c; });
    const bool isWeb = (scheme == "http" || scheme == "https") && url.substr(scheme.size()).starts_with("://");
    return (isWeb || scheme == "mailto") && std::ranges::none_of(url, [](unsigned char c) { return c <= ' '; });
}

void Browser::Open(const std::string& url) {
    if (!CanOpen(url)) throw std::invalid_argument("The address is no web page");
    if (!Opener(url)) throw std::runtime_error("The system has nothing that opens the address");
}
