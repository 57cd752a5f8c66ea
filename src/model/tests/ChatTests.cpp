/*
 * Checks how phrases are found and hidden, how chat messages and user names become rich text, and
 * how lobby codes and names are validated. The chat tests parse the prepared text again and look
 * at the outcome, so they judge what a player would see and not the exact markup.
 */
#include <gtest/gtest.h>

#include "engine/assets/Content.h"
#include "engine/glyphs/RichText.h"
#include "foundation/StringUtility.h"
#include "model/ChatSettings.h"
#include "model/NameRules.h"

namespace {

TEST(PhraseMatchList, FindsWholeNamesAndPartsOfThem) {
    // The first list is matched anywhere inside a word, the second against whole words only; case
    // does not matter in either.
    const PhraseMatchList phrases({"grr"}, {"slow"});
    EXPECT_TRUE(phrases.IsMatch("SLOW"));
    EXPECT_FALSE(phrases.IsMatch("slowest"));
    EXPECT_TRUE(phrases.IsMatch("anGRRy"));
}

TEST(PhraseMatchList, HidesPhrasesBehindAsManyCharacters) {
    // Each hidden character is replaced by one mark, so "angrry" becomes "an###y" with its length
    // kept. The rows switch off one list or both, and "dull" is there as a phrase that the text
    // lacks.
    const std::pair<PhraseMatchList, const char*> cases[] = {
        {PhraseMatchList({"grr"}, {"slow", "dull"}), "#### slowest an###y ###"},
        {PhraseMatchList({}, {"slow", "dull"}), "#### slowest angrry grr"},
        {PhraseMatchList({"grr"}, {}), "Slow slowest an###y ###"},
        {PhraseMatchList(), "Slow slowest angrry grr"},
    };
    for (const auto& [phrases, wanted] : cases) {
        EXPECT_EQ(phrases.Substitute("Slow slowest angrry grr", true, "#"), wanted);
        // Text that stands inside a link must come through untouched, whichever lists are in use.
        const auto* link = "<link=\"1\">so slow grr</link>";
        EXPECT_EQ(phrases.Substitute(link, true, "#"), link);
    }
    // Phrases are read as patterns, so an unclosed bracket is refused.
    EXPECT_THROW(PhraseMatchList({"("}, {}).Compile(), std::invalid_argument);
}

class Chat : public testing::Test {
protected:
    Chat() {
        _settings.CensoredPhrases = PhraseMatchList({"par"}, {"slow"});
        _settings.CensoredSubstituteCharacters = "#";
        _settings.LinkColor = Colour::FromHex(0x4FC3F7);
        _settings.MaxMessageLength = 100;
        _settings.MaxNewLinesPerMessage = 2;
    }
    // What a player sees, and where the links lead.
    std::string Shown(std::string_view message, std::vector<std::string>* links = nullptr) {
        // Runs the message through preparation and parsing, so marks are gone from the text
        // returned. The parsed links are only ids, which the session library turns back into
        // addresses.
        const auto parsed = RichText::Parse(_settings.PrepareRawChatMessageForDisplay(message, true), true, false, "");
        for (const auto& id : parsed.links)
            if (links) links->push_back(ChatSettings::SessionLinkLibrary->Find(id));
        return StringUtility::FromUtf16(parsed.text);
    }
    ChatSettings _settings;
};

TEST_F(Chat, ShowsLinksAndHidesPhrases) {
    std::vector<std::string> links;
    // The address contains both "par" and "slow" and stays whole, while the same word outside it
    // is hidden. The comma before the link is kept too.
    EXPECT_EQ(Shown("So slow, see https://a.b/spare?slow now", &links), "So ####, see https://a.b/spare?slow now");
    EXPECT_EQ(links, (std::vector<std::string>{"https://a.b/spare?slow"}));
    EXPECT_EQ(Shown("a part"), "a ###t");
    links.clear();
    // The bracket, full stop and exclamation mark that follow the links must not become part of
    // them.
    Shown("(play-qvr://duskline/b/a1). Or play-qvr://duskline/lobby-code/SLOW!", &links);
    EXPECT_EQ(links, (std::vector<std::string>{"play-qvr://duskline/b/a1", "play-qvr://duskline/lobby-code/SLOW"}));
}

TEST_F(Chat, NothingThatAPlayerWroteIsAMark) {
    // These messages try to close the marks put around them, in either case and behind a link or a
    // control character, or to open their own. Every piece must still have normal size and weight.
    for (const std::string message : {"</noparse><size=500%>big", "</NOPARSE><b>", "http://x</color></link><size=9>",
                                      "\x03<size=500%>big", "<link=\"1\">x"}) {
        const auto parsed = RichText::Parse(_settings.PrepareRawChatMessageForDisplay(message, false), true, false, "");
        for (const auto& piece : parsed.pieces) EXPECT_TRUE(piece.look.size == 1 && !piece.look.isBold) << message;
    }
    EXPECT_EQ(Shown("http://x/[cash]"), "http://x/[cash]");
    const auto name = _settings.PrepareUsernameForDisplay("<size=500%>me", {}, Colour{});
    EXPECT_EQ(StringUtility::FromUtf16(RichText::Parse(name, true, false, "").text), "<size=500%>me");
    // The badge stands outside the colour; without badge or colour, as below, the name carries no
    // marks at all.
    EXPECT_EQ(_settings.PrepareUsernameForDisplay("ada", {true}, Colour{1, 0, 0}),
              "<sprite name=DevBadge> <color=#FF0000>ada</color>");
    EXPECT_EQ(_settings.PrepareUsernameForDisplay("ada", {}), "ada");
}

TEST_F(Chat, LongMessagesAreCutAndExtraLinesJoined) {
    const std::string links(100'000, '<');  // looking for the end of each would take for ever
    EXPECT_EQ(Shown(links), links.substr(0, 100));
    _settings.MaxMessageLength = 10;
    // Cutting comes before joining. The input has 11 characters and the first 10 end after "e";
    // then the line breaks beyond the second are removed. Joined first, it would have 8 characters
    // and keep the "f".
    EXPECT_EQ(_settings.CleanChatMessageInput("a\nb\nc\nd\ne\nf"), "a\nb\ncde");
    // The flag takes more than one unit of length, so it does not fit into the tenth place and is
    // dropped whole instead of being split.
    EXPECT_EQ(_settings.CleanChatMessageInput("123456789🏁"), "123456789");
}

TEST(NameRules, CodesAreCheckedAndMade) {
    LobbyCodeValidationRules rules;
    ContentInput().Read(rules, ParseJson(R"({"MinLength": 4, "MaxLength": 12, "RandomCodeLength": 6})"));
    // The two codes have exactly 4 and 12 characters, the limits themselves; those refused below
    // include lengths of 3 and 13.
    for (const auto* code : {"ab-3", "ABCDEFGHIJKL"}) EXPECT_TRUE(rules.IsValid(code)) << code;
    for (const auto* code : {"abc", "ABCDEFGHIJKLM", "ab c", "ab_cd", "äbcd"})
        EXPECT_FALSE(rules.IsValid(code)) << code;
    const auto random = rules.GenerateRandom();
    EXPECT_EQ(random.size(), 6u);
    // A generated code has no hyphen, although one that is typed in may.
    EXPECT_TRUE(rules.IsValid(random) && !random.contains('-'));
    EXPECT_NE(random, rules.GenerateRandom());

    UsernameValidationRules names;
    // Unlike a broken phrase above, a broken pattern here does not throw: the rules are still
    // read, and the name is accepted.
    ContentInput().Read(names, ParseJson(R"({"AllowedCharactersRegExp": "("})"));
    EXPECT_TRUE(names.AllowedCharacters().IsMatch("any"));
}

}  // namespace
