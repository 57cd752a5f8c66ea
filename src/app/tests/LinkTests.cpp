/*
 * Checks how links from outside are parsed, handed to handlers, kept waiting and logged, and which
 * addresses the game opens itself. Most tests send a link through the manager and look at what a
 * small listener was given. Handlers stay registered only as long as their scope object lives, so
 * the order and nesting of those objects is part of what is tested.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/links/GameInboundLinks.h"
#include "app/links/OpenUrlOnClick.h"
#include "app/links/QvrLinkvane.h"
#include "engine/assets/Template.h"
#include "engine/frame/App.h"
#include "engine/services/AppLinks.h"
#include "engine/services/Browser.h"
#include "gamedata/tests/ContentDatabase.h"
#include "gamedata/tests/TestDatabase.h"

namespace {

// A handler with a fixed answer. It remembers a link only when it answers that it handled it, so
// an empty taken means that no link was accepted.
struct Listener final : IInboundLinkHandler {
    explicit Listener(Result answer = Result::Handled) : answer(answer) {}
    Result answer;
    InboundLinkDataRef taken;
    Result HandleInboundLink(const InboundLinkDataRef& data) override {
        if (answer == Result::Handled) taken = data;
        return answer;
    }
};

class InboundLinks : public testing::Test {
protected:
    // Sets the manager up with the game's own kinds of link before each test.
    InboundLinks() { InboundLinkManager::InitOnLoad(GameInboundLinks()); }
    template<class T>
    static std::shared_ptr<const T> Open(const std::string& link) {
        Listener listener;
        const auto listens = InboundLinkManager::AddHandlerScope(listener, false);
        EXPECT_TRUE(InboundLinkManager::TryHandleInboundLink(link)) << link;
        return std::dynamic_pointer_cast<const T>(listener.taken);
    }
    LogLines log;
};

TEST_F(InboundLinks, SayWhatTheyLeadTo) {
    // The x stands where a host would and carries no meaning; the slash at the end doesn't count
    // either.
    EXPECT_EQ(Open<BuildShareInboundLink>("play-qvr://x/b/a1/")->ShareId, "a1");
    EXPECT_EQ(Open<BuildShareInboundLink>("https://duskline.example/b/p/a1")->ShareId, "a1");
    // The usual port may be spelled out, and %31 is an escaped 1.
    EXPECT_EQ(Open<PhotoShareInboundLink>("http://duskline.example:80/p/a%31")->ShareId, "a1");
    // The code is unescaped twice: %2520 becomes %20 and then a space, and the plus becomes a
    // space as well. Here the kind of link stands in the host's place, without an x before it.
    EXPECT_EQ(Open<LobbyCodeInboundLink>("play-qvr://lobby-code/A%2520B+C")->LobbyCode, "A B C");
    EXPECT_EQ(Open<LobbyCodeInboundLink>("play-qvr://x/lobby-code/A")->GameServerName, "");
    EXPECT_EQ(Open<LobbyCodeInboundLink>("play-qvr://x/local-7/lobby-code/A")->GameServerName, "local-7");
    EXPECT_EQ(Open<NewsFeedInboundLink>("play-qvr://x/news-feed/+3")->EntryIndex, 3);
    // A bad index doesn't spoil the link: it still opens the news feed, just without an entry.
    EXPECT_FALSE(Open<NewsFeedInboundLink>("play-qvr://x/news-feed/3x")->EntryIndex);
    EXPECT_TRUE(Open<OpenMailboxInboundLink>("play-qvr://x/mailbox/"));
    EXPECT_EQ(Open<VerificationCodeInboundLink>("play-qvr://x/verification-code?a=b&code=123456#c")->VerificationCode,
              "123456");
}

TEST_F(InboundLinks, ForgiveMisspeltNames) {
    // Has to live through the test, as the names are resolved against its definitions.
    const ContentDatabase content;
    const auto car = [](const char* name) { return Open<ViewCarInboundLink>("play-qvr://x/car/" + std::string(name)); };
    // One letter is missing and the case differs, yet the car is found; the next line shows that a
    // name too far off gives none.
    EXPECT_EQ(car("NIBET")->TryResolveCarDefinition(), GameDatabase::Lookup<CarDefinition>("nibbet"));
    EXPECT_FALSE(car("a-completely-different-car")->TryResolveCarDefinition());
    EXPECT_EQ(Open<ViewDistrictInboundLink>("play-qvr://x/district/brinehok")->TryResolveDistrictDefinition(),
              GameDatabase::Lookup<DistrictDefinition>("brinehook"));
}

TEST_F(InboundLinks, OfOthersAreNone) {
    // The known host appears as the start of a longer one, as a user name, in a path and behind a
    // backslash, and none of these counts as the host. The rest have a foreign scheme, no id, an
    // unknown kind, no code or no text at all.
    for (const char* link :
         {"https://duskline.example.evil.example/b/x", "https://duskline.example@evil.example/b/x",
          "https://evil.example/duskline.example/b/x", "https://evil.example\\@duskline.example/b/x", "ftp://x/b/x",
          "play-qvr://x/b/", "play-qvr://nowhere", "play-qvr://x/verification-code", ""})
        EXPECT_FALSE(InboundLinkManager::TryHandleInboundLink(link)) << link;
    // Links that can't be parsed are dropped at once and don't wait for a handler.
    EXPECT_TRUE(InboundLinkManager::UnhandledInboundLinks().empty());
}

TEST_F(InboundLinks, KeepCodesOutOfTheLog) {
    // Raised as the system's event and not passed to the manager directly, so that the logging on
    // that path is covered.
    for (const char* link : {"play-qvr://x/verification-code?code=123456&b=c", "https://evil.example/?code=123456"})
        AppLinks::OnLink.Raise(link);
    // Only the value of the code is masked; the other parameters stay readable. The foreign link
    // is logged without its query.
    EXPECT_THAT(log.lines,
                testing::Contains(testing::HasSubstr("received: play-qvr://x/verification-code?code=***&b=c")));
    EXPECT_THAT(log.lines, testing::Contains(testing::HasSubstr("Could not parse link: https://evil.example/")));
    EXPECT_THAT(log.lines, testing::Not(testing::Contains(testing::HasSubstr("123456"))));
    Listener listener;
    // Takes over the verification link that is still waiting, so that none is left behind.
    const auto listens = InboundLinkManager::AddHandlerScope(listener, true);
}

TEST_F(InboundLinks, WaitForWhoeverWantsThem) {
    struct Broken final : IInboundLinkHandler {
        Result HandleInboundLink(const InboundLinkDataRef&) override { throw std::runtime_error("broken"); }
    } broken;
    // One listener accepts and one declines; together with the broken handler they cover the three
    // ways a handler can respond.
    Listener old, declining(IInboundLinkHandler::Result::Ignore);
    {
        const auto first = InboundLinkManager::AddHandlerScope(old, false);
        const auto second = InboundLinkManager::AddHandlerScope(declining, false);
        const auto third = InboundLinkManager::AddHandlerScope(broken, false);
        InboundLinkManager::TryHandleInboundLink("play-qvr://x/mailbox");
        // Neither the refusal nor the exception keeps the link from the listener that wants it.
        // The exchange also empties it for the checks below.
        EXPECT_TRUE(std::exchange(old.taken, nullptr));
    }
    // The scopes above have ended, so nobody handles this link and it has to wait.
    InboundLinkManager::TryHandleInboundLink("play-qvr://x/mailbox");
    // With false the handler gets only links that come later; with true, as below, it is given the
    // waiting one at once, which also removes it from the list.
    const auto late = InboundLinkManager::AddHandlerScope(old, false);
    EXPECT_FALSE(old.taken);
    const auto wanting = InboundLinkManager::AddHandlerScope(old, true);
    EXPECT_TRUE(old.taken);
    EXPECT_TRUE(InboundLinkManager::UnhandledInboundLinks().empty());
}

TEST(Linkvane, OpensPagesAlone) {
    const LogLines log;
    std::string opened;
    // Stands in for the real browser and appends each address to one string. It refers to a local
    // variable, so the former opener must be put back before the test ends.
    const auto opener = std::exchange(Browser::Opener, [&](const std::string& url) { return opened += url, true; });
    // Only the first is a web page; the mail address, the local file and the text without a scheme
    // must not reach the opener.
    for (const char* url : {"https://example.org/a", "mailto:a@example.org", "file:///etc/passwd", "example.org"})
        QvrLinkvane::Open(url).Forget();
    // Reads a component with its address from JSON and clicks it, to show that clicks open pages
    // too.
    const Owned<Template> page(
        Template::Read("test/page", R"({ "name": "Page", "OpenUrlOnClick": { "Url": "https://example.org/b" } })"));
    page->Root().GetComponent<OpenUrlOnClick>()->OnQvrClick();
    Browser::Opener = opener;
    App::Reset();
    // The two addresses joined prove that each was opened once, in this order, and nothing else
    // was.
    EXPECT_EQ(opened, "https://example.org/ahttps://example.org/b");
}

}  // namespace
