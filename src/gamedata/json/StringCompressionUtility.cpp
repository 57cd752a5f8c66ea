/*
 * Packs texts into gzip behind a byte order mark and unpacks them again. The overloads that return
 * a string collect the parts that the streaming ones pass on. Only the string form of Decompress
 * goes through Decode, which removes the mark and returns UTF-8; the streaming form delivers the
 * bytes with the mark still on them.
 */
#include "gamedata/json/StringCompressionUtility.h"

#include "engine/data/Gzip.h"
#include "foundation/StringUtility.h"

constexpr std::string_view Utf8Mark = "\xEF\xBB\xBF", Utf16Mark = "\xFF\xFE", Utf16ReversedMark = "\xFE\xFF";

void StringCompressionUtility::Compress(std::string_view data, const Stream& destinationStream, TextEncoding encoding) {
    GzipWriter writer(GzipWriter::Standard, destinationStream);
    if (encoding == TextEncoding::Utf8) {
        writer.Write(Utf8Mark);
        writer.Write(data);
    } else {
        writer.Write(Utf16Mark);
        for (const char16_t unit : StringUtility::ToUtf16(data)) {
            // Low byte first, as the mark announces: "A" goes out as 41 00.
            const char bytes[] = {char(unit), char(unit >> 8)};
            writer.Write({bytes, 2});
        }
    }
    writer.Finish();
}

std::string StringCompressionUtility::Compress(std::string_view data, TextEncoding encoding) {
    std::string bytes;
    Compress(data, [&](std::string_view part) { bytes += part; }, encoding);
    return bytes;
}

void StringCompressionUtility::Decompress(std::string_view compressedBytes, const Stream& destinationStream) {
    Gunzip(compressedBytes, destinationStream, LargestText);
}

std::string StringCompressionUtility::Decompress(std::string_view compressedBytes, TextEncoding encoding) {
    std::string bytes;
    Decompress(compressedBytes, [&](std::string_view part) { bytes += part; });
    return Decode(bytes, encoding);
}

std::string StringCompressionUtility::Decode(std::string_view bytes, TextEncoding encoding) {
    if (bytes.starts_with(Utf8Mark)) return std::string(bytes.substr(3));
    const bool isReversed = bytes.starts_with(Utf16ReversedMark);
    // Without a mark the encoding asked for decides, and unmarked UTF-16 is read low byte first.
    if (!isReversed && !bytes.starts_with(Utf16Mark) && encoding == TextEncoding::Utf8) return std::string(bytes);
    if (isReversed || bytes.starts_with(Utf16Mark)) bytes.remove_prefix(2);
    // An odd byte at the end is dropped: five bytes give two units.
    std::u16string units(bytes.size() / 2, u'\0');
    for (std::size_t i = 0; i < units.size(); ++i) {
        // isReversed counts as 0 or 1 and swaps the pair, so 41 00 and, reversed, 00 41 both give
        // 0x0041.
        const auto low = std::uint8_t(bytes[i * 2 + isReversed]), high = std::uint8_t(bytes[i * 2 + !isReversed]);
        units[i] = char16_t(low | high << 8);
    }
    return StringUtility::FromUtf16(units);
}
