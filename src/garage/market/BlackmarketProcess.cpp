#include "garage/BlackmarketProcess.h"

#include "app/navigation/SceneFactory.h"
#include "cars/visuals/livery/QvrDecalTextureBakingSystem.h"
#include "foundation/AsyncTaskUtilities.h"
#include "foundation/InstancingStage.h"
#include "foundation/NavLoop.h"
#include "foundation/TextFormat.h"
#include "garage/PlaceVisit.h"
#include "garage/market/BlackmarketHomeScreen.h"
#include "garage/market/BrowsePremiumItemsScreen.h"
#include "garage/market/CarItemPackPurchasesScreen.h"
#include "garage/market/TryOn.h"
#include "map/WorldMapScreen.h"
#include "model/BlackmarketPurchase.h"
#include "realtime/ChatHub.h"
#include "shell/HeaderBarShowRequestBuilder.h"
#include "store/TransactionHandler.h"
#include "ui/CommonTemplates.h"
#include "ui/LoadingIndicator.h"

REGISTER_TYPE(BlackmarketProcess);

Task<QvrNavigationRequestRef> BlackmarketProcess::Run(Ref<SessionClients> sessionClients, CancelToken ct) {
    auto& process = InstancingStage::Instantiate(CommonTemplates::Processes().BlackmarketProcess.Get());
    process.Owner().KeepAcrossScenes();
    process._gameServerClient = &sessionClients->GameServerClient();
    process._carMeetClient = &sessionClients->CarMeetClient();
    const auto ends = DisposeAtEnd(process);
    co_return co_await process.DoRun(ct);
}

Task<QvrNavigationRequestRef> BlackmarketProcess::DoRun(CancelToken ct) {
    const auto sharpLivery = QvrDecalTextureBakingSystem::ResolutionMultiplierScope(1, 0.5f);
    Owned<GarageState> state;
    {
        const auto loading =
            LoadingIndicator::Instance()->ShowScope(FormatText(TextOf(_travelingTo), TextOf(_blackmarket)));
        co_await SceneFactory::Instance()->LoadAndSetBlackmarketActive(ct);
        state = MakeOwned<GarageState>(ActiveCar()->Build(), _gameServerClient, ct);
        _state = state.get();
        co_await state->WaitUntilCarSpawned({}, ct);
        co_await AsyncTaskUtilities::GcAndWaitForStableFrameRate(ct);
    }
    const auto others =
        MakeOwned<CarMeetSessionManager>(TextOf(_blackmarket), "blackmarket", ActiveCar()->Build(), *_carMeetClient);
    _carMeetSession = others.get();
    const auto chat = ChatHub::AddChannelScope(&others->CarMeetLobby(), true, false);
    state->CarSpawned.Add(others.get(),
                          [this](const auto&, const auto& build) { _carMeetSession->UpdateCarBuild(build); });
    const auto header = HeaderBarShowRequestBuilder::Create().WithStoreButton().ShowScope();
    WorldMapScreen::Instance()->EnteredBlackmarket();
    const auto screens = [this](CancelToken stay) { return _state->UnlessDamaged(HandleNavLoop(stay)); };
    co_return co_await ShowPlace([=, this] { return StayAtPlace(_gameServerClient, screens, ct); }, ct);
}

Task<QvrNavigationRequestRef> BlackmarketProcess::HandleNavLoop(CancelToken ct) {
    const auto exit = co_await NavLoop<ExitNavReq>(
        BaseNavReq(HomeNavReq{true}), [=, this](const auto& next) { return Do(next, ct); }, ct);
    co_return exit.QvrNavigationRequest;
}

Task<BlackmarketProcess::BaseNavReq> BlackmarketProcess::Do(HomeNavReq home, CancelToken ct) {
    using enum BlackmarketHomeScreen::Result;
    _state->SetCar(ActiveCar()->Build());
    const auto bubble = ChatHub::HideBubbleScope();
    const auto action = co_await WithScopes([&](AsyncScopes& scopes) {
        auto& screen = scopes.Add(BlackmarketHomeScreen::Instantiate(*_state, &_carMeetSession->CarMeetLobby()));
        if (home.InitialEntry) {
            _state->CameraController().SnapToTargetOffset();
            _state->CameraController().ZoomAnimation(1);
        }
        return screen.OnActionSelected.Next(ct);
    });
    if (action == BrowsePremiumItems) co_return BrowsePremiumItemsNavReq{};
    if (action == BrowseCarItemPackPurchases) co_return BrowseCarItemPackPurchasesNavReq{};
    co_return LeaveNavReq{};
}

Task<BlackmarketProcess::BaseNavReq> BlackmarketProcess::Do(LeaveNavReq, CancelToken ct) {
    co_await ShowMap(ct);
    co_return HomeNavReq{};
}

// ------------------------------------------------------------------------------------------------- browsing and buying

template<class T>
std::vector<Ref<T>> BlackmarketProcess::Offers() const {
    std::vector<Ref<T>> offers;
    for (const auto& offer : ActiveCar()->PurchasableFromBlackmarket())
        if (auto* match = dynamic_cast<T*>(offer.Get())) offers.emplace_back(match);
    return offers;
}

Task<BlackmarketProcess::BaseNavReq> BlackmarketProcess::Do(BrowsePremiumItemsNavReq, CancelToken ct) {
    const Answer answer;
    co_return co_await WithScopes([&](AsyncScopes& scopes) {
        auto& screen =
            scopes.Add(BrowsePremiumItemsScreenBuilder::Create(ActiveCar()->CarDefinition, _gameServerClient, _state)
                           .WithItemList(Offers<CarEarnableDefinition>())
                           .Instantiate());
        screen.OnBackClicked.Add(this, [answer] { answer.TrySet(HomeNavReq{}); });
        screen.OnSelectionChange.Add(this,
                                     [this](const auto& item) { _state->SetCar(BuildWithItem(*ActiveCar(), item)); });
        screen.OnBuyClick.Add(this, [this, answer, ct](const auto& item) { Buy(item, answer, ct); });
        return Attach(answer.Get(), ct);
    });
}

bool BlackmarketProcess::IsOwned(const EarnableDefinition& offer) const {
    return Refusal::IsOwned(BlackmarketPurchase::WhyNot(offer, *ActiveCar(), _gameServerClient->GameData().Wallet()));
}

void BlackmarketProcess::Buy(const Ref<CarEarnableDefinition>& item, const Answer& answer, const CancelToken& ct) {
    const auto reward = std::make_shared<CarItemReward>();
    reward->ItemDefinition = item;
    const bool isOwned = IsOwned(*item);
    TransactionHandler::Create(*_gameServerClient)
        .SetCost(isOwned ? CurrencyBundle() : BlackmarketPurchase::CostOf(*item, *ActiveCar()->CarDefinition))
        .SetProductAndOutcome(reward)
        .OnExecute([client = _gameServerClient, item, isOwned, ct] {
            return isOwned ? Finished()
                           : client->PurchaseFromBlackmarket(client->GameData().ActiveCar(), item, true, ct);
        })
        .OnSucceeded([answer] { answer.TrySet(HomeNavReq{}); })
        .RunOrTell(ct)
        .Forget();
}

Task<BlackmarketProcess::BaseNavReq> BlackmarketProcess::Do(BrowseCarItemPackPurchasesNavReq, CancelToken ct) {
    const Answer answer;
    std::optional<RewardPreviewCycler> preview;
    co_return co_await WithScopes([&](AsyncScopes& scopes) {
        auto& screen =
            scopes.Add(BrowseCarItemPackPurchasesBuilder::Create(ActiveCar()->CarDefinition, _gameServerClient, _state)
                           .WithPackList(Offers<CarItemPackPurchaseDefinition>())
                           .Instantiate());
        scopes.Add([&preview] { return preview.reset(), Finished(); });
        screen.OnBackClicked.Add(this, [answer] { answer.TrySet(HomeNavReq{}); });
        screen.OnSelectionChange.Add(this, [this, &preview, ct](const auto& pack) {
            preview.emplace(ActiveCar()->Build(), _state, pack->Rewards, ct);
        });
        screen.OnBuyClick.Add(this, [this, answer, ct](const auto& pack) { Buy(pack, answer, ct); });
        return Attach(answer.Get(), ct);
    });
}

void BlackmarketProcess::Buy(const Ref<CarItemPackPurchaseDefinition>& pack, const Answer& answer,
                             const CancelToken& ct) {
    const bool isOwned = IsOwned(*pack);
    TransactionHandler::Create(*_gameServerClient)
        .SetCost(isOwned ? CurrencyBundle() : pack->Cost)
        .SetProduct(pack)
        .SetOutcome(pack->Rewards)
        .OnExecute([client = _gameServerClient, pack, isOwned, ct] {
            return isOwned ? Finished() : client->PurchaseCarItemPack(client->GameData().ActiveCar(), pack, ct);
        })
        .OnSucceeded([answer] { answer.TrySet(HomeNavReq{}); })
        .RunOrTell(ct)
        .Forget();
}
