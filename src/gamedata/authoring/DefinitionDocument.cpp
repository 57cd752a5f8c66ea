/*
 * Parses an authored document and writes out what is shared, so that the result holds plain
 * definitions by type and id. Read first collects the owners from the "for each" section, then
 * goes through the other sections and copies a definition once per owner or just once. Writer
 * fills the braces in ids and values on the way. An error leaves as an AssetError with the path
 * and, where known, the entry.
 */
#include "gamedata/authoring/DefinitionDocument.h"

#include <fmt/format.h>

#include <boost/json.hpp>
#include <charconv>

#include "engine/assets/Assets.h"

namespace json = boost::json;

namespace {

constexpr std::string_view ForEach = "for each ";

std::string_view Trim(std::string_view text) {
    while (text.starts_with(' ')) text.remove_prefix(1);
    while (text.ends_with(' ')) text.remove_suffix(1);
    return text;
}

// The whole text has to be a number, spaces around it aside: " 12 " gives 12, while "12 m" and an
// empty text give nothing.
std::optional<double> Number(std::string_view text) {
    text = Trim(text);
    double number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (text.empty() || error != std::errc{} || end != text.data() + text.size()) return std::nullopt;
    return number;
}

// Fills what stands in braces.
class Writer {
public:
    explicit Writer(DateTime release) : _release(std::chrono::floor<std::chrono::days>(release)) {}
    json::object values;

    // Copies the value with its texts filled, at every depth and in member names too. Numbers,
    // booleans and null pass unchanged.
    json::value Write(const json::value& value) const {
        if (value.is_string()) return WriteText(value.get_string());
        if (const auto* list = value.if_array()) {
            json::array written;
            for (const auto& element : *list) written.push_back(Write(element));
            return written;
        }
        if (const auto* object = value.if_object()) {
            json::object written;
            for (const auto& member : *object) written.emplace(TextIn(member.key()), Write(member.value()));
            return written;
        }
        return value;
    }

    std::string TextIn(std::string_view text) const {
        const auto written = WriteText(text);
        return written.is_string() ? std::string(written.get_string()) : json::serialize(written);
    }

private:
    json::value WriteText(std::string_view text) const {
        std::string written;
        bool isFilled = false;
        for (auto open = text.find('{'); open != text.npos; open = text.find('{')) {
            const auto close = text.find('}', open);
            if (close == text.npos) throw std::runtime_error("a brace is not closed");
            const auto value = ValueOf(text.substr(open + 1, close - open - 1));
            // A text that is one brace and nothing more takes the value with its type: "{price}"
            // becomes the number 3, not "3". Once something is written, as after the first half of
            // "{a}{b}", the rest is joined as text.
            if (written.empty() && open == 0 && close + 1 == text.size()) return value;
            written += text.substr(0, open);
            written += value.is_string() ? std::string(value.get_string()) : json::serialize(value);
            text.remove_prefix(close + 1);
            isFilled = true;
        }
        written += text;
        // Multiplies only where a brace was filled, so a plain "2 * 2" stays text. With price 3,
        // "500 * {price}" becomes "500 * 3" and then 1500; if either side isn't a number, the text
        // stays.
        if (const auto times = written.find(" * "); isFilled && times != written.npos) {
            const auto left = Number(std::string_view(written).substr(0, times));
            const auto right = Number(std::string_view(written).substr(times + 3));
            if (left && right) return *left * *right;
        }
        return json::value(written);
    }

    json::value ValueOf(std::string_view name) const {
        // The owner's values come first, so one of them may hide release.
        if (const auto* value = values.if_contains(name)) return *value;
        if (name.starts_with("release")) {
            // "release + 11" leaves "+ 11": the sign is noted and cut off, and Number trims the
            // rest to 11. Nothing after release means 0 days; a rest that isn't a number ends in
            // the error below.
            auto rest = Trim(name.substr(7));
            const int sign = rest.starts_with('-') ? -1 : 1;
            if (!rest.empty()) rest.remove_prefix(1);
            const auto days = rest.empty() ? 0 : Number(rest);
            if (days) return json::value(ToIso8601(_release + std::chrono::days(sign * int(*days))));
        }
        throw std::runtime_error("there is no value \"" + std::string(name) + "\"");
    }

    DateTime _release;
};

const json::object& ObjectIn(const json::value& value, const char* what) {
    if (!value.is_object()) throw std::runtime_error(std::string("expected ") + what);
    return value.get_object();
}

}  // namespace

DefinitionDocument DefinitionDocument::Read(std::string path, std::string_view text, DateTime release) {
    std::string entry;
    try {
        const auto document = ParseJson(text, true);
        const auto& sections = ObjectIn(document, "definitions by type and id");

        std::string placeholder;
        json::object owners;
        // A pass of its own, since the shared values may stand after the sections that use them.
        for (const auto& section : sections) {
            if (!std::string_view(section.key()).starts_with(ForEach)) continue;
            placeholder = std::string_view(section.key()).substr(ForEach.size());
            owners = ObjectIn(section.value(), "values by id");
        }

        json::object written;
        for (const auto& section : sections) {
            if (std::string_view(section.key()).starts_with(ForEach)) continue;
            json::object entries;
            const auto add = [&](const Writer& writer, const auto& definition) {
                entry = fmt::format("{} \"{}\": ", std::string_view(section.key()), std::string_view(definition.key()));
                const auto id = writer.TextIn(definition.key());
                if (!entries.emplace(id, writer.Write(definition.value())).second)
                    throw std::runtime_error("the id \"" + id + "\" comes twice");
            };
            for (const auto& definition : ObjectIn(section.value(), "definitions by id")) {
                Writer writer(release);
                // Without the placeholder in its id a definition is written once and with no
                // owner's values, so release is the only name its braces can hold.
                if (placeholder.empty() || !std::string_view(definition.key()).contains("{" + placeholder + "}")) {
                    add(writer, definition);
                    continue;
                }
                for (const auto& owner : owners) {
                    writer.values = ObjectIn(owner.value(), "values by name");
                    // The placeholder stands for the owner's id: with "for each tier", {tier}
                    // gives tier_street. This comes after the values, whose assignment replaces
                    // the whole object.
                    writer.values[placeholder] = owner.key();
                    add(writer, definition);
                }
            }
            // Keeps a later error from being blamed on the last definition.
            entry.clear();
            written.emplace(section.key(), std::move(entries));
        }
        return {std::move(path), std::move(written)};
    } catch (const std::exception& error) {
        throw AssetError(path, entry + error.what());
    }
}
