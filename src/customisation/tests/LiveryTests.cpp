// The livery as players make it: fingers on the list and on the car. What comes of it stands in the session.
#include "cars/visuals/livery/DecalProjector.h"
#include "customisation/checkout/CheckoutScreen.h"
#include "customisation/livery/DecalLayerEditScreen.h"
#include "customisation/livery/DecalLayerListScreen.h"
#include "customisation/livery/DecalPickerEntries.h"
#include "customisation/tests/WorkFixture.h"
#include "model/metagame/LiveryData.h"
#include "store/CheckoutButton.h"

namespace {

// Drives the livery screens by taps, drags, keys and the wheel, then compares what the session,
// the car and the local storage hold. Begin puts known decals into the session, starts the work
// and waits for the list of layers; OpenLayer goes on to the editor, where Touch, Drag and
// DragForward act on screen positions. Layers reads the session's modified build, SavedLayer the
// stored one, and Order sets session and car side by side. Begin has to come first, because the
// other helpers rely on the session and screens it brings about. Layer ids are made from decal
// names, which lets a test find a row and tell an original from its copy.
class LiveryWork : public WorkFixture {
protected:
    // On a livery of these decals, the first one beneath all others; none: that of the factory.
    void Begin(const std::vector<const char*>& decals) {
        // Both lessons are completed before the room is entered, so the screens meet a player who
        // has already had them.
        const auto& lessons = GameDatabase::First<LiveryData>();
        Wait(client->CompleteTutorialStep(lessons.DecalLayersInstructions));
        Wait(client->CompleteTutorialStep(lessons.DecalEditInstructions));
        EnterRoom();
        auto build = OwnCar().Build();
        // With no names given the factory's layers stay. Otherwise they have to go, or Order would
        // list them beside the test's own.
        if (!decals.empty()) build.DecalLayers.clear();
        // The place in the vector is the order of drawing, so {"dc_disc", "dc_star"} lays the star
        // over the disc. Names should differ: the same name twice gives two layers one id, and Row
        // returns the first it meets.
        for (const char* decal : decals)
            build.DecalLayers.push_back({.LayerId = Uuid(decal),
                                         .DecalDefinition = Get<DecalDefinition>(decal),
                                         .Categories = DecalCategory::AnyNonWindow,
                                         .Color = {1, 1, 1, 1},
                                         .Position = {1, 0.5f, 0},
                                         .Rotation = {0, 270, 0},
                                         .Scale = {1, 1, 2.5f}});
        // The session starts from the car's own build and receives the decals as a change on top,
        // so InitialBuild and ModifiedBuild differ from the outset when decals are given. Tests
        // that need no difference set InitialBuild themselves.
        Session().StartCustomising(OwnCar().Build());
        Session().UpdateBuild(build);
        BeginWork();
        Screen<CustomiseHomeScreen>().OnActionSelected(CustomiseHomeScreen::Result::Livery);
        Screen<DecalLayerListScreen>();
    }
    // A reference into the session's build: take it after the last step that changes the layers,
    // and copy a layer that is to serve as the state before.
    const std::vector<DecalLayer>& Layers() const { return Session().ModifiedBuild->DecalLayers; }
    // What the next start of the game finds.
    DecalLayer SavedLayer() const {
        // Reads the stored state by its key instead of asking the session, so a change that was
        // never written shows up here. It takes the last layer, the topmost, and needs at least
        // one.
        return client->LocalStorage()
            .LoadOrCreate<CustomisationState>("CustomisationSession.v2")
            .Data.ModifiedBuild->DecalLayers.back();
    }

    // Once it has come to rest.
    template<class T>
    T& Screen() {
        // The screen is looked up again after the 80 frames, since the one found first need not be
        // the one that is there at the end.
        Until([] { return Scenes::FindFirst<T>() != nullptr; });
        App::Pump(80);
        return *Scenes::FindFirst<T>();
    }
    DecalLayerEditScreen& OpenLayer(const char* decal) {
        Tap(MiddleOf(Row(decal).Owner()));
        return Screen<DecalLayerEditScreen>();
    }
    static DecalLayerListEntry& Row(const char* decal) {
        for (auto* row : Scenes::FindAll<DecalLayerListEntry>())
            if (row->LayerId() == Uuid(decal)) return *row;
        throw std::runtime_error(std::string("There is no row of ") + decal);
    }
    static SceneObject& Part(const char* path) {
        // Paths start at the editor's own object, so an editor must be open. A wrong path throws
        // with its name instead of failing later on a null.
        auto* found = Scenes::FindFirst<DecalLayerEditScreen>()->Owner().FindChild(path);
        return found ? *found : throw std::runtime_error(std::string("The editor has no ") + path);
    }
    void DragForward() {  // by one inch, on the side that the editor begins with
        // A drag of 160 pixels along x shifts the decal by about 0.35 in z, the figure that the
        // tests below expect.
        const Vec2 middle = MiddleOf(Part("Shade/Frame/Turned/Size"));
        Drag(middle, middle + Vec2(160, 0));
    }
    void Touch(const char* path) { Tap(MiddleOf(Part(path))), App::Pump(30); }
    void Drag(Vec2 from, Vec2 to) {
        Press(from), App::Pump();
        // Ten even moves, 16 pixels each for a drag of 160, so that the screen sees a finger
        // travelling and not a jump. The frames around them let the press, the last move and the
        // release be handled one after the other.
        for (int step = 1; step <= 10; ++step) Move(glm::mix(from, to, float(step) / 10));
        App::Pump(2), Release(to), App::Pump(2);
    }

    // The decals in the order of drawing: in the session, then on the car where it shows others.
    std::string Order() const {
        // The first three characters, "dc_", are cut off and each name ends in a space, hence
        // "disc star " with a space at the end. If the car shows other decals or another order,
        // the result names both, and no plain expectation matches it.
        std::string inBuild, onCar;
        for (const auto& layer : Layers()) inBuild += layer.DecalDefinition->GetId().substr(3) + " ";
        for (const auto* projector : state->GetCar()->Owner().GetAllInChildren<DecalProjector>())
            onCar += projector->DecalDefinition()->GetId().substr(3) + " ";
        return inBuild == onCar ? inBuild : inBuild + "but on the car " + onCar;
    }
};

}  // namespace

TEST_F(LiveryWork, LayersAreSortedCopiedAndDeletedByDragging) {
    Begin({"dc_disc", "dc_star", "dc_flame"});
    auto& list = Screen<DecalLayerListScreen>();
    const auto zone = [&](const char* name) {
        return MiddleOf(*list.Owner().FindChild(std::string("Safe/Zones/") + name));
    };
    // The target is worked out before the drag starts, from where the row lies then. The 60 frames
    // afterwards let the list settle, as the next call measures the rows anew.
    const auto drop = [&](const char* decal, Vec2 place) { Drag(Row(decal).DraggingPosition(), place), App::Pump(60); };
    // Rows are taken as 128 high and y grows upwards. 0.4 rows is 51 pixels, too little to change
    // places; 2.6 rows is 333 pixels and brings the top row of three to the bottom.
    const auto at = [&](const char* decal, float rowsBelow) {
        return Vec2(Row(decal).DraggingPosition()) - Vec2(0, 128 * rowsBelow);
    };
    EXPECT_EQ(Order(), "disc star flame ");
    drop("dc_flame", at("dc_flame", 0.4f));
    EXPECT_EQ(Order(), "disc star flame ") << "it has not left its place";
    drop("dc_flame", at("dc_flame", 2.6f));
    EXPECT_EQ(Order(), "flame disc star ");
    // The copy goes in at index 1 and pushes the original to index 2. Deleting the row with the
    // original's id therefore leaves a disc whose id is another one.
    drop("dc_disc", zone("Copy"));
    EXPECT_EQ(Order(), "flame disc disc star ");
    EXPECT_EQ(Layers()[2].LayerId, Uuid("dc_disc")) << "the copy lies beneath";
    drop("dc_disc", zone("Delete"));
    EXPECT_EQ(Order(), "flame disc star ");
    EXPECT_NE(Layers()[1].LayerId, Uuid("dc_disc"));
}

TEST_F(LiveryWork, FingersMoveTurnAndSizeADecal) {
    Begin({"dc_disc"});
    // A copy by value, since the layer in the session changes while the editor works.
    const DecalLayer before = Layers().front();
    OpenLayer("dc_disc");
    const Vec2 middle = MiddleOf(Part("Shade/Frame/Turned/Size"));
    const auto handle = [](const char* name) {
        return MiddleOf(Part((std::string("Shade/Frame/Turned/Size/") + name).c_str()));
    };
    DragForward();  // to the right of who looks at this side
    // Twice as far from the centre means twice the width, so Scale.x goes from 1 to 2.
    Drag(handle("Width"), middle + (handle("Width") - middle) * 2.0f);
    App::Pump(120);
    // Turning (x, y) by a quarter gives (-y, x). The factor 1.02 also pulls the corner a little
    // outwards, which sizes both axes: 2 becomes 2.04 in x and 1 becomes 1.02 in y.
    const Vec2 corner = handle("Turn") - middle;
    Drag(handle("Turn"), middle + Vec2(-corner.y, corner.x) * 1.02f);  // a quarter, nearly exact
    // Taken at the pivot itself, a handle has no measure: the size stays.
    App::Pump(120);
    Part("Shade/Frame/Turned/Size/Height").SetPosition(Vec3(middle, 0));
    Drag(middle, middle + Vec2(0, 200));
    Touch("Safe/Bottom/Update");
    // The list coming back shows that the update has gone through; the session is read after that.
    Screen<DecalLayerListScreen>();

    const auto& layer = Layers().front();
    EXPECT_EQ(layer.LayerId, before.LayerId);
    EXPECT_NEAR(layer.Position.z - before.Position.z, 0.35f, 0.01f);
    EXPECT_NEAR(layer.Scale.x, 2 * 1.02f, 0.05f);
    EXPECT_NEAR(layer.Scale.y, 1.02f, 0.03f);
    EXPECT_NEAR(layer.Rotation.z, 90, 0.01f);
}

TEST_F(LiveryWork, ArrowsMoveADecalAndTheWheelSizesIt) {
    Begin({"dc_disc"});
    const DecalLayer before = Layers().front();
    OpenLayer("dc_disc");
    const Vec2 middle = MiddleOf(Part("Shade/Frame/Turned/Size"));
    Tap(middle);
    Key("<Keyboard>/rightArrow");  // which shows where it is
    // Ten presses of 0.01 each make the 0.1 expected below.
    for (int i = 0; i < 10; ++i) Key("<Keyboard>/rightArrow");
    // The pointer is put over the decal before the wheel turns. Two notches multiply the size by
    // 1.05 each, giving 1.1025.
    Devices::WritePointer(middle);
    Devices::WriteScroll({0, 2});
    App::Pump(30);
    Touch("Safe/Bottom/Update");
    Screen<DecalLayerListScreen>();
    EXPECT_NEAR(Layers().front().Position.z - before.Position.z, 0.1f, 0.01f);
    EXPECT_NEAR(Layers().front().Scale.x, 1.05f * 1.05f, 0.01f);
}

TEST_F(LiveryWork, KeysTakeHoldOfTheHandlesOfADecal) {
    Begin({"dc_disc"});
    const DecalLayer before = Layers().front();
    OpenLayer("dc_disc");
    const auto lead = [](const char* handle) {
        Focus::LeadTo(*Part((std::string("Shade/Frame/Turned/Size/") + handle).c_str()).GetComponent<Selectable>());
    };
    // Enter takes hold of the handle, the arrows then change the decal, and a second Enter lets
    // go. Outside such a pair an arrow leads to the next handle, as the step from Move to Width
    // shows.
    const auto press = [this](const char* arrow, int times) {
        Key("<Keyboard>/enter");
        for (int i = 0; i < times; ++i) Key(arrow);
        Key("<Keyboard>/enter");
    };
    lead("Move");
    press("<Keyboard>/leftArrow", 3);
    Key("<Keyboard>/rightArrow");
    EXPECT_EQ(&Focus::Selected()->Owner(), &Part("Shade/Frame/Turned/Size/Width")) << "what is let go stays";
    press("<Keyboard>/rightArrow", 2);
    lead("Height");
    press("<Keyboard>/downArrow", 1);
    lead("Turn");
    // Eighteen presses of 5 degrees make 90 clockwise, which reads as 270. The arrow up then sizes
    // both axes by 1.05: the width reaches 1.05 cubed, and the height, divided by 1.05 before,
    // returns to 1.
    press("<Keyboard>/rightArrow", 18);
    press("<Keyboard>/upArrow", 1);
    // Takes hold once more so that the button for the way back has something to let go of. The
    // arrow after it must not size the decal, or Scale.x would come to 1.05 to the fourth.
    Key("<Keyboard>/enter");
    App::Pump(60);
    Key("<Gamepad>/buttonEast");
    Key("<Keyboard>/upArrow");
    App::Pump(60);
    ASSERT_TRUE(Scenes::FindFirst<DecalLayerEditScreen>()) << "the way back lets go first";
    Touch("Safe/Bottom/Update");
    Screen<DecalLayerListScreen>();

    const auto& layer = Layers().front();
    EXPECT_NEAR(layer.Position.z - before.Position.z, -0.03f, 0.001f);
    EXPECT_NEAR(layer.Scale.x, 1.05f * 1.05f * 1.05f, 0.001f);
    EXPECT_NEAR(layer.Scale.y, 1, 0.001f);
    EXPECT_NEAR(layer.Rotation.z, 270, 0.01f);
}

TEST_F(LiveryWork, KeysMoveCopyAndDeleteLayers) {
    Begin({"dc_disc", "dc_star", "dc_flame"});
    Focus::LeadTo(*Row("dc_star").Owner().GetComponent<Selectable>());
    Key("<Keyboard>/leftArrow");
    Key("<Keyboard>/enter");
    Key("<Keyboard>/upArrow");
    EXPECT_EQ(Order(), "disc flame star ");
    Key("<Keyboard>/upArrow");
    EXPECT_EQ(Order(), "disc flame star ") << "it is on top";
    App::Pump(30);
    Key("<Keyboard>/rightArrow");
    const double slow = 0.2;
    // The key is written down and up by hand, with a longer time given for the frames between, and
    // still exactly one copy may come of it.
    Devices::Write("<Keyboard>/enter", 1), App::Pump(1, slow);
    Devices::Write("<Keyboard>/enter", 0), App::Pump(2, slow);
    EXPECT_EQ(Order(), "disc flame star star ");
    EXPECT_EQ(Layers().back().LayerId, Uuid("dc_star")) << "the copy lies beneath, and is at hand";
    App::Pump(30);
    Key("<Keyboard>/enter");
    App::Pump(30);
    Key("<Keyboard>/rightArrow");
    Key("<Keyboard>/downArrow");
    Key("<Keyboard>/enter");
    // The original is still on top, so it was the copy that the keys had hold of and deleted.
    EXPECT_EQ(Order(), "disc flame star ");
    EXPECT_EQ(Layers().back().LayerId, Uuid("dc_star"));
}

TEST_F(LiveryWork, OnlyWhatIsAppliedStays) {
    Begin({"dc_disc"});
    OpenLayer("dc_disc");
    Touch("Safe/Left/PlacingTab");
    Touch("Safe/Left/Placing/Mirror/Toggle");
    // Three stages of going back: the first closes the tool, the second asks and is cancelled with
    // the edit intact, the third asks again and drops the edit from session and car.
    GoBack();
    EXPECT_FALSE(Part("Safe/Left/Placing").ActiveSelf()) << "the way back closes the tool first";
    GoBack();
    Choose("Cancel");
    App::Pump(60);
    EXPECT_TRUE(state->GetCar()->Owner().GetInChildren<DecalProjector>()->Mirror());
    EXPECT_TRUE(Layers().front().Mirror) << "until the player gives it up";
    GoBack();
    Choose("Leave");
    Screen<DecalLayerListScreen>();
    EXPECT_FALSE(Layers().front().Mirror);
    EXPECT_FALSE(state->GetCar()->Owner().GetInChildren<DecalProjector>()->Mirror());

    OpenLayer("dc_disc");
    auto repainted = *Session().ModifiedBuild;
    repainted.BasePaint.Color = {0, 1, 0, 1};
    state->SetCar(repainted);  // what was being edited has gone with the car
    Screen<DecalLayerListScreen>();
    EXPECT_EQ(Order(), "disc ");

    const auto add = [&] {
        Screen<DecalLayerListScreen>().AddLayerClicked();
        Screen<DecalLayerEditScreen>();
    };
    add();
    // A new layer lies in the session as soon as its editor opens. Going back from it untouched
    // removes it without a question, while Update keeps it.
    EXPECT_EQ(Layers().size(), 2u);
    GoBack();
    EXPECT_EQ(Order(), "disc ") << "nothing was done to it";
    add();
    Touch("Safe/Bottom/Update");
    Screen<DecalLayerListScreen>();
    EXPECT_EQ(Layers().size(), 2u);
}

// The editor pulls it onto its plane.
TEST_F(LiveryWork, ADecalThatWasOnlyLookedAtIsNotChanged) {
    Begin({"dc_disc"});
    auto build = *Session().ModifiedBuild;
    // Moves the decal from 1 to 1.1, off the plane. The same build becomes the initial one, the
    // modified one and the car's, so that HasChanges starts out false and any later difference
    // comes from the editor.
    build.DecalLayers.front().Position.x += 0.1f;
    Session().InitialBuild = build;
    Session().UpdateBuild(build);
    state->SetCar(build);
    Wait(state->WaitUntilCarSpawned());
    OpenLayer("dc_disc");
    App::Pump(3000);
    Touch("Safe/Bottom/Update");
    Screen<DecalLayerListScreen>();
    EXPECT_FALSE(Session().HasChanges());
    EXPECT_NEAR(state->GetCar()->Owner().GetInChildren<DecalProjector>()->Owner().LocalPosition().x, 1.1f, 1e-5f);
}

TEST_F(LiveryWork, KeysGoOnInTheListThatTakesThePlaceOfAnother) {
    Begin({"dc_disc"});
    OpenLayer("dc_disc");
    const auto press = [this](const char* key) { Key(key), App::Pump(60); };
    Focus::LeadTo(*Part("Safe/Left/DecalsTab").GetComponent<Selectable>());
    press("<Keyboard>/enter");
    Focus::LeadTo(*Part("Safe/Left/Decals/Packs").GetComponent<Selectable>());
    press("<Keyboard>/enter");
    // Selection has to follow the lists: from the packs to the first pack, from the pack to the
    // decal the layer already has, and on the way back to the tab that opened it all.
    const auto* pack = Focus::Selected()->Owner().GetComponent<DecalPackPickerEntry>();
    ASSERT_TRUE(pack);
    EXPECT_EQ(pack->DecalPackDefinition()->GetId(), "dp_basics");
    press("<Keyboard>/enter");
    const auto* decal = Focus::Selected()->Owner().GetComponent<DecalPickerEntry>();
    ASSERT_TRUE(decal);
    EXPECT_EQ(decal->DecalDefinition()->GetId(), "dc_disc");
    press("<Gamepad>/buttonEast");
    EXPECT_EQ(Focus::Selected()->Owner().Name(), "DecalsTab");
}

TEST_F(LiveryWork, WhatIsDiscardedGoesFromTheCar) {
    Begin({});
    auto& list = Screen<DecalLayerListScreen>();
    const auto before = Order();
    // The factory's layers have no ids known here, so whichever row is found first is the one to
    // go.
    Drag(Scenes::FindFirst<DecalLayerListEntry>()->DraggingPosition(),
         MiddleOf(*list.Owner().FindChild("Safe/Zones/Delete")));
    EXPECT_NE(Order(), before);
    Session().UpdateBuild(OwnCar().Build());
    state->SetCar(OwnCar().Build());
    Wait(state->WaitUntilCarSpawned());
    EXPECT_EQ(Order(), before);
}

// The header counts it.
TEST_F(LiveryWork, TheCheckoutTakesALayerAsItLies) {
    Begin({"dc_disc"});
    // First a layer that exists, then a new one. The new one is added at the end, so back() is the
    // edited layer in both rounds and the count goes from 1 to 2.
    for (const bool isNew : {false, true}) {
        isNew ? Screen<DecalLayerListScreen>().AddLayerClicked()
              : Screen<DecalLayerListScreen>().LayerSelected(Uuid("dc_disc"));
        Screen<DecalLayerEditScreen>();
        const float before = Layers().back().Position.z;
        DragForward();
        // Checkout is pressed with the editor still open and no Update, yet the dragged position
        // must be in the session.
        Scenes::FindFirst<CheckoutButton>()->OnClick();
        Screen<CheckoutScreen>();
        ASSERT_EQ(Layers().size(), isNew ? 2u : 1u);
        EXPECT_GT(std::abs(Layers().back().Position.z - before), 0.1f);
        GoBack();
        EXPECT_FALSE(work->IsDone());
        Screen<CustomiseHomeScreen>().OnActionSelected(CustomiseHomeScreen::Result::Livery);
    }
}

// The game may be killed, or a friend's link leads away.
TEST_F(LiveryWork, WorkOnADecalOutlastsWhateverEndsIt) {
    Begin({"dc_disc"});
    const float before = Layers().front().Position.z;
    OpenLayer("dc_disc");
    DragForward();
    App::Pump(30);
    EXPECT_NEAR(SavedLayer().Position.z - before, 0.35f, 0.01f);
    // The second drag is followed by leaving, without the 30 frames the first one had. Both must
    // be stored: 0.35 twice is 0.7.
    DragForward();
    LeaveAtOnce();
    EXPECT_NEAR(SavedLayer().Position.z - before, 0.7f, 0.02f);
}

TEST_F(LiveryWork, WhatACarCannotCarryStaysOnTheTable) {
    Begin({"dc_disc"});
    auto build = *Session().ModifiedBuild;
    // A copy, as a reference into the vector would dangle once push_back makes it grow.
    const auto decal = build.DecalLayers.front();
    for (int i = 0; i < 20; ++i) {
        build.DecalLayers.push_back(decal);
        build.DecalLayers.back().LayerId = Uuid(std::to_string(i));
        build.DecalLayers.back().Scale = Vec3(10);
    }
    Session().UpdateBuild(build);
    GoBack();
    Until([] { return Texts().contains("Too many decals"); });
    Choose("OK");
    EXPECT_TRUE(Scenes::FindFirst<DecalLayerListScreen>());
    const auto before = *Session().InitialBuild;
    Session().InitialBuild = build;  // what the car had before may stay
    GoBack();
    Until([] { return !Scenes::FindFirst<DecalLayerListScreen>(); });

    // With the former initial build back in place there is a difference again, which is what the
    // player is asked about.
    Session().InitialBuild = before;
    GoBack();
    Choose("Discard changes");
    Until([] { return Texts().contains("Everything you changed comes off again."); });
    EXPECT_TRUE(Session().HasChanges()) << "it asks first";
    Choose("OK");
    Until([&] { return work->IsDone(); });
    EXPECT_FALSE(Session().IsCustomising);
}

TEST_F(LiveryWork, ToolsChangeTheDecal) {
    Begin({"dc_disc"});
    OpenLayer("dc_disc");
    Touch("Safe/Left/PlacingTab");
    Touch("Safe/Left/Placing/Mirror/Toggle");
    Touch("Safe/Left/Placing/CutThrough/Toggle");
    Touch("Safe/Left/Placing/Surfaces/All");
    Touch("Safe/Left/EffectsTab");
    EXPECT_FALSE(Part("Safe/Left/Placing").ActiveSelf()) << "one tool at a time";
    Touch("Safe/Left/Effects/Erase/Toggle");
    Touch("Safe/Left/Effects/Invert/Toggle");
    Touch("Safe/Left/DecalsTab");
    Touch("Safe/Left/Decals/Packs");
    const auto tapPack = [&](const char* id) {
        for (const auto* pack : Scenes::FindAll<DecalPackPickerEntry>())
            if (pack->DecalPackDefinition()->GetId() == id) Tap(MiddleOf(pack->Owner()));
        App::Pump(40);
    };
    // A pack that is not owned opens no list of decals; the owned one does, and there the triangle
    // replaces the disc.
    tapPack("dp_numbers");
    EXPECT_TRUE(Scenes::FindAll<DecalPickerEntry>().empty()) << "the car does not own that one";
    tapPack("dp_basics");
    for (const auto* decal : Scenes::FindAll<DecalPickerEntry>())
        if (decal->DecalDefinition()->GetId() == "dc_triangle") Tap(MiddleOf(decal->Owner()));
    App::Pump(20);
    Touch("Safe/Bottom/Up");
    Touch("Safe/Bottom/Update");
    Screen<DecalLayerListScreen>();

    const auto& layer = Layers().front();
    EXPECT_TRUE(layer.Mirror && layer.CutThrough && layer.Erase && layer.Invert);
    EXPECT_EQ(layer.Surfaces, DecalSurfaces::All);
    // The layer began with AnyNonWindow alone; the windows were added by the tools.
    EXPECT_EQ(layer.Categories, DecalCategory::AnyNonWindow | DecalCategory::AnyWindow);
    EXPECT_EQ(layer.DecalDefinition->GetId(), "dc_triangle");
    EXPECT_NEAR(layer.Position.y, 1.4f, 0.01f) << "on the roof";
}
