/*
 * Does the work behind the templates, on a type table and an untyped pointer. Compressed writing
 * passes the JSON to gzip piece by piece, so the whole text need not be put together first.
 * Compressed reading feeds the unpacked pieces to the parser and fills the object once the
 * document is complete. Errors in the JSON are logged with the size of the input and then passed
 * on.
 */
#include "gamedata/json/JsonSerialisation.h"

#include "engine/data/Base64.h"
#include "engine/data/Gzip.h"
#include "foundation/D.h"
#include "gamedata/json/JsonConfigurator.h"

namespace {
// Only a view: the bytes must outlive it.
std::string_view AsText(std::span<const std::uint8_t> bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

// The document itself stays out of the log: it may hold a login or somebody's messages.
template<class Read>
void LogCorruption(std::size_t size, Read read) {
    // Just the two JSON errors are logged here. Others, such as damaged gzip, pass through without
    // this line in the log. The bare throw hands on the same exception, so the caller still has to
    // deal with it.
    try {
        read();
    } catch (const JsonSyntaxError& error) {
        D::Error("Corrupt JSON content: {} bytes, {}", size, error.what());
        throw;
    } catch (const JsonValueError& error) {
        D::Error("Corrupt JSON content: {} bytes, {}", size, error.what());
        throw;
    }
}
}  // namespace

std::string JsonSerialisation::Serialise(const TypeTable& type, const void* object, bool prettyPrint,
                                         bool includeDefaults) {
    JsonOutput output(JsonConfigurator::Settings(), {.indented = prettyPrint, .leavesOutDefaults = !includeDefaults});
    output.Write(type, object);
    return output.Finish();
}

void JsonSerialisation::Deserialize(const TypeTable& type, void* object, std::string_view jsonData) {
    // Parsing ends before reading begins, so a syntax error leaves the object untouched. A value
    // that does not fit may show up only after some members have been filled.
    LogCorruption(jsonData.size(),
                  [&] { JsonInput(JsonConfigurator::Settings()).Read(type, object, ParseJson(jsonData)); });
}

JsonSerialisation::Bytes JsonSerialisation::SerialiseGzip(const TypeTable& type, const void* object) {
    Bytes bytes;
    GzipWriter gzip(GzipWriter::Fastest,
                    [&](std::string_view part) { bytes.insert(bytes.end(), part.begin(), part.end()); });
    // The UTF-8 byte order mark must go in before any JSON. DeserialiseGzip takes it off again.
    gzip.Write("\xEF\xBB\xBF");
    JsonOutput output(JsonConfigurator::Settings(), {.sink = [&](std::string_view part) { gzip.Write(part); }});
    output.Write(type, object);
    // The order matters: the JSON output must hand over its last text while gzip still accepts it,
    // and the bytes are complete only after gzip has finished.
    output.Finish();
    gzip.Finish();
    return bytes;
}

void JsonSerialisation::DeserialiseGzip(const TypeTable& type, void* object, std::span<const std::uint8_t> data,
                                        std::size_t limit) {
    // The size in the log is that of the compressed data.
    LogCorruption(data.size(), [&] {
        JsonParser parser;
        std::string inUtf16;  // nobody writes it any more; it is not worth a stream
        bool isFirst = true;
        const auto read = [&](std::string_view part) {
            // A mark counts only at the very start. The exchange clears the flag, so later pieces
            // that begin with the same bytes are left as they are.
            if (std::exchange(isFirst, false)) {
                if (part.starts_with("\xEF\xBB\xBF")) part.remove_prefix(3);
                // These are the two byte orders of UTF-16. The piece is kept with its mark, so the
                // string is no longer empty, and that is what sends the following pieces here
                // instead of to the parser.
                if (part.starts_with("\xFF\xFE") || part.starts_with("\xFE\xFF")) inUtf16 = part;
            } else if (!inUtf16.empty()) {
                inUtf16 += part;
            }
            if (inUtf16.empty()) parser.Write(part);
        };
        Gunzip(AsText(data), read, limit);
        // UTF-16 is decoded in one go, when the last piece has arrived.
        if (!inUtf16.empty()) parser.Write(StringCompressionUtility::Decode(inUtf16));
        JsonInput(JsonConfigurator::Settings()).Read(type, object, parser.Finish());
    });
}

std::string JsonSerialisation::EncodeBase64(const Bytes& bytes) { return ToBase64(AsText(bytes)); }
JsonSerialisation::Bytes JsonSerialisation::DecodeBase64(std::string_view text) {
    const auto bytes = FromBase64(text);
    return {bytes.begin(), bytes.end()};
}
