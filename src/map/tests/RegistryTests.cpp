// The collection of all that maps show.
#include "engine/tests/InterfaceFixture.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/tests/ContentDatabase.h"
#include "map/MinimapSources.h"
#include "map/layout/MinimapIcon.h"
#include "model/DistrictUtilities.h"

using Icons = MinimapIconCollection;
using testing::ElementsAre;

// Listens to the shared collection and notes, in order, which entries come and go. The notes are
// raw pointers, so tests compare the very entries and not their content.
class RegistryTests : public InterfaceFixture {
protected:
    static std::shared_ptr<Icons::IconEntry> Icon() {
        return std::make_shared<Icons::IconEntry>(
            "an icon", std::make_shared<StaticMinimapIconLocationProvider>(Vec3{0}, false, NoRotation),
            Icons::Visibility::Both);
    }

    void SetUp() override {
        InterfaceFixture::SetUp();
        _added = Icons::Instance().OnIconAdded.Subscribe([&](const auto& entry) { added.push_back(entry.get()); });
        _removed =
            Icons::Instance().OnIconRemoved.Subscribe([&](const auto& entry) { removed.push_back(entry.get()); });
    }

    std::vector<const Icons::IconEntry*> added, removed;

private:
    // Declared after the vectors that the handlers write to, so these are destroyed first.
    Subscription _added, _removed;
};

// Both entries have the same content, so only their identity tells them apart. Adding the first
// again while its scope holds it raises no second event, and two disposals plus a removal raise
// just one.
TEST_F(RegistryTests, EntriesAreToldApartByWhoTheyAre) {
    const auto first = Icon(), second = Icon();
    auto scope = Icons::Instance().AddScope(first);
    const auto other = Icons::Instance().AddScope(second);
    Icons::Instance().Add(first);
    EXPECT_THAT(added, ElementsAre(first.get(), second.get()));
    EXPECT_THAT(Icons::Instance().IconEntries(), ElementsAre(first, second));
    scope.Dispose();
    scope.Dispose();
    Icons::Instance().Remove(first);
    EXPECT_THAT(removed, ElementsAre(first.get()));
}

// The provider is read once while the car lives and once after it is destroyed; the second answer
// must still be (3, 4, 5).
TEST_F(RegistryTests, WhatIsGoneStaysWhereItWasSeenLast) {
    auto& car = SceneObject::Create("Car");
    const TransformMinimapIconLocationProvider place(&car, true);
    car.SetPosition({3, 4, 5});
    EXPECT_EQ(place.PositionInDistrict(), Vec3(3, 4, 5));
    Destroy(&car);
    EXPECT_EQ(place.PositionInDistrict(), Vec3(3, 4, 5));
}

// The object is moved after its entry was added, so the provider has to read the place anew
// instead of keeping the one from the start.
TEST_F(RegistryTests, ObjectsOfASceneShowThemselvesWhileTheyAreEnabled) {
    auto& object = SceneObject::Create("Kiosk");
    object.AddComponent<MinimapIconSource>();
    ASSERT_EQ(added.size(), 1u);
    object.SetPosition({7, 0, 9});
    EXPECT_EQ(added[0]->LocationProvider->PositionInDistrict(), Vec3(7, 0, 9));
    object.SetActive(false);
    // Equal pointers: the entry taken out is the one that was put in.
    EXPECT_EQ(removed, added);
}

// Get must find a template for each icon, in sets for each colour; the key of a failing one is
// printed.
TEST_F(RegistryTests, TheContentHasAnIconForEverything) {
    const ContentDatabase content;
    const auto& templates = GameDatabase::First<MinimapIconTemplates>();
    for (const auto* icon : {&templates.PlayerIcon, &templates.CruiseOtherPlayerIcon, &templates.OpponentIcon,
                             &templates.OpponentMarkerIcon})
        EXPECT_NO_THROW((void)icon->Get()) << icon->Key;
    for (const auto* set :
         {&templates.RaceActivityIcon, &templates.ChallengeActivityIcon, &templates.TargetCheckpointIcon,
          &templates.NextCheckpointIcon, &templates.PlayerMarkerIcon})
        for (const auto colour : {ContractColor::Orange, ContractColor::Blue, ContractColor::Pink})
            EXPECT_NO_THROW((void)set->GetIcon(colour).Get()) << set->GetIcon(colour).Key;
    // A value beyond the colours above has to be refused and must not yield some other icon.
    EXPECT_THROW((void)templates.RaceActivityIcon.GetIcon(ContractColor(3)), std::out_of_range);
}

// Only the race is handed over, so the entry finds the district by itself. Without a contract
// there is no colour.
TEST_F(RegistryTests, WaysLieInTheDistrictOfTheirActivity) {
    const ContentDatabase content;
    const auto* race = GameDatabase::Lookup<RaceDefinition>("race_parade_mile");
    const Icons::RacePathEntry way(*race, Icons::Visibility::Minimap);
    EXPECT_EQ(way.LocatedDistrict->GetId(), "vesperfell");
    EXPECT_FALSE(way.ContractColor);
}
