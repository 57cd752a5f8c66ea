// Small inputs that would take gigabytes, minutes or the game itself: each is refused by name before it does.
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <zlib.h>

#include "engine/assets/Content.h"
#include "engine/assets/Pack.h"
#include "engine/assets/Template.h"
#include "engine/audio/AudioClip.h"
#include "engine/data/Hash.h"
#include "engine/glyphs/TextLayout.h"
#include "engine/glyphs/VectorPicture.h"
#include "engine/graphics/ImageFile.h"
#include "engine/physics/CollisionMesh.h"

namespace {
using testing::HasSubstr;

// Work that is not refused gives "none", which holds none of the expected texts, so the test
// fails.
std::string ErrorOf(auto work) {
    try {
        work();
    } catch (const std::exception& error) {
        return error.what();
    }
    return "none";
}

// A PNG up to where its pixels begin; what follows does not matter.
std::string PngOf(std::uint32_t width, std::uint32_t height, std::size_t bytes) {
    std::string png = "\x89PNG\r\n\x1a\n";
    const auto put = [&](std::uint32_t number) {
        // PNG stores its numbers with the highest byte first.
        for (int shift = 24; shift >= 0; shift -= 8) png += char(number >> shift);
    };
    // The 13 bytes are width, height and five more. Their length is given, as the zeros among them
    // would end a plain literal.
    put(13), png += "IHDR", put(width), put(height), png += std::string("\x08\x06\0\0\0", 5);
    // The checksum covers the name and the 13 bytes, 17 from offset 12, behind the signature and
    // the length. It is right, so that damage can't be the reason for a refusal.
    put(std::uint32_t(crc32(0, reinterpret_cast<const Bytef*>(png.data() + 12), 17)));
    put(4), png += "IDAT";
    // Fills up with zeros and never shortens: 41 bytes are there by now, so 45 adds four.
    png.resize(std::max(bytes, png.size()));
    return png;
}

TEST(HostileInput, PicturesHoldWhatTheirBytesCanHold) {
    EXPECT_THAT(ErrorOf([] { ReadImage(PngOf(16000, 16000, 45)); }), HasSubstr("16000 x 16000 pixels in 45 bytes"));
    // A megabyte would have to unpack about 977 times over, which deflate can do, so this one gets
    // past the check of its size and is refused later.
    EXPECT_THAT(ErrorOf([] { ReadImage(PngOf(16000, 16000, 1 << 20)); }), HasSubstr("cannot be used"));
    const std::vector<std::uint8_t> pixels(2000 * 2000);
    auto jpeg = WriteJpeg(2000, 2000, 1, pixels, 50);
    // Shows that the picture is good before the scans are added.
    EXPECT_EQ(ReadImage(jpeg, 1).width, 2000);
    // FF DA begins a scan, so these hundred and the picture's own make 101.
    for (int i = 0; i < 100; ++i) jpeg += "\xff\xda";
    EXPECT_THAT(ErrorOf([&] { ReadImage(jpeg, 1); }), HasSubstr("101 scans"));
}

TEST(HostileInput, PacksUnpackWhatTheirBytesCanHold) {
    EXPECT_THAT(ErrorOf([] { StoredBytes::Unpack("abc", 3'000'000'000); }),
                HasSubstr("3 bytes cannot hold 3000000000"));
    EXPECT_THAT(ErrorOf([] { StoredBytes::Unpack("abc", -1); }), HasSubstr("cannot hold"));
    std::string catalog = R"({"Assets":[{})";
    for (int i = 0; i < 20'000; ++i) catalog += ",{}";
    catalog += "]}";
    // The hash fits the text, so the refusal has to come from what the catalog holds, and it names
    // the pack.
    EXPECT_THAT(ErrorOf([&] { PackCatalog::Read("sea", catalog, HashOf(catalog)); }), HasSubstr("\"sea\""));
}

TEST(HostileInput, DrawingsHaveAsManyPointsAsCanBeDrawn) {
    std::string path = "M0 0";
    // Two points a turn make 66000, about twice what is allowed.
    for (int i = 0; i < 33'000; ++i) path += "h1v1";
    const auto draw = [](const std::string& shape) {
        return ErrorOf([&] { VectorPicture::FromSvg("<svg viewBox=\"0 0 9 9\">" + shape + "</svg>"); });
    };
    EXPECT_THAT(draw("<path d=\"" + path + "\"/>"), HasSubstr("more than 32767 points"));
    EXPECT_THAT(draw("<path d=\"M0 0h1e30\"/>"), HasSubstr("leads too far"));
    // Neither number is large by itself, but together they lead out to 989901.
    EXPECT_THAT(draw("<g transform=\"scale(9999)\"><circle r=\"99\"/></g>"), HasSubstr("too far out"));
    EXPECT_THAT(ErrorOf([] { VectorPicture::FromSvg("<svg viewBox=\"0 0 0 0\"/>"); }), HasSubstr("needs a size"));
}

TEST(HostileInput, TextsFromRightToLeftAndEndsWithoutBeginningsAreLaidOut) {
    // An end without a beginning vanishes, while the tag with half a value stays as text.
    EXPECT_EQ(RichText::Parse("a</alpha>b<alpha=#8>", true, false, "").text, u"ab<alpha=#8>");
    TextLayout layout;
    layout.SetText("שלום", {});
    layout.Place({500, 50});
    // That it comes back with one line is what counts here, not the order of its letters.
    EXPECT_EQ(layout.Lines().size(), 1u);
}

TEST(HostileInput, EmptyAndOverlargePartsOfContentAreNamed) {
    const auto read = [](const std::string& text) {
        // Owned frees the template where reading succeeds against expectation.
        return ErrorOf([&] { const Owned<Template> made(Template::Read("t", text)); });
    };
    EXPECT_THAT(read(R"({ "": 1 })"), HasSubstr("no field \"\""));
    EXPECT_THAT(read(R"({ "name": "" })"), HasSubstr("empty name"));
    // 1e300 is a good double but far beyond a float.
    EXPECT_THAT(read(R"({ "position": [1e300, 0, 0] })"), HasSubstr("too large"));

    const auto silence = AudioClip::WriteWave({1, 48000, {}});
    EXPECT_THAT(ErrorOf([&] { AudioClip::Read("hush", silence); }), HasSubstr("holds no sound"));
    // An empty mesh, unlike an empty sound, is accepted: an exception here would fail the test.
    const Owned<CollisionMesh> nothing(CollisionMesh::Read("void", CollisionMesh::Write({}, {})));
}

}  // namespace
