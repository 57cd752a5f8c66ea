/*
 * Converts byte vectors to and from base64, and points in time to and from ISO 8601.
 * StandardJsonConverter compares the exact type and hands out one of two converters, or null.
 * Reading goes through Checked, which reports a decoder's complaint as a failure of the input.
 */
#include "gamedata/json/StandardJsonConverters.h"

#include "engine/data/Base64.h"
#include "foundation/DateTime.h"

using Bytes = std::vector<std::uint8_t>;

static std::string_view TextIn(const JsonValue& json, const JsonInput& input) {
    if (!json.is_string()) input.Fail("expected a text");
    return json.get_string();
}

// Only std::invalid_argument is translated; other exceptions pass through unchanged.
template<class Work>
static auto Checked(const JsonInput& input, Work work) {
    try {
        return work();
    } catch (const std::invalid_argument& error) {
        input.Fail(error.what());
    }
}

const JsonConverter* StandardJsonConverter(const TypeTable& type) {
    // Static, because the caller gets a pointer that has to stay valid after the return.
    static const JsonConverter bytes{
        [](const void* value, JsonOutput& output) {
            const auto& data = *static_cast<const Bytes*>(value);
            output.Text(ToBase64({reinterpret_cast<const char*>(data.data()), data.size()}));
        },
        [](void* value, const JsonValue& json, JsonInput& input) {
            const auto data = Checked(input, [&] { return FromBase64(TextIn(json, input)); });
            static_cast<Bytes*>(value)->assign(data.begin(), data.end());
        }};
    static const JsonConverter time{
        [](const void* value, JsonOutput& output) { output.Text(ToIso8601(*static_cast<const DateTime*>(value))); },
        [](void* value, const JsonValue& json, JsonInput& input) {
            *static_cast<DateTime*>(value) = Checked(input, [&] { return FromIso8601(TextIn(json, input)); });
        }};
    if (*type.info == typeid(Bytes)) return &bytes;
    if (*type.info == typeid(DateTime)) return &time;
    return nullptr;
}
