#include "cooker/rooms/Room.h"

#include <gmock/gmock.h>

#include "engine/assets/Content.h"

namespace {

using namespace cook;
using testing::HasSubstr;

RoomPlan Read(const std::string& text) {
    RoomPlan plan;
    ContentInput().Read(plan, ParseJson(text, true));
    return plan;
}

TEST(RoomTests, RefusesWhatTheGameCannotUse) {
    struct Case {
        const char *text, *problem;
    };
    for (const auto& [text, problem] : {
             Case{R"({ "Size": [20, 6, 20] })", "a room needs a \"Car\""},
             Case{R"({ "Size": [20, 6, 20], "Car": { "Place": [0, 7] } })", "Car: [0, 7] is less than 5 m from a wall"},
             Case{R"({ "Size": [20, 6, 20], "Car": {}, "OwnCars": [{ "Place": [12, 0] }] })", "OwnCars: [12, 0]"},
             Case{R"({ "Car": {}, "Things": [{ "type": "Chset" }] })",
                  "Things[0]: there is no Thing of the type \"Chset\""},
             Case{R"({ "Car": {}, "Things": [{ "type": "Chest", "Colour": "#FFFFFF" }] })",
                  "Things[0]: a Chest has no field \"Colour\""},
             Case{R"({ "Car": {}, "Things": [{ "type": "Sign", "Text": "Open" }] })", "cannot show \"Open\""},
         }) {
        try {
            Read(text);
            ADD_FAILURE() << text;
        } catch (const std::exception& error) {
            EXPECT_THAT(error.what(), HasSubstr(problem));
        }
    }
}

// What a crate, or a row of them, takes up in a room.
Bounds PlaceOfCrate(const std::string& words) {
    std::vector<SignPicture> signs;
    const auto build = [&](const std::string& things) {
        const auto plan = Read(R"({ "Size": [20, 6, 30], "Car": {}, "Things": [)" + things + "] }");
        return Room(plan, signs).Model().chunks.front().parts[std::size_t(Part::Walls)].vertices;
    };
    const auto empty = build(""), all = build(R"({ "type": "Crate", "Size": [2, 1, 4], )" + words + " }");
    Bounds bounds;
    for (const auto& vertex : std::span(all).subspan(empty.size())) bounds.Add(vertex.position);
    return bounds;
}

TEST(RoomTests, ThingsStandAtTheirWalls) {
    struct Case {
        const char* words;
        Vec3 low, high;
    };
    for (const auto& [words, low, high] : {
             Case{R"("Place": [5, 0, 1])", {4, 0, -1}, {6, 1, 3}},
             Case{R"("Place": [5, 0, 1], "Heading": 90)", {3, 0, 0}, {7, 1, 2}},
             Case{R"("On": "Ceiling", "Place": [0, -2, 0])", {-1, 4, -2}, {1, 5, 2}},
             Case{R"("On": "Left", "Place": [5, 1, 2])", {-10, 1, 4}, {-6, 2, 6}},
             Case{R"("On": "Right", "Place": [5, 1, 2])", {6, 1, 4}, {10, 2, 6}},
             Case{R"("On": "Left", "Place": [5, 1, 2], "HasTwin": true)", {-10, 1, 4}, {10, 2, 6}},
             Case{R"("On": "Ahead", "Place": [5, 0, 2])", {4, 0, 11}, {6, 1, 15}},
             Case{R"("On": "Behind", "Place": [5, 0, 2], "HasTwin": true)", {-6, 0, -15}, {6, 1, -11}},
             Case{R"("Place": [0, 2, 1], "Row": 3, "Step": [0, 1, 2])", {-1, 1, -3}, {1, 4, 5}},
         }) {
        const auto place = PlaceOfCrate(words);
        EXPECT_LT(glm::distance(place.min, low) + glm::distance(place.max, high), 0.001f) << words;
    }
}

}  // namespace
