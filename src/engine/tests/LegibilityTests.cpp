/*
 * Checks that Legibility::Find names the texts a player could not read and keeps quiet about the
 * others. A table of cases builds one small scene after another under the canvas of
 * InterfaceFixture; Faults then pumps two frames and joins what was found into one string for the
 * comparison. Later siblings lie above earlier ones, so the order in which a case adds its objects
 * decides what covers what.
 */
#include "engine/showcase/Legibility.h"

#include <gmock/gmock.h>

#include "engine/controls/ScrollRect.h"
#include "engine/controls/Selectable.h"
#include "engine/tests/InterfaceFixture.h"
#include "engine/ui/Label.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Plate.h"

namespace {

class LegibilityTests : public InterfaceFixture {
protected:
    SceneObject& AddPlate(SceneObject* parent, const std::string& rect) {
        auto& plate = Add(parent, "plate", rect);
        plate.AddComponent<Plate>();
        return plate;
    }
    SceneObject& AddText(SceneObject* parent, const std::string& rect, const std::string& words = "Fishmarket",
                         const std::string& fields = "{}") {
        auto& object = Add(parent, "text", rect);
        auto& label = object.AddComponent<Label>();
        ContentInput input;
        input.Read(label, ParseJson(fields));
        label.SetText(words);
        return object;
    }
    // A window of 200 x 60 with a text that begins in it and ends outside.
    SceneObject& AddWindow() {
        auto& window = Add(nullptr, "window", R"({"left":100,"top":100,"width":200,"height":60})");
        window.AddComponent<RectMask2D>();
        // The text reaches from 130 to 430 in a content 900 wide, so it is the window's 200 that
        // cuts it: 70 show and 230 do not.
        auto& content = Add(&window, "content", R"({"left":0,"top":0,"width":900,"height":60})");
        AddText(&content, R"({"left":130,"top":0,"width":300,"height":60})");
        return window;
    }
    static std::string Faults() {
        App::Pump(2);
        std::string faults;
        // An empty string stands for no flaw at all; several flaws stand side by side, so a case
        // may look for one among them.
        for (const auto& flaw : Legibility::Find()) faults += flaw.text + " " + flaw.fault + "; ";
        return faults;
    }
    static constexpr const char* Place = R"({"left":100,"top":100,"width":300,"height":60})";
};

TEST_F(LegibilityTests, WhatCannotBeRead) {
    const std::string oneLine = R"({"Overflow":"Ellipsis","MaxLines":1})";
    const std::string narrow = R"({"left":100,"top":100,"width":60,"height":60})";
    const struct {
        const char* what;
        std::function<void()> show;
        const char* fault;  // none: all can be read
    } cases[] = {
        {"a text", [&] { AddText(nullptr, Place); }, ""},
        {"one under a plate",
         [&] {
             AddText(nullptr, Place);
             AddPlate(nullptr, R"({"left":180,"top":80,"width":300,"height":100})");
         },
         "lies under canvas/plate"},
        {"one on a plate",
         [&] {
             AddPlate(nullptr, Place);
             AddText(nullptr, Place);
         },
         ""},
        {"a card under another one",
         [&] {
             AddText(&AddPlate(nullptr, Place), "{}");
             // A plate of the same size hides the card as a whole, which is no flaw, unlike the
             // plate further up that leaves the first 80 of 300 uncovered.
             AddPlate(nullptr, Place);
         },
         ""},
        {"all below a dialog's ground",
         [&] {
             AddText(nullptr, narrow, "Fishmarket", oneLine);
             // The same text counts as cut in a case below; under a later plate it is not
             // reported.
             AddPlate(nullptr, "{}");
         },
         ""},
        {"one across another",
         [&] {
             AddText(nullptr, Place);
             AddText(nullptr, R"({"left":150,"top":110,"width":300,"height":60})", "Tidewall");
         },
         "is crossed by \"Tidewall\""},
        {"one on a button of another view",
         [&] {
             AddPlate(nullptr, Place).AddComponent<Button>();
             auto& view = Add(nullptr, "view");
             // The view sorts by its own order, 1, so its text lies over a button that is not its
             // parent.
             view.AddComponent<Canvas>().SetOverridesSorting(true);
             view.GetComponent<Canvas>()->SetSortingOrder(1);
             AddText(&view, Place);
         },
         "lies on the button"},
        {"one without room", [&] { AddText(nullptr, narrow, "Fishmarket", oneLine); }, "is cut"},
        {"a player's name", [&] { AddText(nullptr, narrow, Label::Literal("Fishmarket"), oneLine); }, ""},
        {"one that shrank", [&] { AddText(nullptr, narrow, "Fishmarket", R"({"ShrinksTo":0.2})"); }, "has letters of"},
        {"one that leaves the screen", [&] { AddText(nullptr, R"({"left":-50,"top":100,"width":300,"height":60})"); },
         "leaves the screen by 50 pixels"},
        {"one that a mask cuts", [&] { AddWindow(); }, "is cut by a mask"},
        {"one in a list that scrolls there",
         [&] {
             // Same cut as in the case before, but a scroll view that moves this content can bring
             // the rest into sight.
             auto& window = AddWindow();
             window.AddComponent<ScrollRect>().Content = RectTransform::On(*window.Children().front());
         },
         ""},
    };
    for (const auto& [what, show, fault] : cases) {
        // Destroy may change the list of children, so a copy of it is walked.
        for (auto* object : std::vector(canvas->Owner().Children().begin(), canvas->Owner().Children().end()))
            Destroy(object);
        show();
        if (*fault)
            EXPECT_THAT(Faults(), testing::HasSubstr(fault)) << what;
        else
            EXPECT_EQ(Faults(), "") << what;
    }
}

}  // namespace
