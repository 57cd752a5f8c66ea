// The map as players use it, beside a real server.
#include "app/navigation/DistrictNavReqs.h"
#include "contracts/tests/ContractsFixture.h"
#include "engine/controls/Focus.h"
#include "foundation/LocalizedValue.h"
#include "map/PlayerNameOverlaySystem.h"
#include "map/WorldMapScreen.h"
#include "map/layout/MapStalk.h"
#include "map/layout/WorldMapDistrict.h"
#include "map/layout/WorldMapDistrictLockIcon.h"
#include "map/layout/WorldMapTransform.h"
#include "map/places/ContractIcons.h"
#include "map/places/LocationIcons.h"
#include "map/places/LocationWidgets.h"
#include "shell/Openers.h"

namespace {

// Stands in for the pictures of the city, which only cooked content has.
class BlankCity final : public AssetSource {
public:
    // Finds the same blank picture for each key under "world/" and nothing for others, so those
    // are left to the other sources.
    std::optional<Found> Read(std::string_view key) const override {
        return key.starts_with("world/") ? std::optional(Found{"blank", ""}) : std::nullopt;
    }
    std::vector<std::string> Keys() const override { return {}; }
};

// Signs a contract, makes the map and notes what it reports: opening and closing in seen, requests
// to go elsewhere in requests. The blank pictures are added before the base sets up and removed
// after it is torn down, so they are there for as long as the map is.
class WorldMapTests : public ContractsFixture {
protected:
    void SetUp() override {
        Assets::AddSource(_city);
        ContractsFixture::SetUp();
        contract = Sign("nibbet_hood_vent");
        map = &WorldMapScreen::Instantiate(client);
        map->OnNavRequestGenerated.Add(nullptr, [this](const auto& request) { requests.push_back(request); });
        map->OnOpen.Add(nullptr, [this] { seen += "open "; });
        map->OnClose.Add(nullptr, [this] { seen += "close "; });
    }
    void TearDown() override {
        map->Dispose();
        ContractsFixture::TearDown();
        Assets::RemoveSource(_city.get());
    }
    // Gives the intro time to end and drops the "open " it noted, so a test starts with nothing
    // seen.
    void Open() {
        map->Open();
        App::Pump(60);
        TakeSeen();
    }
    // Finds inactive parts as well, so a test that cares must ask whether a part is active.
    template<class Part>
    std::vector<Part*> Parts() {
        return map->Owner().GetAllInChildren<Part>(true);
    }
    bool IsShown() const { return map->Owner().ActiveSelf(); }

    Ref<WorldMapScreen> map;
    Ref<Contract> contract;
    std::vector<QvrNavigationRequestRef> requests;

private:
    const std::shared_ptr<AssetSource> _city = std::make_shared<BlankCity>();
};

// Repeated calls report only once. Close(false) leaves the map visible for its outro, while
// Close(true) hides it at once.
TEST_F(WorldMapTests, OpensAndClosesOnce) {
    map->Open(), map->Open();
    App::Pump(60);
    map->Close(false), map->Close(false);
    EXPECT_EQ(TakeSeen(), "open close ");
    EXPECT_TRUE(IsShown());  // the outro
    App::Pump(5);
    // The outro is still running here, and its end must not hide the map that was opened again.
    map->Open();  // before it has ended
    App::Pump(120);
    EXPECT_TRUE(IsShown());
    Save("map");
    GoBack();
    EXPECT_FALSE(IsShown());
    // The other way round: an intro cut off at once must not bring the map back in later frames.
    map->Open();
    map->Close(true);
    EXPECT_FALSE(IsShown());
    App::Pump(60);
    EXPECT_FALSE(IsShown());
}

// Prepare shows the map for some frames and hides it by itself. The second time Open comes while
// that is still going on, and the end of the preparation must not hide a map the player has
// opened.
TEST_F(WorldMapTests, IsDrawnOnceBeforeItOpens) {
    map->Prepare({}).Forget();
    EXPECT_TRUE(IsShown());
    App::Pump(20);
    EXPECT_FALSE(IsShown());
    map->Prepare({}).Forget();
    map->Open();
    App::Pump(60);
    EXPECT_TRUE(IsShown());
    // Opening again and again must not pile up widgets.
    for (int i = 0; i < 3; ++i) map->Close(true), map->Open(), App::Pump(60);
    EXPECT_LE(Parts<WorldMapBlackmarketItemDisplayWidget>().size(), 2u);  // its original and the one on sale
}

// Compares the shift of each active stalk with that of the frame before and allows less than 10.
// The map has been open once already, so it is the second opening that is watched.
TEST_F(WorldMapTests, NoIconJumpsWhileItOpens) {
    Open();
    map->Close(true);
    map->Open();
    App::Pump(2);
    std::map<const MapStalk*, Vec2> places;
    for (int frame = 0; frame < 60; ++frame, App::Pump(1))
        for (const auto* stalk : Parts<MapStalk>()) {
            if (!stalk->Owner().ActiveInHierarchy()) continue;
            // A stalk seen for the first time is entered with its present shift, so it is compared
            // with itself and passes.
            const Vec2 now = RectTransform::Of(*stalk).Shift(), before = places.try_emplace(stalk, now).first->second;
            EXPECT_LT(glm::distance(now, before), 10) << stalk->Owner().Name() << ", frame " << frame;
            places[stalk] = now;
        }
    // Without a single shifted icon the test would pass for nothing.
    EXPECT_TRUE(std::ranges::any_of(places, [](const auto& each) { return each.second != Vec2{0}; }));
}

// Choosing a race shows its way and the button to it. Collecting the contract then removes the
// race while it is still chosen, and both the button and the way have to go with it.
TEST_F(WorldMapTests, ARaceLeadsToItsPlace) {
    Open();
    const auto icons = Parts<WorldMapRaceIcon>();
    const auto icon = std::ranges::find_if(icons, [](auto* icon) { return bool(icon->ContractRace()); });
    ASSERT_NE(icon, icons.end());
    const auto race = (*icon)->ContractRace();
    (*icon)->OnQvrClick();
    App::Pump(60);
    Save("map_race");
    EXPECT_EQ(MinimapIconCollection::Instance().RacePathEntries().size(), 1u);
    Choose("TRAVEL");
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_EQ(RequestAs<CruiseNavReq>(requests[0])->FastTravelTarget, race->RaceDefinition);
    Drive(contract);
    Wait(client->CollectAndClearSafe(contract.Get()));  // the race that is shown goes with its contract
    App::Pump(60);
    EXPECT_FALSE(FindText("TRAVEL"));
    EXPECT_TRUE(MinimapIconCollection::Instance().RacePathEntries().empty());
}

// In a sequential contract the second race is shut until the first is completed. Its widget names
// the race that comes first and leads there instead of offering to travel.
TEST_F(WorldMapTests, WhatMustWaitLeadsToWhatComesFirst) {
    const auto& races = Get<DistrictDefinition>("brinehook")->RaceDefinitions;
    ContractDto terms;
    terms.ExpiresAt = DeviceUtcNow() + std::chrono::hours(1);
    terms.Features.Sequential = true;
    terms.Races = {{races[0], 0, false, ""}, {races[1], 0, false, ""}};
    const auto inOrder = MakeUp(terms);
    Open();
    // Looks the icon up anew at each call instead of keeping a reference across changes of the
    // contract.
    const auto icon = [&](std::size_t race) -> WorldMapRaceIcon& {
        for (auto* shown : Parts<WorldMapRaceIcon>())
            if (shown->IsFor(inOrder->Races()[race].get())) return *shown;
        throw std::logic_error("It has no icon");
    };
    EXPECT_TRUE(icon(0).IsOpen() && !icon(1).IsOpen());
    icon(1).OnQvrClick();
    App::Pump(60);
    Save("map_waits");
    EXPECT_TRUE(FindText("Sprint comes first."));
    EXPECT_FALSE(FindText("TRAVEL"));
    Choose("SHOW ME");
    Choose("TRAVEL");
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_EQ(RequestAs<CruiseNavReq>(requests[0])->FastTravelTarget, races[0]);

    icon(1).OnQvrClick();
    App::Pump(60);
    // The contract changes while the widget of the second race is open. Without another tap it has
    // to offer the way there.
    terms.Races[0].Completed = true;
    inOrder->SetData(terms);
    EXPECT_TRUE(!icon(0).IsOpen() && icon(1).IsOpen());
    Choose("TRAVEL");
    EXPECT_EQ(RequestAs<CruiseNavReq>(requests.back())->FastTravelTarget, races[1]);
}

// The garage, where the player is, says so and has no button to travel; the dealer, chosen next,
// has one.
TEST_F(WorldMapTests, PlacesKnowWhetherThePlayerIsThere) {
    map->EnteredGarage();
    Open();
    Parts<WorldMapGarageIcon>().front()->OnQvrClick();
    App::Pump(60);
    EXPECT_TRUE(FindText("You are here"));
    EXPECT_FALSE(FindText("TRAVEL"));
    Parts<WorldMapCarDealerIcon>().front()->OnQvrClick();
    Choose("TRAVEL");
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_TRUE(RequestAs<CarDealerNavReq>(requests[0]));
}

// A locked district shows its keys and cannot be entered. An open one offers a cruise, unless the
// player is there already.
TEST_F(WorldMapTests, DistrictsAreEnteredWithTheirKeys) {
    const auto brinehook = Get<DistrictDefinition>("brinehook"), vesperfell = Get<DistrictDefinition>("vesperfell");
    map->EnteredDistrict(*brinehook);
    Open();
    map->SelectDistrict(*vesperfell, false);
    App::Pump(90);
    Save("map_locked");
    EXPECT_TRUE(FindText("0 of 2 keys"));
    EXPECT_FALSE(FindText("CRUISE"));
    map->SelectDistrict(*brinehook, true);
    App::Pump(60);
    Save("map_district");
    EXPECT_TRUE(FindText("You are here"));
    EXPECT_FALSE(FindText("CRUISE"));
    // With no current location the same district has to offer the cruise again.
    map->ClearCurrentLocation();
    map->SelectDistrict(*brinehook, false);
    Choose("CRUISE");
    ASSERT_EQ(requests.size(), 1u);
    // A cruise to a district as such has no race as its target.
    EXPECT_FALSE(RequestAs<CruiseNavReq>(requests[0])->FastTravelTarget);
}

// The real news feed is replaced by one that counts its openings and stays open until isRead is
// set. This lets the test act on the map while the news are being read.
TEST_F(WorldMapTests, TheNewsOpenOnceAndMayLeadOn) {
    int opened = 0;
    const Completion<> isRead;
    const auto real = std::exchange(Openers::All().NewsFeed, [&](auto, auto, CancelToken ct) {
        ++opened;
        return Attach(isRead.Get(), std::move(ct));
    });
    // Puts the real opener back however the test ends, since the openers are shared.
    const Scope feedComesBack([&] { Openers::All().NewsFeed = real; });
    Open();
    auto& icon = *Parts<WorldMapNewsFeedIcon>().front();
    // Two taps in a row open the news once.
    icon.OnQvrClick(), icon.OnQvrClick();
    App::Pump(60);
    EXPECT_EQ(opened, 1);
    // Chosen while the news are still open: when they close, the map must stay with this district
    // and not return to where it was.
    map->SelectDistrict(*Get<DistrictDefinition>("vesperfell"), false);  // "Show me"
    isRead.TrySet();
    App::Pump(90);
    EXPECT_TRUE(FindText("0 of 2 keys"));
    // The map is closed right after the tap, before the news have opened, so they must not open
    // any more.
    icon.OnQvrClick();
    map->Close(false);
    App::Pump(60);
    EXPECT_EQ(opened, 1) << "the map was left";
}

// The icon depends on the language. Each look opens the map anew, so what was decided at an
// earlier opening must not stick.
TEST_F(WorldMapTests, WithoutNewsThereIsNoWayToThem) {
    const auto isShown = [this] {
        Open();
        const bool isThere = Parts<WorldMapNewsFeedIcon>().front()->Owner().ActiveInHierarchy();
        map->Close(true);
        return isThere;
    };
    EXPECT_TRUE(isShown());
    LocalizedValueSettings::SetDefaultLanguageForGetValue(Language::German);
    EXPECT_FALSE(isShown());
    // Also puts back the shared setting for the tests that follow.
    LocalizedValueSettings::SetDefaultLanguageForGetValue(Language::English);
    EXPECT_TRUE(isShown());
}

// MapIconSteps moves the map when the next icon is out of reach. Two icons count as the goal, and
// twelve presses are the limit, so a focus that is stuck fails instead of going on forever.
TEST_F(WorldMapTests, ArrowsLeadToPlacesBeyondTheScreen) {
    Open();
    Focus::LeadTo(*Parts<WorldMapGarageIcon>().front()->Owner().GetComponent<Selectable>());
    const auto isAt = [](std::string_view name) { return Focus::Selected()->Owner().Name() == name; };
    for (int i = 0; i < 12 && !isAt("StablesIcon") && !isAt("VesperfellLock"); ++i) {
        Key("<Keyboard>/upArrow");
        // The map needs some frames to follow before the next press.
        App::Pump(30);
    }
    EXPECT_TRUE(isAt("StablesIcon") || isAt("VesperfellLock")) << Focus::Selected()->Owner().Name();
    EXPECT_TRUE(Focus::Reaches(*Focus::Selected()));
}

// The lock is set to its opened state, in which MapIconSteps finds nothing visible of it and
// passes over it.
TEST_F(WorldMapTests, ArrowsPassOverTheLockOfAnOpenDistrict) {
    Open();
    Parts<WorldMapDistrictLockIcon>().front()->SetValues(2, false, true);
    // The icon has to be on the screen before the focus is led to it.
    map->JumpTo(map->Owner().FindChild("Map/Icons/StablesIcon")->Position());
    App::Pump(30);
    Focus::LeadTo(*map->Owner().FindChild("Map/Icons/StablesIcon")->GetComponent<Selectable>());
    ASSERT_EQ(Focus::Selected()->Owner().Name(), "StablesIcon");
    for (const char* arrow : {"upArrow", "leftArrow"}) {
        Key((std::string("<Keyboard>/") + arrow).c_str());
        EXPECT_NE(Focus::Selected()->Owner().Name(), "VesperfellLock");
    }
}

// Reopens the map after it was moved elsewhere. At the dealer it must return to the player, but
// over a district with streets it stays where it was.
TEST_F(WorldMapTests, ComesBackToThePlayerFromWhereThereIsNothingToDrive) {
    Open();
    const auto& dealer = *map->Owner().FindChild("Map/Icons/StablesIcon")->GetComponent<WorldMapCarDealerIcon>();
    const auto& brinehook = Parts<WorldMapDistrict>().front()->Owner();
    // Takes a function instead of a position, because the place moves with the map and has to be
    // read after the reopening. Within 5 of the middle of the screen counts as there.
    const auto opensAt = [&](auto place) {
        map->Close(false);
        App::Pump(5);
        map->Open();  // before anything has come to rest
        App::Pump(60);
        return glm::distance(Vec2(place()), Vec2{960, 540}) < 5;
    };
    const auto atDealer = [&] { return dealer.PlaceOnMap(); };
    map->EnteredCarDealer(*dealer.CarDealerDefinition());
    EXPECT_TRUE(opensAt(atDealer)) << "though the district around it is locked";
    // After 5 frames the map may still be on its way to the news, after 60 it has had time to
    // arrive; neither may become the place it reopens at.
    for (const int frames : {5, 60}) {
        map->FocusOn(Vec2(Parts<WorldMapNewsFeedIcon>().front()->PlaceOnMap()));
        App::Pump(frames);
        EXPECT_TRUE(opensAt(atDealer)) << "after the news";
    }
    map->FocusOn(Vec2(brinehook.Position()));
    App::Pump(60);
    EXPECT_TRUE(opensAt([&] { return brinehook.Position(); })) << "it stays where there are streets to drive";
}

// While a district is chosen, only icons of contracts can be reached. Arrows pressed on one of
// them must not land on an icon that has shrunk away.
TEST_F(WorldMapTests, NobodyReachesIconsThatHideWhileADistrictIsChosen) {
    Open();
    map->SelectDistrict(*Get<DistrictDefinition>("brinehook"), false);
    App::Pump(90);
    auto& race = *Parts<WorldMapRaceIcon>().back()->Owner().GetComponent<Selectable>();
    for (const auto* icon : race.Owner().Parent()->GetAllInChildren<Selectable>())
        EXPECT_EQ(Focus::Reaches(*icon), icon->Owner().GetComponent<WorldMapContractIcon>() != nullptr)
            << icon->Owner().Name();
    for (const char* arrow : {"upArrow", "downArrow", "leftArrow", "rightArrow"}) {
        // Each arrow starts from the same race, so no result depends on the arrow before.
        Focus::LeadTo(race);
        Key((std::string("<Keyboard>/") + arrow).c_str());
        EXPECT_TRUE(Focus::Reaches(*Focus::Selected())) << arrow;
    }
}

// The introduction has two steps that each wait for a tap, with frames between them for the
// animation. The map was closed before, so it has to close again at the end.
TEST_F(WorldMapTests, AContractIsIntroducedOnTheMap) {
    const auto introduced = map->PlayContractIntroAnimation(contract);
    EXPECT_TRUE(map->IsPlayingAnimationSequence());
    Choose("Tap to continue");
    App::Pump(120);
    Choose("Tap to continue");
    Wait(introduced);
    EXPECT_FALSE(map->IsPlayingAnimationSequence());
    EXPECT_FALSE(map->IsOpen());  // as it was before
    EXPECT_FALSE(IsShown());
}

// Here the map was open before the introduction, so it stays open and the keyboard can go on from
// there. Two presses of Enter must give exactly one request, to the first race of the contract.
TEST_F(WorldMapTests, EnterGoesOnToTheRaceOfASignedContract) {
    Open();
    const auto introduced = map->PlayContractIntroAnimation(contract);
    for (int taps = 0; taps < 2; ++taps) Choose("Tap to continue"), App::Pump(120);
    Wait(introduced);
    // The frames before each press let the map settle.
    for (int presses = 0; presses < 2; ++presses) App::Pump(60), Key("<Keyboard>/enter");
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_EQ(RequestAs<CruiseNavReq>(requests[0])->FastTravelTarget, contract->Races().front()->RaceDefinition);
}

// Closes the map once before the first tap and once after it. The introduction must then count as
// done, or whoever waits for it would wait forever.
TEST_F(WorldMapTests, WhatItPlaysEndsWhenItCloses) {
    for (int taps : {0, 1}) {
        const auto introduced = map->PlayContractIntroAnimation(contract);
        App::Pump(60);
        for (int i = 0; i < taps; ++i) Choose("Tap to continue"), App::Pump(120);
        map->Close(true);  // a link leads elsewhere
        App::Pump(60);
        EXPECT_TRUE(introduced.IsDone());
        EXPECT_FALSE(IsShown());
    }
    // Played once more to its end: nothing left over from the two broken runs may disturb it.
    const auto introduced = map->PlayContractIntroAnimation(contract);
    Choose("Tap to continue");
    App::Pump(120);
    Choose("Tap to continue");
    Wait(introduced);
}

// Vesperfell needs two keys, so the second one opens it. Unlike after the introduction of a
// contract, the map stays open, with the text of the district on it.
TEST_F(WorldMapTests, TheLastKeyOpensADistrict) {
    const auto vesperfell = Get<DistrictDefinition>("vesperfell");
    const auto opened = map->PlayKeyEarnedAnimation(vesperfell, 2);
    Choose("Tap to continue");
    App::Pump(120);
    Choose("Tap to continue");
    Wait(opened);
    EXPECT_TRUE(map->IsOpen());
    App::Pump(60);
    EXPECT_TRUE(FindText("Nine bells, one mountain, no straight answers."));
}

// Whoever changes their mind, or leaves first, gives back their own wish.
TEST_F(WorldMapTests, EachWishForNameTagsEndsByItself) {
    using enum PlayerNameOverlayType;
    // The first wish shows all tags, the later one none. The first is given back first, out of
    // order, and that must not lift the later one.
    auto& names = PlayerNameOverlaySystem::Instance();
    auto photo = names.SetVisibleFlagsScope(All);
    const auto faceOff = names.SetVisibleFlagsScope(None);
    photo.Dispose();
    EXPECT_EQ(names.VisibleOverlayTypes(), None);
}

}  // namespace
