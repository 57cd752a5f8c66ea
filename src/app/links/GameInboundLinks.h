// What links into the game can mean.
//
//   play-qvr://b/ID                    a shared build        .../p/ID              a shared photo
//   play-qvr://lobby-code/CODE         a cruise              .../car/NAME          a car at its dealer
//   .../SERVER/lobby-code/CODE         one on that server
//   play-qvr://news-feed/3             an item of the news   .../district/NAME     a district on the map
//   play-qvr://verification-code?code=123456                 .../mailbox
//
// Names of cars and districts may be a little misspelt.
#pragma once
#include <optional>

#include "app/links/InboundLinkManager.h"
#include "gamedata/activities/DistrictDefinition.h"
#include "gamedata/cars/CarDefinition.h"

struct BuildShareInboundLink final : InboundLinkData {
    explicit BuildShareInboundLink(const std::string& link);
    std::string ShareId;
};
struct LobbyCodeInboundLink final : InboundLinkData {
    explicit LobbyCodeInboundLink(const std::string& link);
    std::string LobbyCode;
    std::string GameServerName;  // older links have none
};
struct NewsFeedInboundLink final : InboundLinkData {
    explicit NewsFeedInboundLink(const std::string& link);
    std::optional<int> EntryIndex;
};
struct OpenMailboxInboundLink final : InboundLinkData {
    explicit OpenMailboxInboundLink(const std::string& link) {}
};
struct PhotoShareInboundLink final : InboundLinkData {
    explicit PhotoShareInboundLink(const std::string& link);
    std::string ShareId;
};
struct VerificationCodeInboundLink final : InboundLinkData {
    explicit VerificationCodeInboundLink(const std::string& link);  // throws where it brings no code
    std::string VerificationCode;
};
struct ViewCarInboundLink final : InboundLinkData {
    explicit ViewCarInboundLink(const std::string& link);
    std::string FuzzyCarDefinitionId;
    Ref<CarDefinition> TryResolveCarDefinition() const;
};
struct ViewDistrictInboundLink final : InboundLinkData {
    explicit ViewDistrictInboundLink(const std::string& link);
    std::string FuzzyDistrictDefinitionId;
    Ref<DistrictDefinition> TryResolveDistrictDefinition() const;
};

InboundLinkRules GameInboundLinks();
