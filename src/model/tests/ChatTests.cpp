#include <gtest/gtest.h>

#include "model/PhraseMatchList.h"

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

}  // namespace
