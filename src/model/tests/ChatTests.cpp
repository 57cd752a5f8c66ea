#include <gtest/gtest.h>

#include "engine/data/Content.h"
#include "model/NameRules.h"

namespace {

TEST(PhraseMatchList, FindsWholeNamesAndPartsOfThem) {
    const PhraseMatchList phrases({"grr"}, {"slow"});
    EXPECT_TRUE(phrases.IsMatch("SLOW"));
    EXPECT_FALSE(phrases.IsMatch("slowest"));
    EXPECT_TRUE(phrases.IsMatch("anGRRy"));
}

TEST(PhraseMatchList, HidesPhrasesBehindAsManyCharacters) {
    const std::pair<PhraseMatchList, const char*> cases[] = {
        {PhraseMatchList({"grr"}, {"slow", "dull"}), "#### slowest an###y ###"},
        {PhraseMatchList({}, {"slow", "dull"}), "#### slowest angrry grr"},
        {PhraseMatchList({"grr"}, {}), "Slow slowest an###y ###"},
        {PhraseMatchList(), "Slow slowest angrry grr"},
    };
    for (const auto& [phrases, wanted] : cases) {
        EXPECT_EQ(phrases.Substitute("Slow slowest angrry grr", true, "#"), wanted);
        const auto* link = "<link=\"1\">so slow grr</link>";
        EXPECT_EQ(phrases.Substitute(link, true, "#"), link);
    }
    EXPECT_THROW(PhraseMatchList({"("}, {}).Compile(), std::invalid_argument);
}

TEST(NameRules, CodesAreCheckedAndMade) {
    LobbyCodeValidationRules rules;
    ContentInput().Read(rules, ParseJson(R"({"MinLength": 4, "MaxLength": 12, "RandomCodeLength": 6})"));
    for (const auto* code : {"ab-3", "ABCDEFGHIJKL"}) EXPECT_TRUE(rules.IsValid(code)) << code;
    for (const auto* code : {"abc", "ABCDEFGHIJKLM", "ab c", "ab_cd", "äbcd"})
        EXPECT_FALSE(rules.IsValid(code)) << code;
    const auto random = rules.GenerateRandom();
    EXPECT_EQ(random.size(), 6u);
    EXPECT_TRUE(rules.IsValid(random) && !random.contains('-'));
    EXPECT_NE(random, rules.GenerateRandom());

    UsernameValidationRules names;
    ContentInput().Read(names, ParseJson(R"({"AllowedCharactersRegExp": "("})"));
    EXPECT_TRUE(names.AllowedCharacters().IsMatch("any"));
}

}  // namespace
