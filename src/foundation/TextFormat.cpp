/*
 * Builds the text by eating the pattern from its front: each round takes off a doubled brace, a
 * whole place or a single character.
 */
#include "foundation/TextFormat.h"

#include <charconv>

std::string FormatText(std::string_view pattern, const std::vector<TextArgument>& arguments) {
    std::string text;
    while (!pattern.empty()) {
        const char c = pattern.front();
        if ((c == '{' || c == '}') && pattern.size() > 1 && pattern[1] == c) {  // {{ stands for {
            text += c;
            pattern.remove_prefix(2);
            continue;
        }
        std::size_t index = 0;
        const auto end = c == '{' ? pattern.find('}') : pattern.npos;
        if (end != pattern.npos) {
            const auto place = pattern.substr(1, end - 1);
            const auto [next, error] = std::from_chars(place.data(), place.data() + place.size(), index);
            const auto rest = place.substr(std::size_t(next - place.data()));
            // For {0:N0} the index is 0, the rest is :N0 and Write gets N0. Without a number, or
            // with an index past the arguments, only the brace is copied and reading goes on
            // behind it.
            if (error == std::errc{} && (rest.empty() || rest.front() == ':') && index < arguments.size()) {
                text += arguments[index].Write(rest.empty() ? rest : rest.substr(1));
                pattern.remove_prefix(end + 1);
                continue;
            }
        }
        text += c;
        pattern.remove_prefix(1);
    }
    return text;
}
