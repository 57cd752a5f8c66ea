/*
 * Checks how interface rectangles, layout groups, size fitters and labels arrive at their sizes,
 * using small scenes built from JSON fields. Tests of groups change components, run App::Pump and
 * then read the outcome through PlaceOf. Tests of plain rectangles and of labels read straight
 * after a change, with no pump between. The text fixture builds on the layout one and compares the
 * lines, glyphs and visible text of a label. Most expected numbers follow from the sizes set at
 * the top of each test.
 */
#include "engine/glyphs/TextLayout.h"
#include "engine/tests/InterfaceFixture.h"
#include "engine/ui/Fitters.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/LayoutGroup.h"

namespace {

class Layouts : public InterfaceFixture {
protected:
    // The 10 by 10 rectangle is just a start that the parent's group overwrites. A flexible value
    // of -1 claims no share of spare room, so such a child stays at its preferred size when there
    // is space enough.
    SceneObject& AddSized(SceneObject& parent, Vec2 preferred, Vec2 flexible = Vec2{-1}) {
        auto& child = Add(&parent, "child", R"({"width":10,"height":10})");
        auto& element = child.AddComponent<LayoutElement>();
        for (int axis = 0; axis < 2; ++axis) {
            element.SetPreferred(axis, preferred[axis]);
            element.SetFlexible(axis, flexible[axis]);
        }
        return child;
    }
    // From the parent's upper left corner.
    static Rect PlaceOf(const SceneObject& child) {
        const auto& rectangle = *child.GetComponent<RectTransform>();
        // Rectangles have their origin at the bottom with y going up, so the distance from the top
        // is the parent's top minus the child's. The child needs a RectTransform and a parent
        // rectangle, as both are dereferenced.
        const Rect in = rectangle.RectIn(*rectangle.ParentRect()), parent = rectangle.ParentRect()->GetRect();
        return {in.x - parent.x, parent.Top() - in.Top(), in.width, in.height};
    }
    template<class T>
    T& With(SceneObject& object, const char* fields) {
        auto& component = object.AddComponent<T>();
        ContentInput input;
        input.Read(component, ParseJson(fields));
        return component;
    }
};

TEST_F(Layouts, RowsShareTheirSpareRoomAndRowsInColumnsFollow) {
    auto& column = Add(nullptr, "column", R"({"left":0,"top":0,"width":500,"height":400})");
    With<LinearLayoutGroup>(column, R"({"Direction":"Vertical","Spacing":10,"Padding":{"Left":20,"Top":5}})");
    auto& row = Add(&column, "row");
    With<LinearLayoutGroup>(row, R"({"Spacing":30,"ChildAlignment":"MiddleLeft"})");
    auto &a = AddSized(row, {100, 40}), &b = AddSized(row, {50, 80}, {1, -1}), &below = AddSized(column, {60, 20});
    // The row now has two sources of size: the group derives its height from the children, and
    // this element makes it take the column's spare width, 500 - 20 = 480.
    row.AddComponent<LayoutElement>().SetFlexible(0, 1);
    App::Pump();
    // The height of 80 is that of the tallest child, b. In it, a is centred at (80 - 40) / 2 = 20.
    // Then b starts at 100 + 30 = 130 and takes the remaining 350, and the next item of the column
    // lies at 5 + 80 + 10 = 95.
    EXPECT_EQ(PlaceOf(row), (Rect{20, 5, 480, 80}));
    EXPECT_EQ(PlaceOf(a), (Rect{0, 20, 100, 40}));
    EXPECT_EQ(PlaceOf(b), (Rect{130, 0, 350, 80}));
    EXPECT_EQ(PlaceOf(below), (Rect{20, 95, 60, 20}));

    // The new height has to travel up through the row to the column: 5 + 200 + 10 = 215. The
    // changed sibling index puts b first, hence its x of 0.
    a.GetComponent<LayoutElement>()->SetPreferred(1, 200);
    a.SetSiblingIndex(1);
    App::Pump();
    EXPECT_EQ(PlaceOf(below).y, 215);
    EXPECT_EQ(PlaceOf(b).x, 0);
    Destroy(&b);
    a.GetComponent<LayoutElement>()->SetIgnoreLayout(true);
    App::Pump();
    // The row has no height left but is still an item of the column, so the spacing after it
    // remains: 5 + 0 + 10.
    EXPECT_EQ(PlaceOf(below).y, 15) << "what is gone or ignored takes no room";
}

TEST_F(Layouts, ColumnsOfARowThatIsTooNarrowGiveWayTogether) {
    auto& row = Add(nullptr, "row", R"({"left":0,"top":0,"width":200,"height":100})");
    row.AddComponent<LinearLayoutGroup>();
    auto &a = AddSized(row, {200, 10}), &b = AddSized(row, {100, 10});
    b.GetComponent<LayoutElement>()->SetMin(0, 50);
    App::Pump();
    // Only b has a minimum, so 200 - 50 = 150 is left to hand out against wishes of 200 + 50 = 250
    // above the minima. Each gets 150 / 250 = 0.6 of its wish: a 120, and b 50 + 30 = 80.
    EXPECT_NEAR(PlaceOf(a).width, 120, 0.01f);  // 150 of the 250 above the minima
    EXPECT_NEAR(PlaceOf(b).width, 80, 0.01f);
}

TEST_F(Layouts, GridsFillLinesFromAnyCorner) {
    auto& grid = Add(nullptr, "grid", R"({"left":0,"top":0,"width":340,"height":300})");
    With<GridLayoutGroup>(grid, R"({"CellSize":[100,50],"Spacing":[10,10],"ChildAlignment":"LowerRight"})");
    std::vector<SceneObject*> cells;
    for (int i = 0; i < 5; ++i) cells.push_back(&AddSized(grid, {1, 1}));
    App::Pump();
    EXPECT_EQ(PlaceOf(*cells[0]), (Rect{20, 190, 100, 50}));
    EXPECT_EQ(PlaceOf(*cells[4]), (Rect{130, 250, 100, 50}));
    auto& group = *grid.GetComponent<GridLayoutGroup>();
    group.SetConstraintMode(GridLayoutGroup::Constraint::FixedRowCount);
    group.SetConstraintCount(0);
    App::Pump();
    // A row count of zero behaves as one row, so the preferred height is that of a single cell.
    EXPECT_EQ(group.Preferred(1), 50);
}

TEST_F(Layouts, TextDecidesAboutSizesAndLinesFollowTheWidth) {
    auto& panel = Add(nullptr, "panel", R"({"left":0,"top":0,"width":300,"height":10})");
    With<LinearLayoutGroup>(panel, R"({"Direction":"Vertical","ExpandsWidth":true})");
    With<ContentSizeFitter>(panel, R"({"VerticalFit":"PreferredSize"})");
    auto& label = With<Label>(Add(&panel, "text"), R"({"Size":20,"LineHeight":1.5,"Wraps":true})");
    label.SetText("Reach the finish before your rival, and keep your nitro for the bridge.");
    App::Pump();
    const auto lines = label.Layout().Lines().size();
    EXPECT_GE(lines, 3u);
    // One line takes 20 * 1.5 = 30. The fitter replaces the height of 10 given above, and since
    // wrapping depends on the width, the width must be settled before the height.
    EXPECT_NEAR(panel.GetComponent<RectTransform>()->Size().y, float(lines) * 30, 0.01f);
    panel.GetComponent<RectTransform>()->SetSize(0, 1000);
    App::Pump();
    EXPECT_NEAR(panel.GetComponent<RectTransform>()->Size().y, 30, 0.01f);
}

TEST_F(Layouts, RectanglesKeepTheirDistancesAndAnimationsStandBesideThem) {
    auto& parent = Add(nullptr, "parent", R"({"left":100,"top":100,"width":400,"height":200})");
    auto& corner = Add(&parent, "corner", R"({"right":10,"bottom":20,"width":50,"height":30})");
    auto& bar = Add(&parent, "bar", R"({"left":10,"right":30,"top":5,"height":20})");
    // Distances to the right and bottom edges fix the place: 400 - 10 - 50 = 340 and 200 - 20 - 30
    // = 150. After the parent grows they still hold, while the bar, tied to both sides, stretches
    // to 600 - 10 - 30 = 560.
    EXPECT_EQ(PlaceOf(corner), (Rect{340, 150, 50, 30}));
    parent.GetComponent<RectTransform>()->SetSize({600, 300});
    EXPECT_EQ(PlaceOf(corner), (Rect{540, 250, 50, 30}));
    EXPECT_EQ(PlaceOf(bar), (Rect{10, 5, 560, 20}));
    Place(bar, R"({"width":100})");
    // A width without left or right centres the bar: (600 - 100) / 2 = 250. The vertical fields,
    // not mentioned, stay as they were, just as the width survives the next call.
    EXPECT_EQ(PlaceOf(bar), (Rect{250, 5, 100, 20}));
    Place(bar, R"({"left":7})");
    EXPECT_EQ(PlaceOf(bar), (Rect{7, 5, 100, 20}));

    bar.GetComponent<RectTransform>()->SetShift({0, -40});
    // Shifts count upwards, so -40 moves the bar down from 5 to 45.
    EXPECT_EQ(PlaceOf(bar), (Rect{7, 45, 100, 20}));
    const Vec3 place = bar.Position();
    // Passing true keeps the world position across the change of parent.
    bar.SetParent(&canvas->Owner(), true);
    EXPECT_LT(glm::distance(bar.Position(), place), 1e-3f);
    bar.SetPosition({700, 500, 0});
    canvas->Owner().SetLocalScale(Vec3{1});
    EXPECT_LT(glm::distance(bar.Position(), Vec3(700, 500, 0)), 1e-3f) << "a position of the world is a pixel";
}

// --------------------------------------------------------------------------------------------------------------- texts

class Texts : public Layouts {
protected:
    Label& Write(const char* text, float width, const char* fields = "{}") {
        auto& object = Add(nullptr, "text", R"({"left":0,"top":0,"height":60,"width":)" + std::to_string(width) + "}");
        auto& label = With<Label>(object, fields);
        label.SetText(text);
        return label;
    }
    // Reads the laid out characters back line by line, including the space at which a line broke.
    // Each character is narrowed to a char, so this suits ASCII text alone.
    static std::vector<std::string> Lines(Label& label) {
        std::vector<std::string> lines;
        for (const auto& line : label.Layout().Lines()) {
            std::string text;
            for (int i = line.begin; i < line.end; ++i) text += char(label.Layout().Text().text[std::size_t(i)]);
            lines.push_back(text);
        }
        return lines;
    }
};

TEST_F(Texts, MarksChangeTheLookAndWhatPlayersWriteStaysLiteral) {
    auto& label = Write("", 900);
    // A mark that is unknown or has an unusable value stays visible as typed, whereas a surplus
    // closing mark of a known kind disappears. Text passed through Literal shows its marks as
    // letters, and control characters in it are dropped.
    const std::pair<std::string, const char*> cases[] = {
        {"<color=#FF0000>red</color> <size=50%>small</size>", "red small"},
        {"a <link=profile>b</link> c", "a b c"},
        {"<noparse><b></noparse></b>x", "<b>x"},
        {"3 < 4 and <unknown> stay", "3 < 4 and <unknown> stay"},
        {"<size=oops>x", "<size=oops>x"},
        {"<alpha=#80>half</alpha></alpha> <alpha>", "half <alpha>"},
        {"רוכב הלילה", "רוכב הלילה"},  // from right to left
        {Label::Literal("<color=#00FF00>dev</color>") + "<b>!</b>", "<color=#00FF00>dev</color>!"},
        {Label::Literal("\x03<b>forged</b>\x02"), "<b>forged</b>"},
    };
    for (const auto& [source, wanted] : cases) {
        label.SetText(source);
        EXPECT_EQ(label.VisibleText(), wanted);
    }
    label.SetText("go <link=shop>there</link>");
    // Index 5 lies inside "there" whether or not the space has a glyph of its own. The points
    // tested are 30 below the top, the middle of the label's height of 60.
    const auto& there = label.Layout().Glyphs()[5];
    EXPECT_EQ(label.LinkAt({there.position.x + 2, 1080 - 30}), "shop");
    EXPECT_EQ(label.LinkAt({2, 1080 - 30}), "");
}

TEST_F(Texts, CentredLinesAreEvenAndWordsStayWhole) {
    const char* words = "Sign it, drive it, and get paid for it";
    auto& left = Write(words, 2000, R"({"Size":30,"Wraps":true})");
    auto& centred = Write(words, 2000, R"({"Size":30,"Wraps":true,"Alignment":"MiddleCentre"})");
    const float full = left.Preferred(0);
    // Both labels hold the same words at the same size, so one measured width serves for both. At
    // 0.85 of it the left one fills its first line and leaves "for it", while the centred one
    // breaks earlier to even out its two lines.
    for (auto* label : {&left, &centred}) label->Rectangle().SetSize(0, full * 0.85f);
    EXPECT_EQ(Lines(left).back(), "for it");
    EXPECT_EQ(Lines(centred), (std::vector<std::string>{"Sign it, drive it, ", "and get paid for it"}));

    auto& narrow = Write("Para-choque traseiro", 2000, R"({"Size":30,"ShrinksTo":0.9,"Wraps":true,"MaxLines":2})");
    // At the smallest scale a line holds 0.45 / 0.9 = half of the whole text, which is tight for
    // two lines; the last word must still not be split.
    narrow.Rectangle().SetSize(0, narrow.Preferred(0) * 0.45f);
    EXPECT_EQ(Lines(narrow).back(), "traseiro");
    narrow.SetAlignment(ChildAlignment::MiddleCentre);
    EXPECT_EQ(Lines(narrow).back(), "traseiro");
}

TEST_F(Texts, LongOnesShrinkThenWrapThenEndInAnEllipsis) {
    const char* fields = R"({"Size":30,"ShrinksTo":0.8,"Wraps":true,"MaxLines":2,"Overflow":"Ellipsis"})";
    auto& label = Write("Show the whole garage", 2000, fields);
    // Taken while the label is 2000 wide, so these are the unshrunk width and letter size that the
    // later steps are measured against.
    const float full = label.Preferred(0), size = label.Layout().Glyphs()[0].size;
    auto& rectangle = label.Rectangle();
    rectangle.SetSize(0, full * 0.9f);
    EXPECT_EQ(label.Layout().Lines().size(), 1u);
    EXPECT_NEAR(label.Layout().Glyphs()[0].size, size * 0.9f, 0.1f);
    // Fitting one line would need a scale of 0.6, below the limit of 0.8, so the text wraps.
    rectangle.SetSize(0, full * 0.6f);
    EXPECT_EQ(Lines(label), (std::vector<std::string>{"Show the whole ", "garage"}));
    EXPECT_NEAR(label.Layout().Glyphs()[0].size, size * 0.8f, 0.1f);
    rectangle.SetSize(1, 90);
    EXPECT_EQ(label.Layout().Lines().size(), 2u);
    EXPECT_EQ(label.Layout().Glyphs()[0].size, size) << "small letters that save no line";
    // Even at 0.8 a line holds 0.3 / 0.8 = 0.375 of the text, so two lines cannot carry it all and
    // the end is cut.
    rectangle.SetSize(0, full * 0.3f);
    EXPECT_EQ(label.Layout().Lines().size(), 2u);
    for (const auto& line : label.Layout().Lines()) EXPECT_LE(line.width, full * 0.3f + 0.5f);
}

TEST_F(Texts, DigitsOfRunningNumbersKeepTheirPlacesAndEveryLanguageHasItsLetters) {
    auto& label = Write("", 900, R"({"IsRunning":true,"Style":"Display"})");
    const auto lastPlace = [&](const char* text) {
        label.SetText(text);
        const auto& last = label.Layout().Glyphs().back();
        // Taking off the glyph's own offset leaves the place it was set at, which can be compared
        // between digits of different shapes.
        return last.position.x - last.offset.x;
    };
    EXPECT_EQ(lastPlace("01:11.111"), lastPlace("08:44.960"));
    EXPECT_EQ(lastPlace("👍🏽!"), lastPlace("👍!")) << "pictures have one colour";
    for (const char* text : {"Ночной заезд", "Żółta", "夜のレース開始", "심야 레이스", "午夜街头竞速", "Größe ç ñ ê",
                             "سباق، الليلة؟", "מרוץ לילה", "แข่งคืนนี้", "रात की दौड़"}) {
        label.SetText(text);
        for (const auto& glyph : label.Layout().Glyphs()) EXPECT_NE(glyph.number, 0u) << text;
    }
}

// What one player writes turns nothing beside it, and its first words stand on its first line.
TEST_F(Texts, WritingFromRightToLeftIsTurnedRoundWithinItsPiece) {
    auto& label = Write("", 900, R"({"Wraps":true})");
    label.SetText("Mio " + Label::Literal("שלום 42!") + " Join?");
    const auto placeOf = [&](char16_t letter) {
        const auto& layout = label.Layout();
        const int character = int(layout.Text().text.find(letter));
        // Finds the glyph through the index of its character in the text. The letter must occur
        // there and have a glyph, as the result is dereferenced; with repeated letters the first
        // one counts.
        return std::ranges::find(layout.Glyphs(), character, &TextLayout::Glyph::character)->position;
    };
    // Expected order from left to right. The Hebrew piece runs backwards, with its "!" at the left
    // end, but the digits 42 keep their own order and the Latin words stay on their sides.
    const char16_t seen[] = {u'M', u'!', u'4', u'2', u'ם', u'ש', u'J'};
    for (std::size_t i = 1; i < std::size(seen); ++i) EXPECT_LT(placeOf(seen[i - 1]).x, placeOf(seen[i]).x) << i;

    label.Rectangle().SetSize(0, 120);
    label.SetText("שלום לכולם הערב");
    EXPECT_GT(placeOf(u'ש').y, placeOf(u'ע').y);
}

}  // namespace
