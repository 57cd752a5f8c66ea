// Follows links into the game while the player is somewhere: to a place elsewhere, which ends this one, or to something
// that opens over it. Every place holds one. Links that came before the first one are taken at once.
//
//   const auto links = CommonInboundLinkGameNavHandlerBuilder::Create(proceed, client).Build();
#pragma once
#include "app/links/GameInboundLinks.h"
#include "app/navigation/QvrNavigationRequest.h"
#include "backend/GameServerClient.h"
#include "foundation/CancelOnDisposeCts.h"

class CommonInboundLinkGameNavHandler;

class CommonInboundLinkGameNavHandlerBuilder {
public:
    ProceedTcs ProceedTcs;
    Ref<::GameServerClient> GameServerClient;

    static CommonInboundLinkGameNavHandlerBuilder Create(::ProceedTcs proceedTcs,
                                                         ::GameServerClient& gameServerClient) {
        return {std::move(proceedTcs), &gameServerClient};
    }
    std::unique_ptr<CommonInboundLinkGameNavHandler> Build() const;
};

class CommonInboundLinkGameNavHandler final : public IInboundLinkHandler {
public:
    explicit CommonInboundLinkGameNavHandler(CommonInboundLinkGameNavHandlerBuilder builder);
    ~CommonInboundLinkGameNavHandler() override { InboundLinkManager::RemoveHandler(*this); }

    Result HandleInboundLink(const InboundLinkDataRef& inboundLinkData) override;
    // While it holds, links wait.
    Scope PauseConditionScope(std::function<bool()> pauseCondition);

private:
    using PauseCondition = std::shared_ptr<std::function<bool()>>;
    using Opened = std::shared_ptr<CancelOnDisposeCts>;
    static Task<> Follow(CommonInboundLinkGameNavHandlerBuilder builder, InboundLinkDataRef link,
                         PauseCondition pauseCondition, Opened opened, bool closesOpened, CancelToken ct);

    CommonInboundLinkGameNavHandlerBuilder _builder;
    PauseCondition _pauseCondition = std::make_shared<std::function<bool()>>();
    Opened _opened = std::make_shared<CancelOnDisposeCts>();  // by the last link: the next one closes it
    bool _hasTakenQueue = false;
    CancelOnDisposeCts _cts = CancelOnDisposeCts::Create();
};
