/*
 * Takes inbound links while a place is active and carries each one out in a detached task.
 * HandleInboundLink answers at once and starts Follow, which waits until neither the place nor the
 * first lessons hold links back, closes overlays and then acts by the link's type: it sets a
 * request on ProceedTcs or opens something over the place. The pause condition and the cancel
 * source of what was opened sit behind shared pointers, held by the handler and its running tasks
 * alike. A link whose wait breaks off goes back to the queue.
 */
#include "shell/CommonInboundLinkGameNavHandler.h"

#include "app/navigation/IWorldMap.h"
#include "engine/core/DynamicTypeName.h"
#include "engine/core/Waits.h"
#include "foundation/D.h"
#include "gamedata/GameDatabase.h"
#include "model/TutorialUtilities.h"
#include "model/metagame/TutorialData.h"
#include "shell/HeaderBar.h"
#include "shell/Openers.h"
#include "shell/UiHelper.h"

std::unique_ptr<CommonInboundLinkGameNavHandler> CommonInboundLinkGameNavHandlerBuilder::Build() const {
    return std::make_unique<CommonInboundLinkGameNavHandler>(*this);
}

CommonInboundLinkGameNavHandler::CommonInboundLinkGameNavHandler(CommonInboundLinkGameNavHandlerBuilder builder)
    : _builder(std::move(builder)) {
    // Links handled before AddHandler returns see _hasTakenQueue still false, which marks them as
    // having come with the place. The flag must therefore be set after the call.
    InboundLinkManager::AddHandler(*this, true);
    _hasTakenQueue = true;
}

template<class T>
static const T* As(const InboundLinkDataRef& link) {
    // Gives null for a link of another type, so Follow can try one type after the other.
    return dynamic_cast<const T*>(link.get());
}

// The last one is for the dialog that asks for the code.
IInboundLinkHandler::Result CommonInboundLinkGameNavHandler::HandleInboundLink(
    const InboundLinkDataRef& inboundLinkData) {
    if (!inboundLinkData || As<VerificationCodeInboundLink>(inboundLinkData)) return Result::Ignore;
    // Follow is static and gets copies, so it can outlast this handler without touching it; the
    // token from _cts ties it to the handler's life.
    Follow(_builder, inboundLinkData, _pauseCondition, _opened, _hasTakenQueue, _cts.Token()).Forget();
    return Result::Handled;
}

// There is one condition at a time: a new one replaces the last, and the end of a scope empties
// it. The scope shares the pointer, so it may end after the handler.
Scope CommonInboundLinkGameNavHandler::PauseConditionScope(std::function<bool()> pauseCondition) {
    *_pauseCondition = std::move(pauseCondition);
    return Scope([condition = _pauseCondition] { *condition = nullptr; });
}

static QvrNavigationRequestRef ToGarage(std::string buildShareId, std::string lobbyCode) {
    auto request = std::make_shared<GarageNavReq>();
    request->BuildShareId = std::move(buildShareId);
    request->LobbyCode = std::move(lobbyCode);
    return request;
}

// None, with a line that says why, where no dealer has the car.
static QvrNavigationRequestRef ToDealerOf(const ViewCarInboundLink& link) {
    const auto car = link.TryResolveCarDefinition();
    if (!car) {
        D::Log("QvrDeepLinkNavigationHandler failed to resolve car definition from deep link data {0}",
               link.FuzzyCarDefinitionId);
        return nullptr;
    }
    // If several dealers sell the car, the first in the database's order is taken.
    for (const auto& dealer : GameDatabase::GetAllElements<CarDealerDefinition>())
        if (std::ranges::find(dealer->SoldCars, car) != dealer->SoldCars.end())
            return std::make_shared<CarDealerNavReq>(dealer, car);
    D::Log("QvrDeepLinkNavigationHandler failed to find appropriate car dealer for car definition " + car->GetId());
    return nullptr;
}

static void ShowOnMap(const ViewDistrictInboundLink& link, const GameData& gameData) {
    const auto map = IWorldMap::Instance;
    if (!map || !gameData.ActiveCar())
        return D::Log("There is no map yet for the link to " + link.FuzzyDistrictDefinitionId);
    const auto district = link.TryResolveDistrictDefinition();
    if (!district)
        return D::Log("QvrDeepLinkNavigationHandler failed to resolve district definition from deep link data {0}",
                      link.FuzzyDistrictDefinitionId);
    // Read before Open changes it, since SelectDistrict is told whether the map was opened just
    // now.
    const bool wasOpen = map->IsOpen();
    if (!wasOpen) map->Open();
    map->SelectDistrict(*district, !wasOpen);
}

// They lead from the garage to the first race, and would not begin again elsewhere.
static bool HasFirstLessons(const Ref<GameServerClient>& client) {
    // The session is tested before its data is used. A player without cars does not count as being
    // in these lessons.
    if (!client || !client->HasSession() || client->GameData().Cars().empty()) return false;
    const auto& lessons = GameDatabase::First<TutorialData>();
    return TutorialUtilities::IsDue(client->GameData(), lessons.MetagameLoopInstructions,
                                    lessons.MetagameTutorialGarageProcessPrefab);
}

// Links that come with the place have to wait until it says whether they may.
static Task<> WaitForTurn(std::function<bool()> isPaused, bool comesWithPlace, CancelToken ct) {
    // The place can set its pause condition only once its handler is built, so a link taken during
    // construction gives it a frame to do so.
    if (comesWithPlace) co_await NextFrame(ct);
    if (isPaused()) co_await WaitWhile(isPaused, ct);
}

Task<> CommonInboundLinkGameNavHandler::Follow(CommonInboundLinkGameNavHandlerBuilder builder, InboundLinkDataRef link,
                                               PauseCondition pauseCondition, Opened opened, bool closesOpened,
                                               CancelToken ct) {
    // Evaluated anew at each check, so a condition set or cleared during the wait counts. An empty
    // function means that the place does not object.
    const auto isPaused = [=, client = builder.GameServerClient] {
        return (*pauseCondition && (*pauseCondition)()) || HasFirstLessons(client);
    };
    const auto turn = WaitForTurn(isPaused, !closesOpened, ct);
    // Waits for the end, good or bad, so that a wait broken off can be noticed below and its link
    // requeued instead of lost.
    co_await turn.Ended();
    if (turn.HasFailed()) {  // with the place: the next one follows it
        turn.MarkObserved();
        co_return InboundLinkManager::Requeue(link);
    }
    const auto* district = As<ViewDistrictInboundLink>(link);
    UiHelper::CloseOverlays(
        {.Store = true, .Mailbox = true, .Chat = true, .WorldMap = district ? std::nullopt : std::optional(true)});

    // The new source takes the place of the one under which the previous link opened something,
    // and the awaits below run on its token. Of the links that came with the place, only the first
    // to get here takes the source; the others stay on the handler's token.
    if (closesOpened || !opened->Token().stop_possible()) {  // of those that have waited, the newest comes first
        *opened = CancelOnDisposeCts::Create(ct);
        ct = opened->Token();
    }

    const auto& client = builder.GameServerClient;
    const auto& openers = Openers::All();
    const auto open = [](const auto& opener, const auto&... arguments) {
        if (opener) opener(arguments...).Forget();
    };
    if (const auto* build = As<BuildShareInboundLink>(link)) {
        builder.ProceedTcs.TrySet(ToGarage(build->ShareId, {}));
    } else if (const auto* lobby = As<LobbyCodeInboundLink>(link)) {
        // A link that names no server is followed as it is. Otherwise a name other than the
        // current server's ends in a refusal, without navigation.
        const auto& server = lobby->GameServerName;
        if (!server.empty() && server != (co_await client->GetGameServerDetails(ct)).Name)
            co_return co_await UiHelper::ShowRefusal({Refusal::ShareUnknown}, ct);
        builder.ProceedTcs.TrySet(ToGarage({}, lobby->LobbyCode));
    } else if (const auto* car = As<ViewCarInboundLink>(link)) {
        // Without a request the player stays in this place.
        if (const auto request = ToDealerOf(*car)) builder.ProceedTcs.TrySet(request);
    } else if (district) {
        ShowOnMap(*district, client->GameData());
    } else if (const auto* photo = As<PhotoShareInboundLink>(link)) {
        open(openers.PhotoShare, client, photo->ShareId, ct);
    } else if (const auto* news = As<NewsFeedInboundLink>(link)) {
        open(openers.NewsFeed, client, news->EntryIndex, ct);
    } else if (As<OpenMailboxInboundLink>(link)) {
        if (auto* bar = HeaderBar::Instance()) bar->OpenMailbox();
    }
}
