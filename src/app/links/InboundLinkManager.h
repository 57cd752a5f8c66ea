// Links that lead into the game: those that open the program, and those in news and chat. The first path that occurs in
// a link says what it is; then the handlers are asked, the newest first. What none of them takes waits for the next one
// that wants what waited.
//
// Links come from anywhere. Only the game's own scheme and domains count, and codes in them stay out of the log.
#pragma once
#include <functional>
#include <memory>

#include "engine/core/Event.h"
#include "engine/data/Fields.h"
#include "foundation/Scopes.h"

struct InboundLinkData {
    virtual ~InboundLinkData() = default;
};
using InboundLinkDataRef = std::shared_ptr<const InboundLinkData>;

class IInboundLinkHandler {
public:
    enum class Result {
        Handled,  // taken, even if the work has only begun
        Ignore
    };
    virtual ~IInboundLinkHandler() = default;
    virtual Result HandleInboundLink(const InboundLinkDataRef& inboundLinkData) = 0;
};

// Which links a game takes. The kinds of data are made from the decoded link and throw where it makes no sense.
struct InboundLinkRules {
    struct Parser {
        std::string Path, Type;
        std::function<InboundLinkDataRef(const std::string& link)> Make;
    };
    template<class T>
    static Parser ParserOf(const char* path) {
        return {path, std::string(TypeNameOf<T>()),
                [](const std::string& link) { return std::make_shared<const T>(link); }};
    }
    std::vector<std::string> CustomSchemes, AssociatedDomains;
    std::vector<Parser> Parsers;
};

class InboundLinkManager {
public:
    // When the program starts; goes on with the link that opened it.
    static void InitOnLoad(InboundLinkRules rules);

    static bool CanHandleInboundLink(std::string_view url);
    // False where it is none of the game's.
    static bool TryHandleInboundLink(const std::string& link);

    static void AddHandler(IInboundLinkHandler& handler, bool processQueued);
    static void RemoveHandler(const IInboundLinkHandler& handler) { std::erase(_activeHandlers, &handler); }
    static Scope AddHandlerScope(IInboundLinkHandler& handler, bool processQueued);

    // For a handler that has taken a link and goes before it could follow it.
    static void Requeue(InboundLinkDataRef data) { _unhandledInboundLinks.push_back(std::move(data)); }
    static const std::vector<InboundLinkDataRef>& UnhandledInboundLinks() { return _unhandledInboundLinks; }

private:
    static void OnInboundLinkReceived(const std::string& link);
    static InboundLinkDataRef Parse(const std::string& link);
    static bool Offer(IInboundLinkHandler& handler, const InboundLinkDataRef& data, const char* success);

    static inline InboundLinkRules _rules;
    static inline std::vector<InboundLinkDataRef> _unhandledInboundLinks;
    static inline std::vector<IInboundLinkHandler*> _activeHandlers;
    static inline Subscription _inboundLinkSource;
};
