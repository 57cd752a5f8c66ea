/*
 * Drives the list sheet of the content by touch, scrolling and new data, then reads the outcome
 * from its components and visible labels. Show builds the sheet at one fixed place and size, and
 * the expected positions and country codes hold for that layout. Tests that need another language
 * change the global default, which the teardown sets to English again.
 */
#include "foundation/LocalizedString.h"
#include "ui/lists/CenterFocusAnimation.h"
#include "ui/lists/UiBreadcrumbs.h"
#include "ui/tests/ViewFixture.h"
#include "ui/texts/CountryNames.h"

namespace {

class Lists : public ViewFixture {
protected:
    void TearDown() override {
        // The default language outlives the test, so a German or Japanese run would otherwise leak
        // into the next one.
        LocalizedValueSettings::SetDefaultLanguageForGetValue(Language::English);
        ViewFixture::TearDown();
    }
    SceneObject& Show() {
        auto& lists = Make("ui/kit/sheet/Lists", &canvas->Owner());
        Place(lists, R"({ "left": 64, "top": 64, "width": 1792, "height": 900 })");
        App::Pump(5);
        return lists;
    }
};

TEST_F(Lists, ATouchedLetterBringsItsCountriesIntoView) {
    LocalizedValueSettings::SetDefaultLanguageForGetValue(Language::German);
    auto& lists = Show();
    const auto countries = lists.GetAllInChildren<UiIsoCountryElements>();
    EXPECT_EQ(countries.front()->GetAlphabetScrollBarTextValue(), "Argentinien");
    EXPECT_EQ(countries.back()->GetAlphabetScrollBarTextValue(), "Ägypten");  // by the characters' numbers

    const auto pips = lists.GetAllInChildren<AlphabetScrollBarPip>();
    ASSERT_EQ(pips.size(), 17u);
    const Vec2 letter = MiddleOf(pips[2]->Owner());
    // The finger stays down during the checks and is lifted only at the end.
    Press(letter);
    App::Pump(60);
    EXPECT_TRUE(FindText("D"));
    const auto first = std::ranges::find(countries, "DE", &UiIsoCountryElements::CountryCode);
    // The sheet's left edge is at 64, as placed in Show, so the first German entry must start at
    // 88, give or take 1.
    EXPECT_NEAR((*first)->Owner().GetComponent<RectTransform>()->WorldCorners()[0].x, 64 + 24, 1);
    Release(letter);
}

TEST_F(Lists, WhatIsInTheMiddleStandsOut) {
    auto& lists = Show();
    // Joins the codes of all items in focus, so a two-letter result also proves that exactly one
    // item stands out.
    const auto inFront = [&] {
        std::string names;
        for (const auto* item : lists.GetAllInChildren<CenterFocusAnimation>())
            if (item->FocusAnimationState.Showing())
                names += item->Owner().GetComponent<UiIsoCountryElements>()->CountryCode();
        return names;
    };
    EXPECT_EQ(inFront(), "CA");
    lists.GetInChildren<ScrollRect>()->SetHorizontalNormalisedPosition(1);
    App::Pump(2);
    EXPECT_EQ(inFront(), "GB");
}

TEST_F(Lists, ATrailLeadsBack) {
    auto& trail = *Show().GetInChildren<UiBreadcrumbs>();
    EXPECT_TRUE(FindText("Rims"));
    auto garage = std::make_shared<Breadcrumb>();
    garage->Name = "Garage";
    garage->OnClick = [this] { seen += "garage "; };
    // Only garage has a handler, so the tap on the text Breadcrumb must add nothing to seen.
    trail.SetBreadcrumbs({garage, nullptr, std::make_shared<Breadcrumb>()});
    App::Pump(2);
    EXPECT_FALSE(FindText("Rims"));
    TapText("Garage");
    TapText("Breadcrumb");
    EXPECT_EQ(TakeSeen(), "garage ");
}

TEST_F(Lists, EveryCountryHasANameAndAFlag) {
    const auto& names = Assets::LoadNow<IsoAlpha2CountryNameSet>("ui/countries/names");
    const auto& flags = Assets::LoadNow<IsoAlpha2CountryFlagSet>("ui/countries/flags");
    EXPECT_EQ(names.Countries.size(), flags.Flags().size());
    // With equal sizes and no code listed twice, this makes names and flags match one to one.
    for (const auto& country : names.Countries) EXPECT_TRUE(flags.GetFlag(country.IsoCode)) << country.IsoCode;
    LocalizedValueSettings::SetDefaultLanguageForGetValue(Language::Japanese);
    EXPECT_EQ(names.GetCountryName("DE"), "ドイツ");
    // Codes are compared letter by letter, so lower case finds nothing.
    EXPECT_EQ(names.GetCountryName("de"), std::nullopt);
}

}  // namespace
