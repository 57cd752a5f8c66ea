/*
 * Draws two dashed lines into 8 by 4 pixels and checks by their alpha that both are there, two
 * pixels high, with dashes two long.
 */
#include <gtest/gtest.h>

#include "engine/glyphs/VectorPicture.h"

TEST(Drawings, APenLeavesEachLineAndItsDashes) {
    const auto picture = VectorPicture::FromSvg(R"(<svg viewBox="0 0 8 4">
        <path d="M0 1H8M0 3H8" fill="none" stroke="#FFFFFF" stroke-width="2" stroke-dasharray="2"/></svg>)");
    const auto pixels = picture.DrawColours(8, 4);
    std::string covered;
    for (std::size_t i = 3; i < pixels.size(); i += 4) covered += pixels[i] > 127 ? '#' : ' ';
    EXPECT_EQ(covered, "##  ##  ##  ##  ##  ##  ##  ##  ");
}
