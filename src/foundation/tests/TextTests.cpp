/*
 * Checks how values become text: durations, ordinals, sizes, hashes, versions and numbered places,
 * and then localized texts on their way from JSON to the shown string. The localized tests load
 * through Assets from a source in memory with a single key, so each sets its JSON before it loads.
 * Language and held assets are global state, which the fixture checks or puts back after each
 * test. The last test reads the authored texts from the content folder instead.
 */
#include <gtest/gtest.h>

#include "engine/assets/Assets.h"
#include "engine/assets/Content.h"
#include "engine/assets/FolderSource.h"
#include "engine/input/KeyNames.h"
#include "foundation/StringUtility.h"
#include "foundation/TextFormat.h"

namespace {

using namespace std::chrono_literals;

TEST(Strings, DurationsReadLikeADigitalClock) {
    // The trimmed form rounds to the nearest second before it is split into fields, so 59500 ms
    // becomes 60 s and shows as 01:00, not 00:60. Hours and days appear only once the time reaches
    // them, and a negative time shows as zero.
    const struct {
        TimeSpan time;
        const char *exact, *trimmed;
    } cases[] = {
        {0s, "00:00.000", "00:00"},
        {5250ms, "00:05.250", "00:05"},
        {65500ms, "01:05.500", "01:06"},
        {59500ms, "00:59.500", "01:00"},
        {1h + 2min + 3s, "01:02:03.000", "01:02:03"},
        {24h, "1:00:00:00.000", "1:00:00:00"},
        {250ms, "00:00.250", "00:00"},
        {-5s, "00:00.000", "00:00"},
    };
    for (const auto& [time, exact, trimmed] : cases) {
        EXPECT_EQ(StringUtility::TimeSpanToDigitalString(time), exact);
        EXPECT_EQ(StringUtility::TimeSpanToDigitalString(time, true), trimmed);
    }
}

TEST(Strings, NumbersAndNamesReadWell) {
    // 11, 12 and 111 take "th" although they end in 1 or 2, so the last digit alone does not
    // decide.
    const std::pair<int, const char*> places[] = {{1, "1st"},   {2, "2nd"},   {3, "3rd"},     {4, "4th"},  {11, "11th"},
                                                  {12, "12th"}, {23, "23rd"}, {111, "111th"}, {-1, "-1th"}};
    for (const auto& [number, text] : places) EXPECT_EQ(StringUtility::Ordinal(number), text);
    // 1'572'864 is 1.5 × 1024 × 1024. INT64_MIN is -8 × 2^60 and has no positive counterpart in 64
    // bits, so taking its absolute value in that type would overflow.
    const std::pair<std::int64_t, const char*> sizes[] = {
        {0, "0 B"}, {1023, "1023 B"}, {1024, "1.00 KB"}, {1'572'864, "1.50 MB"}, {INT64_MIN, "-8.00 EB"}};
    for (const auto& [size, text] : sizes) EXPECT_EQ(StringUtility::BytesToString(size), text);
    EXPECT_EQ(StringUtility::Nicify("mySpeed_Limit"), "My Speed Limit");
}

TEST(Strings, NearWordsAreFound) {
    EXPECT_EQ(StringUtility::CalculateLevenshteinDistance("book", "back"), 2);
    EXPECT_EQ(StringUtility::CalculateLevenshteinDistance("", "abc"), 3);
    EXPECT_EQ(StringUtility::CalculateLevenshteinDistance("Abc", "abc"), 1);
    EXPECT_EQ(StringUtility::CalculateLevenshteinDistance("", "🏁"), 2);  // two UTF-16 characters
    const std::vector<std::string> items{"garage", "dealer", "mail"};
    // "deeler" is one replacement away from "dealer", within the limit of 2. With a limit of 0
    // nothing matches, and the result is an empty string.
    EXPECT_EQ(StringUtility::FuzzyMatch(items, std::identity{}, "deeler", 2), "dealer");
    EXPECT_EQ(StringUtility::FuzzyMatch(items, std::identity{}, "deeler", 0), "");
}

TEST(Strings, HashesStayTheSameEverywhere) {
    // The wanted value is worked out in unsigned 32 bits, where overflow wraps by rule, and only
    // then made signed.
    EXPECT_EQ(StringUtility::GetStableHashCode(""), std::int32_t(5381u + 5381u * 1566083941u));
    // The length is given so that the view reaches past the zero character. The hash stops there,
    // so the "c" does not count.
    EXPECT_EQ(StringUtility::GetStableHashCode(std::string_view("ab\0c", 4)), StringUtility::GetStableHashCode("ab"));
    EXPECT_EQ(StringUtility::GetMd5Hash(""), "D41D8CD98F00B204E9800998ECF8427E");
    // The letter é is hashed as a question mark, so two texts that differ only in that way share a
    // hash.
    EXPECT_EQ(StringUtility::GetMd5Hash("é"), StringUtility::GetMd5Hash("?"));
    for (const auto* version : {"1.2.3", "1.2.3-beta.1", "1.2.3+build.5", "01.2.3-a-b+c-d"})
        EXPECT_TRUE(StringUtility::IsValidSemVer(version)) << version;
    for (const auto* version : {"1.2", "1.2.3.", "v1.2.3", "1.2.3-", "1.2.3-a..b", "1.2.3+", ""})
        EXPECT_FALSE(StringUtility::IsValidSemVer(version)) << version;
}

TEST(TextFormat, FillsNumberedPlaces) {
    // Place 0 is used twice with different formats: N0 groups the thousands and rounds to a whole
    // number, 0.00 keeps two decimals. Doubled braces come out as single ones and are not filled.
    EXPECT_EQ(FormatText("{1}: {0:N0} {{0}} {0:0.00}", 12345.5, "Cash"), "Cash: 12,346 {0} 12345.50");
    EXPECT_EQ(FormatText("{0} of {1}", 3), "3 of {1}");  // what has no value stays
    EXPECT_EQ(FormatText("{0:000}|{0:D2}|{x}|{", 7), "007|07|{x}|{");
    // A float must be printed as a float: widened to double, 0.1f would read 0.10000000149011612.
    EXPECT_EQ(FormatText("{0}", 0.1f), "0.1");
}

// ----------------------------------------------------------------------------------------------------------- localized

class Notice {
public:
    Ref<LocalizedString> Title;
    OptionalLocalizedString Body;
    FIELDS(Notice, Title, Body)
};

// Serves one key from memory. Read takes the text as it is at that moment, so a test can change it
// between two loads.
class GroupSource final : public AssetSource {
public:
    std::string text;
    std::optional<Found> Read(std::string_view key) const override {
        return key == "texts/Garage" ? std::optional(Found{"texts", text}) : std::nullopt;
    }
    std::vector<std::string> Keys() const override { return {"texts/Garage"}; }
};

class LocalizedTexts : public testing::Test {
protected:
    void SetUp() override { Assets::AddSource(_source); }
    void TearDown() override {
        // A test that still holds a group fails here, where it can be named, and not in a later
        // test.
        EXPECT_TRUE(Assets::HeldKeys().empty());
        Assets::RemoveSource(_source.get());
        LocalizedValueSettings::SetDefaultLanguageForGetValue(Language::English);
    }
    std::shared_ptr<GroupSource> _source = std::make_shared<GroupSource>();
};

TEST_F(LocalizedTexts, ShowInTheCurrentLanguageOrInEnglish) {
    // "notes" is no language and is not shown. "Motto" is a bare string without translations, so
    // its one text appears in German as well.
    _source->text = R"({
        "Repair": {"notes": "a button", "en": "Repair", "fr": "Réparer", "it": "Ripara", "de": "Reparieren",
            "es": "Reparar", "ja": "修理", "ko": "수리", "pt": "Reparar", "ru": "Ремонт", "zh": "维修",
            "pl": "Napraw", "id": "Perbaiki"},
        "Motto": "Every night is a new line",
    })";
    ContentInput input;
    Notice notice;
    input.Read(notice, ParseJson(R"({"Title": "Garage.Repair", "Body": "Garage.Motto"})"));
    int changes = 0;
    const auto heard = LocalizedValueSettings::OnLanguageChanged.Subscribe([&] { ++changes; });
    LocalizedValueSettings::SetDefaultLanguageForGetValue(Language::German);
    // Setting the same language again must not notify, so the count stays at 1.
    LocalizedValueSettings::SetDefaultLanguageForGetValue(Language::German);
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(TextOf(notice.Title), "Reparieren");
    EXPECT_EQ(notice.Body.ToString(), "Every night is a new line");
    EXPECT_EQ(FormatText("{0}!", notice.Title), "Reparieren!");

    // Title is absent here and keeps its earlier string, while Body changes from a localized
    // string to a plain one.
    input.Read(notice, ParseJson(R"({"Body": {"text": "DUSKLINE"}})"));
    EXPECT_EQ(notice.Body.ToString(), "DUSKLINE");
    EXPECT_FALSE(notice.Body.IsLocalized());
    // Gives back what the input still holds for the notice. The Title then no longer finds its
    // string, and the placeholder appears instead.
    for (const auto& asset : input.heldAssets) Assets::Release(static_cast<Asset*>(asset.Get()));
    EXPECT_EQ(TextOf(notice.Title), "{MISSING STRING}");
}

TEST_F(LocalizedTexts, CallKeysWhatIsPrintedOnThem) {
    // Capital letters in braces name keys. {0} is a place for a value and {w} is no key name, so
    // both stay as written.
    _source->text = R"({ "Drive": "{W} accelerates, {M} is the map, {0} {w}" })";
    const HeldAsset<TextGroup> group("texts/Garage");
    const auto* text = group->Find("Drive");
    EXPECT_EQ(TextOf(text), "W accelerates, M is the map, {0} {w}");
    KeyNames::Set({{"<Keyboard>/w", 'z'}, {"<Keyboard>/m", ','}});
    EXPECT_EQ(TextOf(text), "Z accelerates, , is the map, {0} {w}");
    // Set replaces the whole table, so M loses its comma from before. The letter ц is not Latin,
    // so the key keeps the name W.
    KeyNames::Set({{"<Keyboard>/w", U'ц'}, {"<Keyboard>/slash", '.'}});
    EXPECT_EQ(TextOf(text), "W accelerates, M is the map, {0} {w}") << "Russian keyboards have Latin letters, too";
}

TEST_F(LocalizedTexts, AMistakeNamesTheText) {
    // Each wanted text is only a part of the message. The last two cases show that a translation
    // must have the same places as the English text, whether for values or for keys.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"A": {"en": "Go"}})", "A: lacks fr, it, de"},
        {R"({"A": {"de": "Los"}})", "A: lacks en, fr"},
        {R"({"A": {"en": "Go", "xx": "?"}})", "there is no language \"xx\""},
        {R"({"A": {"en": "{0} left", "fr": "Reste"}})", "\"fr\" has other places for values than English"},
        {R"({"A": {"en": "Press {W}", "fr": "Appuie sur W"}})", "\"fr\" has other places for values than English"},
    };
    for (const auto& [text, wanted] : cases) {
        _source->text = text;
        try {
            Assets::LoadNow<TextGroup>("texts/Garage");
            ADD_FAILURE() << text;
        } catch (const AssetError& error) {
            EXPECT_NE(std::string(error.what()).find(wanted), std::string::npos) << error.what();
        }
    }
}

TEST(AuthoredTexts, AreWhole) {
    const auto source = MakeFolderSource("content");
    int texts = 0;
    for (const auto& key : source->Keys()) {
        if (!key.starts_with("texts/")) continue;
        // Reads the bytes without going through Assets. A mistake in a group throws and so fails
        // the test.
        const Owned<TextGroup> group(TextGroup::Read(key, source->Read(key)->bytes));
        texts += int(group->Texts().size());
    }
    // Without this, a missing or empty folder would pass with nothing checked.
    EXPECT_GT(texts, 0);
}

}  // namespace
