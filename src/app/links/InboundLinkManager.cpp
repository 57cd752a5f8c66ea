/*
 * Takes a link through a check of its scheme or host, a parse into typed data and an offer to the
 * handlers. What no handler takes is queued until AddHandler is told to process the queue. Rules,
 * handlers and queue are shared static state, and InitOnLoad has to come first, as without rules
 * no link is accepted. Handlers are kept as bare pointers, so they must be removed before they
 * die.
 */
#include "app/links/InboundLinkManager.h"

#include <ranges>

#include "engine/core/DynamicTypeName.h"
#include "engine/net/PercentEncoding.h"
#include "engine/services/AppLinks.h"
#include "foundation/D.h"
#include "foundation/Regex.h"

static void Log(const std::string& message) { D::Log("InboundLinkManager: " + message); }

// Sign-in codes are secrets.
static std::string WithoutCode(std::string link) {
    for (std::size_t at = 0; (at = link.find("code=", at)) != link.npos;) {
        // Stepping past "code=" keeps the loop from finding the same place again.
        // "?code=123456&x=1" becomes "?code=***&x=1".
        at += 5;
        link.replace(at, std::min(link.find_first_of("&#", at), link.size()) - at, "***");
    }
    return link;
}

// Of a web address, without user and port.
static std::string HostOf(std::string_view url) {
    // 7 and 8 are the lengths of the two prefixes. Other schemes yield an empty host.
    const auto start = url.starts_with("http://") ? 7u : url.starts_with("https://") ? 8u : url.npos;
    if (start == url.npos) return {};
    auto host = url.substr(start, url.find_first_of("/?#\\", start) - start);
    // Everything up to the last "@" is user information: "user@host:443" becomes "host:443", and
    // the next line drops the port. Without an "@", npos + 1 wraps to 0 and nothing is cut.
    host = host.substr(host.rfind('@') + 1);
    return std::string(host.substr(0, host.find(':')));
}

void InboundLinkManager::InitOnLoad(InboundLinkRules rules) {
    Log("Initialising");
    _rules = std::move(rules);
    for (const auto& domain : _rules.AssociatedDomains) Log("Registered Associated Domain: " + domain);
    for (const auto& scheme : _rules.CustomSchemes) Log("Registered Custom Scheme: " + scheme);
    for (const auto& parser : _rules.Parsers) Log("Registered Parser: " + parser.Path + " -> " + parser.Type);
    _inboundLinkSource = AppLinks::OnLink.Subscribe(&OnInboundLinkReceived);
    // The link that opened the program came before the subscription, so it is fetched here. If no
    // handler is registered yet, its data waits in the queue.
    if (!AppLinks::LaunchLink().empty()) OnInboundLinkReceived(AppLinks::LaunchLink());
}

void InboundLinkManager::OnInboundLinkReceived(const std::string& link) {
    Log("Inbound link received: " + WithoutCode(link));
    if (!TryHandleInboundLink(link)) Log("Could not parse link: " + WithoutCode(link));
}

bool InboundLinkManager::CanHandleInboundLink(std::string_view url) {
    const auto host = HostOf(url);
    return std::ranges::any_of(_rules.CustomSchemes, [&](const auto& scheme) { return url.starts_with(scheme); }) ||
           std::ranges::find(_rules.AssociatedDomains, host) != _rules.AssociatedDomains.end();
}

InboundLinkDataRef InboundLinkManager::Parse(const std::string& link) {
    const auto parser =
        std::ranges::find_if(_rules.Parsers, [&](const auto& known) { return link.find(known.Path) != link.npos; });
    if (parser == _rules.Parsers.end()) return nullptr;
    Log("Parsing Inbound Link: " + WithoutCode(link) + " -> " + parser->Type);
    auto plain = link;
    // Has to happen before decoding, so that an encoded plus survives: "a+b%2Bc" becomes "a b+c".
    std::ranges::replace(plain, '+', ' ');
    try {
        return parser->Make(PercentDecode(plain));
    } catch (const std::exception&) {
        D::Exception();
        // A constructor that throws thus ends like an unknown path, and a malformed link doesn't
        // stop the caller.
        return nullptr;
    }
}

bool InboundLinkManager::TryHandleInboundLink(const std::string& link) {
    if (!CanHandleInboundLink(link)) return false;
    // Trailing slashes are dropped because the parsers read the last segment, which would
    // otherwise be empty.
    const auto data = Parse(link.substr(0, link.find_last_not_of('/') + 1));
    if (!data) return false;
    // A handler may come or go while it is asked.
    const auto handlers = _activeHandlers;
    for (auto* handler : handlers | std::views::reverse) {
        // The copied list may still hold a handler that an earlier one removed, so its address is
        // looked up before it is used.
        const bool isActive = std::ranges::find(_activeHandlers, handler) != _activeHandlers.end();
        if (isActive && Offer(*handler, data, "Inbound Link Data was handled by ")) return true;
    }
    Log("Inbound Link Data not handled by any active handler, adding to queue.");
    _unhandledInboundLinks.push_back(data);
    // Waiting in the queue counts as handled, since the link did belong to the game.
    return true;
}

bool InboundLinkManager::Offer(IInboundLinkHandler& handler, const InboundLinkDataRef& data, const char* success) {
    const auto name = DynamicTypeNameOf(handler);  // who takes a link may go with it
    try {
        if (handler.HandleInboundLink(data) == IInboundLinkHandler::Result::Ignore) return false;
        Log(success + name);
        return true;
    } catch (...) {
        D::Error("Exception thrown while handling Inbound Link: {} -> {}", DynamicTypeNameOf(*data), name);
        D::Exception();
        // A handler that throws counts as one that declined: the next is asked, or the data stays
        // queued.
        return false;
    }
}

void InboundLinkManager::AddHandler(IInboundLinkHandler& handler, bool processQueued) {
    _activeHandlers.push_back(&handler);
    if (!processQueued) return;
    // A copy, because a handler may call Requeue or the erase below may shrink the queue during
    // the loop. The latest data is offered first.
    const auto queued = _unhandledInboundLinks;
    for (const auto& data : queued | std::views::reverse)
        if (Offer(handler, data, "Inbound Link Data handled by ")) std::erase(_unhandledInboundLinks, data);
}

Scope InboundLinkManager::AddHandlerScope(IInboundLinkHandler& handler, bool processQueued) {
    AddHandler(handler, processQueued);
    // The scope refers to the handler without owning it, so the handler must outlive the scope.
    return Scope([&handler] { RemoveHandler(handler); });
}
