#include "backend/ServerAddress.h"

#include <fmt/format.h>

#include <regex>
#include <stdexcept>

#include "engine/net/ThisMachine.h"

ServerAddress::ServerAddress(std::string text) : _uri(std::move(text)) {
    // Whoever takes one out of a command may have its quotes, too.
    if (_uri.size() > 1 && _uri.starts_with('"') && _uri.ends_with('"')) _uri = _uri.substr(1, _uri.size() - 2);
    // On their own machine servers need no key.
    const bool isOpen = !_uri.contains('#') && IsThisMachine(WebAddress(_uri));
    if (!_uri.contains("://")) _uri = (isOpen ? "http://" : "https://") + _uri;
    static const std::regex whole(
        R"(https?://((\[[0-9a-fA-F:]+\]|[^/?#:\s]+)(:\d{1,5})?)(/[^#\s]*)?(#sha256//[A-Za-z0-9+/]{43}=)?)");
    std::smatch parts;
    if (!std::regex_match(_uri, parts, whole))
        throw std::invalid_argument(
            fmt::format("\"{}\" is not the whole address of a game server. ./serve prints one such as "
                        "https://192.168.1.20:7700#sha256//..., which ends in \"=\"",
                        _uri));
    _name = parts[1];  // as the player wrote it
}

bool ServerAddress::IsPlayersMachine() const { return _uri.contains('#') || !_uri.starts_with("https:"); }
