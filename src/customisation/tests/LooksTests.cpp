// The editors of the car's looks as players use them: what is tapped shows on the car, what is applied goes into the
// session.
#include "contracts/UnlockRequirement.h"
#include "customisation/checkout/CheckoutScreen.h"
#include "customisation/stance/StanceSelectScreens.h"
#include "customisation/tests/WorkFixture.h"
#include "engine/controls/Focus.h"
#include "store/CheckoutButton.h"
#include "store/EarnableItemList.h"
#include "ui/QvrToggle.h"

namespace {

using Kind = CustomiseHomeScreen::Result;
using Names = std::vector<std::string>;

// Opens the editors for paint, wheels, stance, neons and badges, tries items in them and compares
// two builds: Shown, which the car wears, and Applied, which the session holds. SetUp enters the
// room, waits for the car and begins the work, so both can be read from the first line of a test.
// Open starts at the home screen and presses its way to an editor; TapItem or OpenSlider then
// changes the try, and Press on the button at the end carries it into the session. Buttons are
// found by name and clicked directly, while the tests of keys go through the real focus. A test
// that opens several editors has to return to the home screen before the next Open.
class Looks : public WorkFixture {
protected:
    void SetUp() override {
        // The base sets up first, and the car must have spawned before the work begins, because
        // Shown reads the build from it.
        WorkFixture::SetUp();
        EnterRoom();
        Wait(state->WaitUntilCarSpawned());
        BeginWork();
    }

    // From the first screen through others, by the names of their buttons and of what those are in.
    void Open(Kind kind, const std::vector<Names>& ways = {}) {
        App::Pump(40);
        // The home screen must already be present; unlike Press, this does not wait for it.
        Scenes::FindFirst<CustomiseHomeScreen>()->OnActionSelected(kind);
        for (const auto& way : ways) Press(way);
        App::Pump(40);
    }
    // Names run from the outermost object to the button itself, and others may lie between them.
    // {"Rims", "Primary"} finds a Primary anywhere beneath Rims but not the one beneath Tyres. The
    // list may not be empty; the first match wins, and null means there is none.
    static Button* Find(const Names& names) {
        for (auto* button : Scenes::FindAll<Button>()) {
            auto name = names.rbegin();
            for (const auto* at = &button->Owner(); at && name != names.rend(); at = at->Parent())
                if (at->Name() == *name) ++name;
            // The button must bear the last name itself. Without this check a button lying
            // somewhere inside Primary would match as well, since the walk upwards passes through
            // it.
            if (button->Owner().Name() == names.back() && name == names.rend()) return button;
        }
        return nullptr;
    }
    static void Press(const Names& names) {
        App::Pump(60);
        // Waits for the button and looks it up afresh, so a press may follow directly on one that
        // changes the screen.
        Until([&] { return Find(names) != nullptr; });
        Find(names)->OnClick();
        App::Pump();
    }
    static void Answer(const std::string& option) {
        App::Pump(40);
        // Here OnClick hands out the callback, and the second pair of brackets calls it. If no
        // button bears the text nothing happens, and the expectation after it has to tell.
        for (const auto* button : Scenes::FindAll<QvrButton>())
            if (button->Text() == option) button->OnClick()();
        App::Pump(40);
    }
    static void TapItem(const std::string& id) {
        // Entries without a definition are passed over. It returns with the click, so the list is
        // not walked any further after the click may have changed it.
        for (const auto* entry : Scenes::FindAll<EarnableItemListEntry>())
            if (entry->EarnableDefinition() && entry->EarnableDefinition()->GetId() == id) return entry->OnClick();
        throw std::runtime_error("There is no " + id);
    }
    static Slider& OpenSlider() {
        // Takes the first slider directly inside an object called Sliders. What it stands for
        // depends on the editor: the hue for the base paint, the speed for a wheel that spins.
        for (auto* slider : Scenes::FindAll<Slider>())
            if (slider->Owner().Parent()->Name() == "Sliders") return *slider;
        throw std::runtime_error("There is no slider");
    }
    const CarBuild& Applied() const { return *Session().ModifiedBuild; }
    const CarBuild& Shown() const { return *state->GetCar()->CarBuild(); }
    // Without this the items are locked, and the editors offer ways to unlock them in place of the
    // button that applies.
    void GiveItems() { Wait(client->DebugGiveAllCarItems(OwnCar().CarDefinition)); }
};

template<class Item>
std::string Id(const Ref<Item>& item) {
    return item->GetId();
}

}  // namespace

TEST_F(Looks, WhatIsTriedShowsAndWhatIsAppliedStays) {
    GiveItems();
    const struct {
        Kind kind;
        std::vector<Names> ways;
        const char* item;
        // Lambdas without captures turn into this plain function pointer, so one reader serves
        // both Applied and Shown.
        std::string (*fitted)(const CarBuild&);
        const char* apply;
    } editors[] = {
        {Kind::BasePaint,
         {},
         "paint_chrome",
         [](auto& build) { return Id(build.BasePaint.PaintFinishDefinition); },
         "Apply"},
        {Kind::Wheels,
         {{"Rims", "Primary"}},
         "wheel_dish",
         [](auto& build) { return Id(build.Wheels.RearRims().WheelDefinition); },
         "Apply"},
        {Kind::Wheels,
         {{"Tyres", "Primary"}},
         "tyre_white",
         [](auto& build) { return Id(build.Wheels.RearTires().TireDefinition); },
         "Free"},
        {Kind::Wheels,
         {{"Paint", "Primary"}, {"Wheel", "Primary"}},
         "rim_matte",
         [](auto& build) { return Id(build.Wheels.RearPaint().RimPaint().PaintFinishDefinition); },
         "Apply"},
        {Kind::Stance,
         {{"Suspension"}},
         "susp_slam",
         [](auto& build) { return Id(build.Stance.SuspensionDefinition); },
         "Buy"},
        {Kind::Stance,
         {{"Camber"}},
         "camber_neg_l",
         [](auto& build) { return Id(build.Stance.CamberDefinition); },
         "Buy"},
        {Kind::Neons,
         {{"Layout"}},
         "neon_full",
         [](auto& build) { return Id(build.Neons.NeonLayoutDefinition); },
         "Apply"},
        {Kind::Neons,
         {{"Pulse"}},
         "pulse_chase",
         [](auto& build) { return Id(build.Neons.NeonPulseStyleDefinition); },
         "Apply"},
        {Kind::Neons,
         {{"Colours"}},
         "dual_tide",
         [](auto& build) { return Id(build.Neons.NeonDualColorStyleDefinition); },
         "Apply"},
    };
    // The session carries over from row to row, so later editors open on a car that already wears
    // what the earlier ones applied.
    for (const auto& [kind, ways, item, fitted, apply] : editors) {
        SCOPED_TRACE(item);
        const auto before = fitted(Applied());
        // An item that is fitted already would let the checks below pass without anything having
        // happened.
        ASSERT_NE(before, item);
        Open(kind, ways);
        TapItem(item);
        // Some items bring in the car anew, and Shown is compared once that has ended. The session
        // must still hold the old item at this point.
        Until([&] { return !state->IsSpawningCar(); });
        EXPECT_EQ(fitted(Shown()), item);
        EXPECT_EQ(fitted(Applied()), before);
        Press({apply});
        EXPECT_EQ(fitted(Applied()), item);
        while (!Scenes::FindFirst<CustomiseHomeScreen>()) GoBack();
        EXPECT_EQ(fitted(Shown()), item);
    }
}

TEST_F(Looks, BackTakesTheTryOffTheCar) {
    GiveItems();
    Open(Kind::Stance, {{"Suspension"}});
    TapItem("susp_slam");
    EXPECT_EQ(Id(Shown().Stance.SuspensionDefinition), "susp_slam");
    GoBack();
    // The car may need some frames to get its own part back, so this waits instead of checking at
    // once.
    Until([&] { return Id(Shown().Stance.SuspensionDefinition) == "susp_stock"; });
    EXPECT_FALSE(Session().HasChanges());
}

TEST_F(Looks, AColourThatIsDraggedShowsInTheSameFrame) {
    Open(Kind::BasePaint);
    OpenSlider().SetValue(0.25f);
    // One frame is all it gets, so a preview that came any later would fail here.
    App::Pump(1);
    EXPECT_NEAR(ColorHsv::FromColor(Shown().BasePaint.Color).h, 0.25f, 0.01f);
    Press({"Apply"});
    EXPECT_NEAR(ColorHsv::FromColor(Applied().BasePaint.Color).h, 0.25f, 0.01f);

    // What the next editor shows outlives the end of this one's preview.
    Open(Kind::Neons, {{"Layout"}});
    TapItem("neon_full");
    // Long enough for a late end of the paint's preview to show, were it to put the old look back
    // over the neons.
    App::Pump(200);
    EXPECT_EQ(Id(Shown().Neons.NeonLayoutDefinition), "neon_full");
}

TEST_F(Looks, ALockedItemIsFittedOnceItIsTheCars) {
    Open(Kind::BasePaint);
    TapItem("paint_chrome");
    App::Pump(40);
    EXPECT_FALSE(Find({"Apply"}));
    ASSERT_TRUE(Scenes::FindFirst<UnlockRequirement>());
    // Reports the unlocking directly. The item must be in the session right after it, with no
    // frame between and no press on Apply.
    Scenes::FindFirst<UnlockRequirement>()->OnItemUnlocked();
    EXPECT_EQ(Id(Applied().BasePaint.PaintFinishDefinition), "paint_chrome");
}

TEST_F(Looks, StylesOfNeonsSayThatNeonsComeFirst) {
    Open(Kind::Neons, {{"Pulse"}});
    TapItem("pulse_chase");
    App::Pump(40);
    EXPECT_TRUE(FindText("Get neons for this car first."));
}

TEST_F(Looks, KeysBeginOnTheChosenItemAndStayOnTheCards) {
    GiveItems();
    // The selection may sit on something inside the card, so the card is sought among the parents.
    // No selection at all counts as no.
    const auto isOnChosenCard = [] {
        const auto* selected = Focus::Selected();
        const auto* card = selected ? selected->Owner().GetInParents<EarnableItemListEntry>() : nullptr;
        return card && card->Selected();
    };
    for (const auto& [kind, way] : {std::pair{Kind::Wheels, Names{"Rims", "Primary"}}, {Kind::Neons, {"Layout"}}}) {
        Open(kind, {way});
        App::Pump(60);
        // The first arrow shows the selection, which must be on the chosen card. The next one
        // moves off it, and Enter chooses the card reached, so both agree again.
        Key("<Keyboard>/downArrow");
        EXPECT_TRUE(isOnChosenCard());
        Key("<Keyboard>/rightArrow");
        EXPECT_FALSE(isOnChosenCard());
        App::Pump(30);
        Key("<Keyboard>/enter");
        App::Pump(60);
        EXPECT_TRUE(isOnChosenCard());
        while (!Scenes::FindFirst<CustomiseHomeScreen>()) GoBack();
    }
}

TEST_F(Looks, KeysBeginWhereTheyLeftForAnEditor) {
    // An arrow key has to be pressed before the selection can be read; with nothing selected the
    // name is empty.
    const auto chosen = [this] {
        App::Pump(60);
        Key("<Keyboard>/leftArrow");
        return Focus::Selected() ? Focus::Selected()->Owner().Name() : "";
    };
    const auto choose = [&](const Names& names) {
        App::Pump(60);
        Focus::LeadTo(*Find(names));
        App::Pump(30);
        Key("<Keyboard>/enter");
    };
    choose({"Tuning"});
    choose({"Stance"});
    choose({"Camber"});
    Until([] { return Scenes::FindFirst<CamberSelectScreen>() != nullptr; });
    // Each step back must land on the button that led in: Camber inside the stance menu, then
    // Tuning on the home screen.
    GoBack();
    EXPECT_EQ(chosen(), "Camber");
    GoBack();
    EXPECT_EQ(chosen(), "Tuning") << "which is closed again";
}

// The bill is empty: nothing was changed, or it was changed back.
TEST_F(Looks, WhatIsAppliedAsItWasCostsNothing) {
    GiveItems();
    const struct {
        Kind kind;
        std::vector<Names> ways;
        std::string other;
    } editors[] = {
        {Kind::BasePaint, {}, "paint_chrome"},
        {Kind::Wheels, {{"Rims", "Primary"}}, "wheel_dish"},
        {Kind::Wheels, {{"Paint", "Primary"}, {"Wheel", "Primary"}}, "rim_matte"},
        {Kind::Wheels, {{"Tyres", "Primary"}}, "tyre_white"},
        {Kind::Stance, {{"Camber"}}, "camber_neg_l"},
        {Kind::Neons, {{"Layout"}}, "neon_full"},
        {Kind::Neons, {{"Colours"}}, "dual_tide"},
        {Kind::Badges, {}, ""},
    };
    for (const auto& [kind, ways, other] : editors) {
        // The kind goes into the trace too, because the row for the badges has no item to name it.
        SCOPED_TRACE(std::to_string(int(kind)) + other);
        Open(kind, ways);
        App::Pump(40);
        if (!other.empty()) {
            const auto entries = Scenes::FindAll<EarnableItemListEntry>();
            // The fitted item's id is read before anything is tapped, since afterwards another
            // entry is the selected one. Tapping the other and then this one leads back to the
            // start.
            const auto own = std::ranges::find_if(entries, &EarnableItemListEntry::Selected);
            const auto id = (*own)->EarnableDefinition()->GetId();
            TapItem(other), App::Pump(40), TapItem(id), App::Pump(40);
        }
        // Which of the three buttons is there depends on the editor and on what is chosen. There
        // may be none, as nothing differs, and that is fine too.
        for (const char* apply : {"Apply", "Free", "Buy"})
            if (Find({apply})) Press({apply});
        App::Pump(60);
        while (!Scenes::FindFirst<CustomiseHomeScreen>()) GoBack();
        EXPECT_FALSE(Session().HasChanges());
    }
}

// And not the item that has been there all the time.
TEST_F(Looks, TheBillNamesWhatChanged) {
    const auto initial = *Session().InitialBuild;
    // Changes a copy of the paint and sets it back with the same flag, so the caller alters one
    // property and the rest stays as it was.
    const auto paintWheels = [](CarBuild& build, auto change) {
        auto paint = build.Wheels.GetPaint(true);
        change(paint);
        build.Wheels.SetPaint(paint, true);
    };
    const auto paintCalipers = [&](CarBuild& build) {
        paintWheels(build, [](CarWheelPaint& paint) { paint.SetCaliperColor({0, 1, 0, 1}); });
    };
    const struct {
        std::function<void(CarBuild&)> change;
        std::string name;
    } cases[] = {
        {paintCalipers, "Calliper"},
        {[&](CarBuild& build) {
             paintWheels(build, [](CarWheelPaint& paint) {
                 // Keeps the finish and alters the colour alone, which the bill calls by its part
                 // and not by the name of the finish.
                 paint.SetSpokePaint({paint.SpokePaint().PaintFinishDefinition, {0, 1, 0, 1}});
             });
         },
         "Wheel paint"},
        {[](CarBuild& build) {
             auto rims = build.Wheels.GetRims(true);
             // The wheel stays the same and its size grows by 0.5, so the bill says Rims. A
             // different wheel, as in the next case, goes by its own name.
             rims.RimSize += 0.5f;
             build.Wheels.SetRims(rims, true);
         },
         "Rims"},
        {[&](CarBuild& build) {
             build.Wheels.SetRims(CarWheelRims::Stock(Get<WheelDefinition>("wheel_dish")), true);
             build.Wheels.SetTires({Get<TireDefinition>("tyre_white")}, true);
             paintCalipers(build);
         },
         "Deep Dish, Tyres and Calliper"},
        {[](CarBuild& build) { build.Neons.PrimaryColor = {0.5f, 1, 1, 1}; }, "Neon colours"},
        {[](CarBuild& build) { build.Neons.PulseIntensity = 0.1f; }, "Neon pulse"},
    };
    for (const auto& [change, name] : cases) {
        // Starts from the initial build again in each round, or the bill would also name the
        // changes of the cases before.
        auto build = initial;
        change(build);
        Session().UpdateBuild(build);
        Until([] { return Scenes::FindFirst<CheckoutButton>() != nullptr; });
        Scenes::FindFirst<CheckoutButton>()->OnClick();
        Until([] { return Scenes::FindFirst<CheckoutScreen>() != nullptr; });
        App::Pump(40);
        EXPECT_TRUE(FindText(name)) << name << " is not in " << Texts();
        GoBack();
        // The checkout must be gone and the home screen back, so that the next round does not find
        // the old bill.
        Until([] { return !Scenes::FindFirst<CheckoutScreen>() && Scenes::FindFirst<CustomiseHomeScreen>(); });
    }
}

TEST_F(Looks, SpinnersGetASpeedAndSlidersKeepTheCar) {
    GiveItems();
    Open(Kind::Wheels, {{"Rims", "Primary"}});
    EXPECT_FALSE(FindText("Speed"));
    int spawned = 0;
    // Counts how often the car is brought in. A new wheel does so once; dragging the speed must
    // leave the count at 1.
    state->CarSpawned.Add(state.get(), [&](const auto&, const auto&) { ++spawned; });
    TapItem("wheel_carousel");
    Until([&] { return spawned == 1; });
    EXPECT_TRUE(FindText("Speed"));
    OpenSlider().SetValue(0.5f);
    App::Pump(60);
    EXPECT_EQ(spawned, 1);
    const auto& rims = Shown().Wheels.FrontRims();
    EXPECT_EQ(rims.SpinnerSpeed, 0.5f);
    // The speed has a field of its own, and setting it leaves the size of the rim at 0.5.
    EXPECT_EQ(rims.RimSize, 0.5f);
}

// What is fitted can only be applied once its colour is another one, and without light there is nothing to adjust.
TEST_F(Looks, NeonsThatGoOffTakeTheirStylesWithThem) {
    GiveItems();
    Open(Kind::Neons, {{"Layout"}});
    EXPECT_FALSE(Find({"Apply"}));
    TapItem("neon_full");
    Press({"Apply"});
    Press({"Colours"});
    App::Pump(40);
    TapItem("dual_split");
    Press({"Apply"});
    Press({"Layout"});
    App::Pump(40);
    EXPECT_FALSE(Find({"Apply"}));
    // With neon_full fitted the colour is the one thing left to change, and moving the hue to 0.9
    // brings the button back.
    OpenSlider().SetValue(0.9f);
    App::Pump(2);
    EXPECT_TRUE(Find({"Apply"}));
    TapItem("neon_off");
    App::Pump(40);
    EXPECT_FALSE(FindText("Hue"));
    Press({"Apply"});
    // Nobody touched the style of colours here: dual_split was applied before, and applying
    // neon_off resets it.
    EXPECT_EQ(Id(Applied().Neons.NeonDualColorStyleDefinition), "dual_none");
}

// Linking axles that differ asks which one stays; whatever is linked or not lies in the session at once.
TEST_F(Looks, AxlesAreLinkedAsThePlayerChooses) {
    GiveItems();
    const auto tyres = [&](bool front) { return Id(Applied().Wheels.GetTires(front).TireDefinition); };
    Open(Kind::Wheels);
    Press({"Tyres", "Unlink"});
    EXPECT_FALSE(Applied().Wheels.TiresLinked());
    Press({"Tyres", "Link"});  // alike: no question
    EXPECT_TRUE(Applied().Wheels.TiresLinked());
    Press({"Tyres", "Unlink"});
    // Secondary is the rear axle while they are unlinked, so white goes there and the front keeps
    // tyre_road.
    Press({"Tyres", "Secondary"});
    App::Pump(60);
    TapItem("tyre_white");
    Press({"Free"});
    EXPECT_EQ(tyres(true), "tyre_road");
    EXPECT_EQ(tyres(false), "tyre_white");
    // The axles differ now, so linking asks. Cancel leaves them apart, and Rear copies the white
    // tyre to the front.
    Press({"Tyres", "Link"});
    Answer("Cancel");
    EXPECT_FALSE(Applied().Wheels.TiresLinked());
    Press({"Tyres", "Link"});
    Answer("Rear");
    EXPECT_EQ(tyres(true), "tyre_white");
}

TEST_F(Looks, BadgesAreSwitchedByTheirPlace) {
    Open(Kind::Badges);
    EXPECT_TRUE(FindText("No badge here"));
    // The toggles are told apart by the object they lie in. Switching the one at the side shows on
    // the car at once, reaches the session with Apply, and leaves the front badge alone.
    for (auto* toggle : Scenes::FindAll<QvrToggle>())
        if (toggle->Owner().Parent()->Name() == "Side") toggle->SetState(false, false);
    EXPECT_FALSE(Shown().Badges.SideBadges());
    EXPECT_TRUE(Applied().Badges.SideBadges());
    Press({"Apply"});
    EXPECT_FALSE(Applied().Badges.SideBadges());
    EXPECT_TRUE(Applied().Badges.FrontBadges());
}
