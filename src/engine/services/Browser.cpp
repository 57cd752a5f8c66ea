/*
 * Lets only web and mail addresses through to Opener, and throws for others or where Opener fails.
 */
#include "engine/services/Browser.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <stdexcept>

std::function<bool(const std::string&)> Browser::Opener = [](const std::string& url) {
    return SDL_OpenURL(url.c_str()) == 0;
};

static bool HasScheme(std::string_view url, std::string_view scheme) {
    // Only the url's letters are lowered, 'H' to 'h', so the scheme must be given in lower case.
    const auto isSame = [](char a, char b) { return (a >= 'A' && a <= 'Z' ? char(a | 32) : a) == b; };
    // A url shorter than the scheme fails here. Blanks and control characters are refused anywhere
    // in it; bytes above 127 pass, being unsigned.
    return std::ranges::equal(url.substr(0, scheme.size()), scheme, isSame) &&
           std::ranges::none_of(url, [](unsigned char c) { return c <= ' '; });
}

bool Browser::IsWebPage(std::string_view url) { return HasScheme(url, "http://") || HasScheme(url, "https://"); }
bool Browser::CanOpen(std::string_view url) { return IsWebPage(url) || HasScheme(url, "mailto:"); }

void Browser::Open(const std::string& url) {
    if (!CanOpen(url)) throw std::invalid_argument("The address is no web page");
    if (!Opener(url)) throw std::runtime_error("The system has nothing that opens the address");
}
