// What the interface costs: while nothing changes, when everything does, and as it grows.
#include "SetUp.h"
#include "bench/Measure.h"
#include "engine/assets/Template.h"
#include "engine/controls/ScrollRect.h"
#include "engine/core/Log.h"
#include "engine/frame/App.h"
#include "engine/input/Devices.h"
#include "engine/ui/Canvas.h"

namespace {

// A list of rows, each with ten plates and ten numbers side by side.
class Screen {
public:
    explicit Screen(int rows) {
        std::string cells, lines;
        for (int i = 0; i < 10; ++i)
            cells += fmt::format(R"({}{{ "name": "Plate {}", "Plate": {{ "Radius": 6 }} }},
                {{ "name": "Text {}", "Label": {{ "Text": "{}", "Size": 20 }} }})",
                                 i ? "," : "", i, i, i * 37);
        for (int i = 0; i < rows; ++i)
            lines +=
                fmt::format(R"({}{{ "name": "Row {}", "LinearLayoutGroup": {{ "Spacing": 2 }}, "children": [{}] }})",
                            i ? "," : "", i, cells);
        const Owned<Template> view(Template::Read("bench/screen", fmt::format(R"({{
            "name": "Screen", "rect": {{}}, "Canvas": {{}}, "CanvasScaler": {{}}, "children": [{{
                "name": "Rows", "rect": {{}}, "LinearLayoutGroup": {{ "Direction": "Vertical", "Spacing": 2 }},
                "children": [{}] }}] }})",
                                                                              lines)));
        _root = &Instantiate(view->Root());
    }
    ~Screen() {
        if (_root) Destroy(_root.Get());
        App::Pump();
    }
    void ChangeAll() {
        for (auto* rectangle : _root->GetAllInChildren<RectTransform>()) rectangle->MarkForLayout();
    }

private:
    Ref<SceneObject> _root;
};

// A row of them that a finger scrolls, each with ten plates and numbers.
class Cards {
public:
    explicit Cards(int count) {
        std::string parts, cards;
        for (int i = 0; i < 10; ++i)
            parts +=
                fmt::format(R"({}{{ "name": "Part {}", "rect": {{ "left": 8, "top": {}, "width": 240, "height": 32 }},
                "Plate": {{ "Radius": 6 }}, "children": [{{ "name": "Text", "Label": {{ "Text": "{}" }} }}] }})",
                            i ? "," : "", i, i * 40, i * 37);
        for (int i = 0; i < count; ++i)
            cards += fmt::format(R"({}{{ "name": "Card {}", "Plate": {{ "Radius": 12 }}, "children": [{}],
                "LayoutElement": {{ "Preferred": [260, 400] }} }})",
                                 i ? "," : "", i, parts);
        const Owned<Template> view(Template::Read("bench/cards", fmt::format(R"({{
            "name": "List", "rect": {{}}, "Canvas": {{}}, "CanvasScaler": {{}}, "children": [{{
                "name": "View", "rect": {{}}, "ScrollRect": {{ "Content": "./Content", "Vertical": false }},
                "RectMask2D": {{}}, "Image": {{}}, "children": [{{
                    "name": "Content", "rect": {{ "left": 0, "y": 0, "width": 100, "height": 400 }},
                    "LinearLayoutGroup": {{ "Spacing": 16 }}, "ContentSizeFitter": {{ "HorizontalFit": "PreferredSize" }},
                    "children": [{}] }}] }}] }})",
                                                                             cards)));
        _root = &Instantiate(view->Root());
    }
    ~Cards() {
        if (_root) Destroy(_root.Get());
        App::Pump();
    }
    void BackToStart() {
        auto& scroll = *_root->GetAllInChildren<ScrollRect>().front();
        scroll.StopMovement();
        scroll.SetHorizontalNormalisedPosition(0);
    }

private:
    Ref<SceneObject> _root;
};

}  // namespace

// What 20 frames take in which a finger moves a list of so many cards. It sees as many of them each time, of a short
// list, too.
double ScrollingOf(int cards) {
    Cards list(cards);
    App::Pump(20);
    return Measures::BestTimeOf(
        [&] {
            list.BackToStart();
            for (int i = 0; i < 20; ++i) {
                Devices::WriteTouch(0, i == 0 ? TouchPhase::Began : TouchPhase::Moved, {600 - i * 15, 300});
                App::Pump();
            }
            Devices::WriteTouch(0, TouchPhase::Ended, {600, 300});
            App::Pump();
        },
        200);
}

// There is no window: what counts is the work of the interface, not the pixels that a card, or a processor in place of
// one, fills with the result.
int main() {
    App::Start(&SetUpGame);
    Measures measures;
    measures.Report("scrolling a list of 300 cards to one of 10", 1.3, ScrollingOf(300) / ScrollingOf(10));
    {
        Screen screen(50);
        App::Pump(20);
        measures.Compare(
            "a frame with a still screen of 1,000 graphics to one that changes whole", 0.1, [] { App::Pump(20); },
            [&] {
                for (int i = 0; i < 20; ++i) screen.ChangeAll(), App::Pump();
            });
    }

    double first = 1e9, again = 1e9;
    for (int i = 0; i < 10; ++i) {
        Screen screen(50);
        first = std::min(first, Measures::BestTimeOf([] { Canvas::ForceUpdateAll(); }, 1));
        screen.ChangeAll();
        again = std::min(again, Measures::BestTimeOf([] { Canvas::ForceUpdateAll(); }, 1));
    }
    measures.Report("full new layout to the first one", 1, again / first);

    // 21 rectangles a row.
    Screen small(5), large(500);
    const auto layOut = [](Screen& screen) { screen.ChangeAll(), Canvas::ForceUpdateAll(); };
    layOut(small), layOut(large);
    measures.Compare(
        "layout of 10,000 rectangles to 100 times that of 100", 1.5, [&] { layOut(large); },
        [&] {
            for (int i = 0; i < 100; ++i) layOut(small);
        });
    return measures.Result();
}
