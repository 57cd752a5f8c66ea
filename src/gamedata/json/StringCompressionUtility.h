// Texts as gzip. The encoding's byte order mark comes first; reading honours any mark over the encoding asked for.
#pragma once
#include <functional>
#include <string>
#include <string_view>

enum class TextEncoding { Utf8, Utf16 };

class StringCompressionUtility {
public:
    using Stream = std::function<void(std::string_view bytes)>;
    // No text of the game is larger unpacked. One that claims to be comes from somebody who means harm.
    static constexpr std::size_t LargestText = 32 << 20;

    static void Compress(std::string_view data, const Stream& destinationStream, TextEncoding encoding);
    static std::string Compress(std::string_view data, TextEncoding encoding);
    static void Decompress(std::string_view compressedBytes, const Stream& destinationStream);
    static std::string Decompress(std::string_view compressedBytes, TextEncoding encoding);

    static std::string Decode(std::string_view bytes, TextEncoding encoding = TextEncoding::Utf8);
};
