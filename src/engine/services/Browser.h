// Opens addresses outside the game. They come from servers, news and other players: only web pages and mail open, never
// files or programs.
#pragma once
#include <functional>
#include <string>

class Browser {
public:
    static bool IsWebPage(std::string_view url);
    static bool CanOpen(std::string_view url);
    static void Open(const std::string& url);  // throws where it cannot be opened

    static std::function<bool(const std::string& url)> Opener;  // the system's, unless a test sets its own
};
