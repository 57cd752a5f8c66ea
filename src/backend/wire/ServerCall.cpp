#include "backend/wire/ServerCall.h"

#include "engine/net/PercentEncoding.h"

std::string ServerPath::Fill(std::string_view path, const std::vector<std::string>& places) {
    std::string filled;
    for (const auto& place : places) {
        if (place.empty() || place == "." || place == "..")
            throw std::invalid_argument("A call to " + std::string(path) + " names nothing that could be asked for");
        const auto at = path.find("{}");
        filled.append(path.substr(0, at)).append(PercentEncode(place));
        path.remove_prefix(at + 2);
    }
    return filled.append(path);
}
