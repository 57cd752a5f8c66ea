/*
 * Checks how the parts of a car build compare, depend on each other and turn into JSON. Each test
 * gets a fresh fixture, whose small database supplies the definitions that Find looks up and one
 * set of stock values that the neon test expects to get back.
 */
#include <gtest/gtest.h>

#include "gamedata/carbuild/CarBuild.h"
#include "gamedata/carbuild/CarBuildDefaults.h"
#include "gamedata/json/JsonSerialisation.h"
#include "gamedata/tests/TestDatabase.h"

namespace {

struct Builds : testing::Test {
    TestDatabase database{R"({
        "WheelDefinition": {
            "plain": { "StockRimColor": "#808080", "StockSpokeColor": "#808080", "StockRimSize": 0.25 },
            "gold": { "StockRimColor": "#F2C230", "StockSpokeColor": "#808080" }
        },
        "PaintFinishDefinition": { "solid": {} },
        "NeonLayoutDefinition": { "off": {}, "ring": { "Front": true } },
        "NeonPulseStyleDefinition": { "steady": {}, "chase": {} },
        "NeonDualColorStyleDefinition": { "one": {}, "split": {} },
        "SlotDefinition": { "bumper": {}, "hood": {} },
        "ModDefinition": { "kit": { "PrimarySlot": "bumper", "AdditionalSlots": [null, "hood"] } },
        "CarBuildDefaults": { "defaults": {
            "StockRimPaintFinish": "solid", "StockSpokePaintFinish": "solid",
            "StockNeonLayout": "off", "StockNeonPrimaryColor": { "h": 0.75, "s": 1, "v": 1, "a": 1 },
            "StockNeonPulseStyle": "steady", "StockNeonPulseIntensity": 1,
            "StockNeonDualColorStyle": "one", "StockNeonSecondaryColorHueOffset": 0.5
        } }
    })"};
    template<class T>
    static Ref<T> Find(const char* id) {
        return GameDatabase::Lookup<T>(id);
    }
};

TEST_F(Builds, WheelsFollowEachOther) {
    const auto plain = CarWheelRims::Stock(Find<WheelDefinition>("plain")),
               gold = CarWheelRims::Stock(Find<WheelDefinition>("gold"));
    auto wheels = CarWheels::CreateAllLinked(plain, CarWheelPaint::Stock(plain.WheelDefinition), {});
    // Plain has one colour for rim and spoke, so its stock paint starts out linked; gold has two
    // colours and does not.
    EXPECT_TRUE(wheels.FrontPaint().SpokeRimLinked());
    EXPECT_FALSE(CarWheelPaint::Stock(gold.WheelDefinition).SpokeRimLinked());
    // While the rims are linked, setting the rear ones alone has no effect: they stay plain.
    wheels.SetRearRims(gold);
    EXPECT_TRUE(wheels.RearRims().IsSameAs(plain));
    wheels.SetRims(gold, false);
    EXPECT_TRUE(wheels.FrontRims().IsSameAs(gold));
    const auto before = wheels;
    // Unlinking by itself changes no rims, so the wheels still compare as the same.
    wheels.SetRimsLinked(false);
    EXPECT_TRUE(wheels.IsSameAs(before));
    wheels.SetRims(plain, false);
    EXPECT_FALSE(wheels.IsSameAs(before));

    auto paint = wheels.FrontPaint();
    // This paint is linked, so a colour set for the rim reaches the spokes too.
    paint.SetRimPaint({Find<PaintFinishDefinition>("solid"), {1, 0, 0, 1}});
    EXPECT_EQ(paint.SpokePaint().Color, (Colour{1, 0, 0, 1}));
}

TEST_F(Builds, SmallDifferencesAreNone) {
    const Paint paint{Find<PaintFinishDefinition>("solid"), {0.5f, 0, 0, 1}, 0.5f};
    auto other = paint;
    // A metalness off by about 0.0000001 is taken as equal; a red off by 0.00002 is not.
    other.Metalness = 0.5000001f;
    EXPECT_TRUE(paint.IsSameAs(other));
    other.Color.r = 0.50002f;
    EXPECT_FALSE(paint.IsSameAs(other));
    DecalLayer layer{.LayerId = "1", .Scale = Vec3(1)}, copy{.LayerId = "2", .Scale = Vec3(1)};
    // The ids differ but are no part of the style, whereas mirroring is.
    EXPECT_TRUE(layer.IsApproxSameStyle(copy));
    copy.Mirror = true;
    EXPECT_FALSE(layer.IsApproxSameStyle(copy));
}

TEST_F(Builds, StockNeonsHaveStockColours) {
    const auto& defaults = GameDatabase::First<CarBuildDefaults>();
    CarNeons neons{Find<NeonLayoutDefinition>("ring"),          ColorHsv(0.1f, 1, 1),
                   Find<NeonPulseStyleDefinition>("chase"),     0.3f,
                   Find<NeonDualColorStyleDefinition>("split"), ColorHsv(0.2f, 1, 1)};
    EXPECT_TRUE(defaults.CleanNeonValues(neons).IsSameAs(neons));
    // With the stock layout, the custom colours and pulse give way to the stock ones. The
    // secondary hue is worked out from the primary: 0.75 + 0.5 = 1.25, which wraps round to 0.25.
    neons.NeonLayoutDefinition = defaults.StockNeonLayout;
    const auto clean = defaults.CleanNeonValues(neons);
    EXPECT_FLOAT_EQ(clean.PrimaryColor.h, 0.75f);
    EXPECT_FLOAT_EQ(clean.SecondaryColor.h, 0.25f);
    EXPECT_EQ(clean.PulseIntensity, 1);
}

TEST_F(Builds, TravelAsJson) {
    CarBuild build;
    EXPECT_NE(JsonSerialisation::Serialise(build).find(R"("badges":{}})"), std::string::npos);
    build.Badges.SetRearBadges(false);
    // Disabling twice must still list Rear only once.
    build.Badges.SetRearBadges(false);
    EXPECT_NE(JsonSerialisation::Serialise(build).find(R"("badges":{"disabled":["Rear"]}})"), std::string::npos);
    build.Badges.SetRearBadges(true);
    EXPECT_TRUE(build.Badges.IsSameAs({}));
    // From a player with newer content.
    const auto read = JsonSerialisation::Deserialize<CarBuild>(
        R"({"installedModDefinitionIds":["unknown","kit"],"installedUpgradeDefinitionIds":["unknown"],
            "wheels":{"frontRims":{"wheelDefinitionId":"gold"},"rimsLinked":true}})");
    // Unknown ids are dropped without failing the read, which leaves kit alone. Its null slot is
    // skipped, so bumper and hood make two.
    ASSERT_EQ(read.InstalledModDefinitions.size(), 1u);
    EXPECT_EQ(read.InstalledModDefinitions.front()->AllOccupiedSlots().size(), 2u);
    EXPECT_TRUE(read.InstalledUpgradeDefinitions.empty());
    // Only the front rims were written; as the rims are linked, the rear ones take the same wheel.
    EXPECT_EQ(read.Wheels.RearRims().WheelDefinition->GetId(), "gold");
}

}  // namespace
