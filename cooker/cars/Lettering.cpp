#include <cctype>
#include <map>

#include "cooker/cars/Fittings.h"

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

void AddLettering(CarMesh& mesh, const std::string& text, const Pose& pose, float height, const Finish& finish) {
    const float cell = height / 4, half = height * 0.07f;
    float x = 0;
    for (const char letter : text) {
        const auto found = Strokes.find(char(std::toupper(letter)));
        if (found != Strokes.end()) {
            const auto& strokes = found->second;
            const auto at = [&](char name) {
                const int place = name - 'a';
                return Vec2{x + float(place % 3) * cell, height - float(place / 3) * cell};
            };
            for (std::size_t i = 0; i + 1 < strokes.size(); ++i) {
                if (strokes[i] == ' ' || strokes[i + 1] == ' ') continue;
                const Vec2 a = at(strokes[i]), b = at(strokes[i + 1]), along = glm::normalize(b - a) * half;
                const Vec2 side{-along.y, along.x};
                const auto corner = [&](Vec2 place) {
                    return Corner{pose * Vec3{place, 0}, {}, pose.rotation * -Forward};
                };
                mesh.Quad(corner(a - along - side), corner(b + along - side), corner(b + along + side),
                          corner(a - along + side), finish, -1, mesh.NewSmoothing());
            }
        }
        x += cell * (letter == ' ' ? 1.8f : 3);
    }
}

}  // namespace cook
