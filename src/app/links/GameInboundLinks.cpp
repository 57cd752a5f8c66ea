/*
 * Lists the schemes, domains and paths that the link manager accepts, and turns a decoded link
 * into typed data. The manager picks a parser by its path and calls the matching constructor,
 * which cuts its value out of the text. Car and district links keep the name as written and search
 * the database when they are asked to resolve it.
 */
#include "app/links/GameInboundLinks.h"

#include <charconv>

#include "engine/net/PercentEncoding.h"
#include "foundation/Culture.h"
#include "foundation/D.h"
#include "foundation/StringUtility.h"
#include "gamedata/GameDatabase.h"

// The game has no domains yet: these names belong to nobody.
InboundLinkRules GameInboundLinks() {
    // The order matters: the first parser whose path occurs anywhere in the link wins, so one with
    // both "/b/" and "/car/" is a shared build. In custom links the second slash of "://" serves
    // as the leading slash of the path.
    return {.CustomSchemes = {"play-qvr"},
            .AssociatedDomains = {"dev.duskline.example", "staging.duskline.example", "duskline.example"},
            .Parsers = {InboundLinkRules::ParserOf<BuildShareInboundLink>("/b/"),
                        InboundLinkRules::ParserOf<LobbyCodeInboundLink>("/lobby-code"),
                        InboundLinkRules::ParserOf<NewsFeedInboundLink>("/news-feed"),
                        InboundLinkRules::ParserOf<OpenMailboxInboundLink>("/mailbox"),
                        InboundLinkRules::ParserOf<PhotoShareInboundLink>("/p/"),
                        InboundLinkRules::ParserOf<VerificationCodeInboundLink>("/verification-code"),
                        InboundLinkRules::ParserOf<ViewCarInboundLink>("/car/"),
                        InboundLinkRules::ParserOf<ViewDistrictInboundLink>("/district/")}};
}

// Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole text comes back.
static std::string LastSegment(const std::string& link) { return link.substr(link.rfind('/') + 1); }

BuildShareInboundLink::BuildShareInboundLink(const std::string& link) : ShareId(LastSegment(link)) {}
PhotoShareInboundLink::PhotoShareInboundLink(const std::string& link) : ShareId(LastSegment(link)) {}

LobbyCodeInboundLink::LobbyCodeInboundLink(const std::string& link) : LobbyCode(PercentDecode(LastSegment(link))) {
    // The search starts behind "://", so path is the first slash after the host. If the host is
    // followed by /eu/lobby-code/AB, the name is what lies between path and end, "eu". If
    // /lobby-code follows the host directly, path equals end and the name stays empty.
    const auto path = link.find('/', std::min(link.find("://"), link.size() - 3) + 3), end = link.find("/lobby-code");
    if (path < end) GameServerName = link.substr(path + 1, end - path - 1);
}

NewsFeedInboundLink::NewsFeedInboundLink(const std::string& link) {
    auto text = LastSegment(link);
    text.erase(0, text.find_first_not_of(" \t\r\n"));
    text.erase(text.find_last_not_of(" \t\r\n") + 1);
    // from_chars accepts a minus but no plus. A plus gets this far if it was written as %2B, as
    // Parse turns plain ones into spaces.
    if (text.starts_with('+')) text.erase(0, 1);
    int index = 0;
    const auto [end, problem] = std::from_chars(text.data(), text.data() + text.size(), index);
    // The whole text has to be a number: "3" gives 3, while "3x", an empty text or an overflow
    // leave EntryIndex unset.
    if (problem == std::errc() && end == text.data() + text.size()) EntryIndex = index;
}

VerificationCodeInboundLink::VerificationCodeInboundLink(const std::string& link) {
    const auto query = link.substr(std::min(link.find('?'), link.size()));
    // The "?" or "&" is part of the search so that a parameter whose name merely ends in "code"
    // doesn't match. Both patterns are six characters long, hence the 6 below.
    auto at = query.find("?code=");
    if (at == query.npos) at = query.find("&code=");
    // Parse catches this and returns null, so the link counts as not handled.
    if (at == query.npos) throw std::invalid_argument("The link brings no code");
    // In "?code=123456&x=1" the value starts at 6 and the "&" is at 12, which leaves six
    // characters. With no delimiter the count is huge and substr stops at the end.
    VerificationCode = query.substr(at + 6, query.find_first_of("&#", at + 6) - at - 6);
}

ViewCarInboundLink::ViewCarInboundLink(const std::string& link) : FuzzyCarDefinitionId(LastSegment(link)) {}
ViewDistrictInboundLink::ViewDistrictInboundLink(const std::string& link)
    : FuzzyDistrictDefinitionId(LastSegment(link)) {}

template<class T>
static Ref<T> Resolve(const std::string& fuzzyId, const char* link, const char* kind) {
    constexpr int mostMistakes = 5;
    // Lower case follows the invariant culture, so the player's language can't change which names
    // match.
    const auto lower = [](const std::string& text) { return Culture::Invariant().ToLower(text); };
    const auto found = StringUtility::FuzzyMatch(
        GameDatabase::GetAllElements<T>(), [&](const Ref<T>& item) { return lower(item->GetId()); }, lower(fuzzyId),
        mostMistakes);
    if (found)
        D::Log("{}: Resolved {} definition {} to {}", link, kind, fuzzyId, found->GetId());
    else
        D::Log("{}: Could not resolve {} definition {}", link, kind, fuzzyId);
    // Null where nothing came close enough; callers have to test for it.
    return found;
}
Ref<CarDefinition> ViewCarInboundLink::TryResolveCarDefinition() const {
    return Resolve<CarDefinition>(FuzzyCarDefinitionId, "ViewCarInboundLink", "car");
}
Ref<DistrictDefinition> ViewDistrictInboundLink::TryResolveDistrictDefinition() const {
    return Resolve<DistrictDefinition>(FuzzyDistrictDefinitionId, "ViewDistrictInboundLink", "district");
}
