/*
 * Turns text into strokes on a small grid and the strokes into flat strips on a mesh. StrokesOf
 * looks up each letter's path and moves along the line; AddLettering widens each stroke and places
 * it by the pose. Small letters are drawn as capitals, and a character without a path leaves a gap
 * as wide as a letter.
 */
#include "cooker/cars/Lettering.h"

#include <cctype>
#include <map>

namespace cook {
namespace {

// Strokes through a grid of three columns and five rows, named a to o from the top left.
const std::map<char, std::string> Strokes{
    {'A', "mdbfo gi"}, {'B', "mabfhg hlnm"}, {'C', "cbdjno"},    {'D', "mabflnm"}, {'E', "camo gh"},
    {'F', "cam gh"},   {'G', "cbdjnlih"},    {'H', "am co gi"},  {'I', "bn"},      {'J', "clnj"},
    {'K', "am cgo"},   {'L', "amo"},         {'M', "mahco"},     {'N', "maoc"},    {'O', "bdjnlfb"},
    {'P', "mabfhg"},   {'Q', "bdjnlfb ko"},  {'R', "mabfhg ho"}, {'S', "cbdhlnm"}, {'T', "ac bn"},
    {'U', "ajnlc"},    {'V', "anc"},         {'W', "amhoc"},     {'X', "ao cm"},   {'Y', "ahc hn"},
    {'Z', "acmo"},     {'0', "bdjnlfb"},     {'1', "dbn"},       {'2', "dbfmo"},   {'3', "achlnj"},
    {'4', "bjl fo"},   {'5', "caghlnm"},     {'6', "bdjnlhg"},   {'7', "acn"},     {'8', "bdhlnjhfb"},
    {'9', "ihdbfln"}};

}  // namespace

std::vector<Stroke> StrokesOf(const std::string& text, float height) {
    // Five rows have four gaps between them. At a height of 0.4 a cell is 0.1, a letter 0.2 wide,
    // the step to the next 0.3 and a blank 0.18.
    const float cell = height / 4;
    std::vector<Stroke> strokes;
    float x = 0;
    for (const char letter : text) {
        if (const auto found = Strokes.find(char(std::toupper(letter))); found != Strokes.end()) {
            const auto& path = found->second;
            const auto at = [&](char name) {
                const int place = name - 'a';
                return Vec2{x + float(place % 3) * cell, height - float(place / 3) * cell};
            };
            // Each pair of neighbours is a stroke, and a blank lifts the pen: "ac bn" gives a to c
            // and b to n, but nothing from c to b.
            for (std::size_t i = 0; i + 1 < path.size(); ++i)
                if (path[i] != ' ' && path[i + 1] != ' ') strokes.push_back({at(path[i]), at(path[i + 1])});
        }
        x += cell * (letter == ' ' ? 1.8f : 3);
    }
    return strokes;
}

void AddLettering(CarMesh& mesh, const std::string& text, const Pose& pose, float height, const Finish& finish) {
    const float half = height * 0.07f;
    for (const auto& [a, b] : StrokesOf(text, height)) {
        // Strips run on by half their width at both ends, which fills the corners where strokes
        // meet. A path must not name a point twice in a row, as a stroke without length has no
        // direction.
        const Vec2 along = glm::normalize(b - a) * half, side{-along.y, along.x};
        const auto corner = [&](Vec2 place) { return Corner{pose * Vec3{place, 0}, {}, pose.rotation * -Forward}; };
        mesh.Quad(corner(a - along - side), corner(b + along - side), corner(b + along + side),
                  corner(a - along + side), finish, -1, mesh.NewSmoothing());
    }
}

}  // namespace cook
