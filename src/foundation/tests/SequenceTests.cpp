/*
 * Checks the helpers for lists, maps, flag enums and the build platform with small fixed inputs.
 * The tests share no state. Where a helper draws at random, the checks rest on what holds for
 * whatever is drawn: weights of zero and one leave a single answer, and equal seeds give equal
 * orders.
 */
#include <gtest/gtest.h>

#include <map>
#include <unordered_set>

#include "foundation/EnumUtility.h"
#include "foundation/ListUtility.h"
#include "foundation/PlatformUtility.h"
#include "foundation/SequenceUtilities.h"

namespace {

// AB has a name but is two bits, A and B together, which is why SplitIntoFlags expects it to be
// left out of the single flags.
enum class Side { None = 0, A = 1, B = 2, AB = 3, C = 4 };
ENUM_NAMES(Side, None, A, B, AB, C)

TEST(Sequences, ReadAsPeopleWriteThem) {
    using Words = std::vector<std::string>;
    const std::pair<Words, const char*> cases[] = {
        {{}, ""}, {{"a"}, "a"}, {{"a", "b"}, "a or b"}, {{"a", "b", "c", "d"}, "a, b, c or d"}};
    for (const auto& [words, wanted] : cases)
        EXPECT_EQ(SequenceUtilities::ToCommandSeperatedOptionsString(words), wanted);
}

TEST(Sequences, PickByChance) {
    const std::vector<int> none, items{5, 6, 7};
    EXPECT_EQ(SequenceUtilities::RandomOrDefault(none), 0);
    // With no weight above zero the first item comes back, not the default value 0.
    EXPECT_EQ(SequenceUtilities::WeightedRandomOrDefault(items, [](int) { return 0; }), 5);
    EXPECT_EQ(SequenceUtilities::WeightedRandomOrDefault(items, [](int i) { return i == 6 ? 1 : 0; }), 6);
    std::set<int> seen;
    // If the three are equally likely, the chance that 200 draws miss a given one is (2/3)^200,
    // about 10^-35.
    for (int i = 0; i < 200; ++i) seen.insert(SequenceUtilities::RandomOrDefault(items));
    EXPECT_EQ(seen.size(), 3u);
}

TEST(Sequences, ShowNeighboursAndRuns) {
    using Triple = std::tuple<int, int, int>;
    EXPECT_EQ(SequenceUtilities::Sandwich(std::vector{1, 2, 3}, -1, 9),
              (std::vector<Triple>{{-1, 1, 2}, {1, 2, 3}, {2, 3, 9}}));
    // An empty list still gives one triple, with a default 0 between the outer values.
    EXPECT_EQ(SequenceUtilities::Sandwich(std::vector<int>{}, -1, 9), (std::vector<Triple>{{-1, 0, 9}}));
    std::vector<std::size_t> sizes;
    const std::vector five{1, 2, 3, 4, 5};
    for (const auto run : SequenceUtilities::Chunk(five, 2)) sizes.push_back(run.size());
    EXPECT_EQ(sizes, (std::vector<std::size_t>{2, 2, 1}));
    EXPECT_EQ(SequenceUtilities::FirstIndexMatch(five, [](int i) { return i > 2; }), 2);
}

TEST(Lists, ShuffleAlikeForEqualSeeds) {
    std::vector<int> a(20);
    for (int i = 0; i < 20; ++i) a[std::size_t(i)] = i;
    auto b = a, sorted = a;
    ListUtility::ShuffleWithSeed(a, 42);
    ListUtility::ShuffleWithSeed(b, 42);
    EXPECT_EQ(a, b);
    EXPECT_NE(a, sorted);
    std::ranges::sort(a);
    EXPECT_EQ(a, sorted);
}

TEST(Lists, MakeWhatIsMissing) {
    std::map<std::string, int> prices{{"tyre", 3}};
    // The maker fails the test when called, since a key that is present needs no new value.
    EXPECT_EQ(DictionaryUtility::GetOrCreate(prices, "tyre", [] { return ADD_FAILURE(), 0; }), 3);
    EXPECT_EQ(DictionaryUtility::GetOrCreate(prices, "rim", 8), 8);
    EXPECT_EQ(DictionaryUtility::KeyOf(prices, 8), "rim");
    std::vector<std::unique_ptr<int>> numbers;
    int& made = ListUtility::FirstOrCreate(numbers, [](int i) { return i == 0; });
    EXPECT_EQ(&ListUtility::FirstOrCreate(numbers, [](int i) { return i == 0; }), &made);
}

TEST(Enums, SplitIntoFlags) {
    // 6 is 2 + 4, so B and C are set, and the lower bit wins.
    EXPECT_EQ(EnumUtility::GetFirstFlag(Side(6)), Side::B);
    EXPECT_EQ(EnumUtility::GetFirstFlag(Side::None), Side::None);
    EXPECT_EQ(EnumUtility::GetSingleOrZeroBitFlags<Side>(), (std::vector{Side::None, Side::A, Side::B, Side::C}));
}

TEST(Platforms, TheServerKnowsThisOne) {
    Platform platform{};
    EXPECT_TRUE(PlatformUtility::TryGetBuildPlatform(platform));
}

}  // namespace
