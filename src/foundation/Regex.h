// Patterns as ICU understands them, on UTF-8 texts.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

class Regex {
public:
    Regex() : Regex("") {}  // matches every text
    // Throws std::invalid_argument where the text is no pattern.
    explicit Regex(std::string_view pattern, bool ignoresCase = false);
    static bool IsValid(std::string_view pattern);

    bool IsMatch(std::string_view text) const;  // anywhere in it

    // Calls one function for each match and the other for what stands between, in order; joins what they return.
    using Piece = std::function<std::string(std::string_view piece)>;
    std::string Replace(std::string_view text, const Piece& match, const Piece& between = {}) const;

private:
    struct Pattern;
    std::shared_ptr<const Pattern> _pattern;
};
