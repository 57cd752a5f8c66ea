/*
 * Takes an option's value from the word behind it and turns bad input into exceptions.
 */
#include "foundation/CommandLine.h"

#include <fmt/format.h>

#include <charconv>
#include <stdexcept>

std::string CommandLine::Value() {
    // Refers to the word itself, not to the position, so it still names the option after Next has
    // moved on.
    const auto& name = Name();
    if (!Next()) throw std::runtime_error(name + " needs a value");
    return Name();
}

int CommandLine::Number(int least, int most) {
    // The name is copied first, because Value moves on to the next word.
    const auto name = Name(), value = Value();
    int number = 0;
    const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), number);
    // Parsing stops at the first character that does not fit: "80x" yields 80 and is refused
    // because the end was not reached.
    if (error != std::errc() || end != value.data() + value.size() || number < least || number > most)
        throw std::runtime_error(fmt::format("{} takes a number from {} to {}, not {}", name, least, most, value));
    return number;
}

void CommandLine::Refuse() const { throw std::runtime_error("There is no option " + Name() + "; --help lists all"); }
