/*
 * Shows the contracts of a car as cards lying on a row of slots, and answers its caller through
 * one completion. Show builds the screen and waits; Setup makes the slots and then the cards, and
 * Update moves each card to its slot. Pressing a card starts a collection or a clearing. Two sets
 * of contracts and a busy flag keep a second press from starting the same work, let collections
 * run one at a time and hold back the way back. When the last card is gone, the answer is to
 * browse for new contracts.
 */
#include "contracts/flow/ActiveContractsScreen.h"

#include "app/navigation/IWorldMap.h"
#include "contracts/flow/ReviewManager.h"
#include "engine/core/Waits.h"
#include "foundation/CancelOnDisposeCts.h"
#include "foundation/D.h"
#include "foundation/EnumUtility.h"
#include "foundation/InstancingStage.h"
#include "foundation/VectorUtility.h"
#include "foundation/ui/UiUtilities.h"
#include "gamedata/GameDatabase.h"
#include "shell/HeaderBar.h"
#include "shell/UiHelper.h"
#include "store/RewardGrant.h"
#include "ui/CommonTemplates.h"
#include "world/sound/SoundController.h"

REGISTER_TYPE(ActiveContractsScreen);

namespace {

// Failures are only logged, since the player has asked for nothing here. Callers start it without
// waiting, so it holds up neither the screen nor the next step.
Task<> AskForReview() {
    const auto tell = [](const char* what, ReviewManager::ErrorCode error) {
        D::Exception(std::make_exception_ptr(
            std::runtime_error(fmt::format("Failed to {} review flow: {}", what, EnumUtility::NameOf(error)))));
    };
    const auto flow = co_await ReviewManager::RequestReviewFlow();
    if (flow.Error == ReviewManager::ErrorCode::NotAvailable) co_return;  // nothing has failed
    if (flow.Error != ReviewManager::ErrorCode::NoError) co_return tell("request", flow.Error);
    const auto error = co_await ReviewManager::LaunchReviewFlow(flow.Info);
    if (error != ReviewManager::ErrorCode::NoError) tell("launch", error);
}

}  // namespace

// The scopes own the screen and hold it until the answer is set or the token is cancelled; then it
// is taken down. Setup runs on the copy with the same completion that is awaited here.
Task<ActiveContractsScreen::Result> ActiveContractsScreen::Show(Ref<::GameServerClient> gameServerClient,
                                                                Ref<ContractsInfo> contractsInfo, CancelToken ct) {
    co_return co_await WithScopes([&](AsyncScopes& scopes) -> Task<Result> {
        const Completion<Result> answer;
        scopes.Add(InstancingStage::InstantiateUi(
            CommonTemplates::Ui().ActiveContractsScreen.Get(),
            [&](ActiveContractsScreen& copy) { copy.Setup(*gameServerClient, *contractsInfo, answer); }));
        return Attach(answer.Get(), ct);
    });
}

void ActiveContractsScreen::Setup(::GameServerClient& gameServerClient, const ContractsInfo& contractsInfo,
                                  Completion<Result> answer) {
    PlayIntro();
    _gameServerClient = &gameServerClient;
    _answer = std::move(answer);
    _headerShowRequest = HeaderBarShowRequestBuilder::Create()
                             .AddBackHandler([this] { return Back(); })
                             .WithStoreButton()
                             .HidingAnyDynamicContent()
                             .ShowScope();
    // The templates are only copied from, so they must not be seen themselves.
    _activeContractDisplayTemplate->Owner().SetActive(false);
    _emptySlotTemplate->Owner().SetActive(false);
    // One slot for each contract that a car may run, also where a card will cover it: the cards
    // take their positions from the slots.
    for (int i = 0; i < GameDatabase::First<MetagameData>().ContractsData.MaxContracts; ++i)
        InstancingStage::InstantiateUiTemplate(*_emptySlotTemplate, [this](EmptyContractSlot& slot) {
            slot.OnClick.Add(this, [this] { _answer->TrySet(Result::BrowseContracts); });
            slot.SetClickable(true);
            _emptyContractSlots.emplace_back(&slot);
        });
    for (const auto& contract : contractsInfo.Contracts()) ShowContract(contract);
    PlaceOnceLaidOut().Forget();
}

// The handlers hold a Ref to their own card and not an index, because indices shift when another
// card is removed.
void ActiveContractsScreen::ShowContract(const Ref<Contract>& contract) {
    InstancingStage::InstantiateUiTemplate(*_activeContractDisplayTemplate, [&](ActiveContractDisplay& display) {
        _activeContractDisplays.emplace_back(&display);
        display.Setup(_gameServerClient->GameData(), contract);
        display.OnCollectClick.Add(this, [this, shown = Ref(&display)] { Collect(shown); });
        display.OnClearClick.Add(this, [this, shown = Ref(&display)] { Clear(shown); });
    });
}

// What is being collected or cleared comes to its end first. The way back stays open for then.
BackAction ActiveContractsScreen::Back() const {
    if (!_contractsCollecting.empty() || !_contractsClearing.empty() || _busyCollecting) return BackAction::Ignored;
    _answer->TrySet(Result::Close);
    return BackAction::Consumed;
}

// The slots have their final positions only after the layout has run, so the cards are set down
// then without gliding.
Task<> ActiveContractsScreen::PlaceOnceLaidOut() {
    co_await UiUtilities::ForceUpdateCanvasesOncePerFrame(DestroyToken());
    UpdatePositions(true);
}

// Each contract lies on its place. Those beyond the last one share that.
void ActiveContractsScreen::UpdatePositions(bool instant) {
    // With 3 slots and 5 cards, the cards use slots 0, 1, 2, 2 and 2. When a card is removed,
    // those behind it drop by one index and glide to the slot before. Without slots the loop does
    // not run, which also keeps size() - 1 from wrapping round.
    for (std::size_t i = 0; i < _activeContractDisplays.size() && !_emptyContractSlots.empty(); ++i) {
        auto& display = _activeContractDisplays[i]->Owner();
        const Vec3 place = _emptyContractSlots[std::min(i, _emptyContractSlots.size() - 1)]->Owner().Position();
        display.SetPosition(
            instant ? place : VectorUtility::LerpOverTime(display.Position(), place, _moveSpeed, Time::DeltaTime()));
    }
}

// The contract is in the set for as long as the returned scope lives, and leaves it on an
// exception too. The scope refers to the set itself, so the set has to outlive it.
Scope ActiveContractsScreen::Enter(Contracts& contracts, const Ref<Contract>& contract) {
    contracts.insert(contract.Get());
    return Scope([&contracts, contract = contract.Get()] { contracts.erase(contract); });
}

// The player reads what went wrong and may try again; what no player can read ends the screen.
Task<> ActiveContractsScreen::OrTell(Task<> work) const {
    // Waits for the end without throwing, so that the failure can be looked at and marked as
    // observed before it is handled.
    co_await work.Ended();
    if (!work.HasFailed()) co_return;
    work.MarkObserved();
    co_await UiHelper::TryHandleExceptionOrReject(work.Failure(), *_answer);
}

// ---------------------------------------------------------------------------------------------------------------------
// Collecting

void ActiveContractsScreen::Collect(const Display& display) {
    if (!_contractsCollecting.contains(display->Contract().Get())) OrTell(CollectInTurn(display)).Forget();
}

// Grants the rewards, then takes the card away. While it is in _contractsClearing, NeedsToWait
// keeps the next collection back until the card has gone. Of several collections in a row only the
// last goes on to the review and to GoOn, as the others still find _contractsCollecting filled.
Task<> ActiveContractsScreen::CollectInTurn(Display display) {
    if (!co_await GrantRewards(display)) co_return;
    {
        const auto clearing = Enter(_contractsClearing, display->Contract());
        display->OverrideState(ContractState::Completed, ContractFailureReason::None, false);
        co_await Remove(display);
    }
    if (!_contractsCollecting.empty()) co_return;
    AskForReview().Forget();
    GoOn();
}

Task<bool> ActiveContractsScreen::GrantRewards(Display display) {
    const Ref<Contract> contract = display->Contract();
    // The locals end in reverse order: the busy flag falls first, then the loading display, then
    // the card gets the contract's real state back, and last the contract leaves the set.
    const auto collecting = Enter(_contractsCollecting, contract);
    display->OverrideState(ContractState::ReadyToCollect, ContractFailureReason::None, false);
    // It may have been paid, and not cleared: then it is not to be collected once more.
    const DisposeCallback showsTheTruth([display, contract] {
        if (display && contract) display->OverrideState(contract->State(), contract->FailureReason(), false);
    });
    const auto loading = display->LoadingScope();
    co_await Delay(1, Clock::Scaled, DestroyToken());
    // Cards pressed meanwhile queue up here. If one of them earned a district key, the flag below
    // is set by the time they go on, and they end without collecting.
    co_await WaitWhile([this] { return NeedsToWait(); }, DestroyToken());
    if (_cancelPendingCollections) co_return false;
    const RuntimeSetupCleanUpScope busy([this] { _busyCollecting = true; }, [this] { _busyCollecting = false; });

    const auto& gameData = _gameServerClient->GameData();
    // Worked out before the server is asked, because they compare the rewards with game data to
    // which these are not yet applied.
    const auto stages =
        RewardStageInput::GenerateStagesFromUnappliedRewards(contract->Rewards, gameData, contract->Car);
    SoundController::Instance()->PlayUiSound(_contractCompleteSound.Get());
    co_await RewardGrant::Present(
        RewardPresenterScreenBuilder::Create(gameData, stages).WithCarContext(contract->Car),
        [client = _gameServerClient, contract] { return client->CollectAndClearSafe(contract); }, DestroyToken());

    // A key ends the collecting: false tells CollectInTurn to leave the card alone. The busy flag
    // is still up during the celebration, so those waiting cannot start before the cancel flag is
    // set.
    for (const auto& stage : stages)
        if (const auto key = std::dynamic_pointer_cast<const DistrictKeyRewardStageInput>(stage))
            co_return co_await CelebrateKey(key), false;
    co_return true;
}

// On the world map, which takes the place of this screen.
Task<> ActiveContractsScreen::CelebrateKey(std::shared_ptr<const DistrictKeyRewardStageInput> stage) {
    // Answered first, so that the screen can close while the map plays.
    _answer->TrySet(Result::Close);
    if (IWorldMap::Instance)
        co_await IWorldMap::Instance->PlayKeyEarnedAnimation(stage->DistrictDefinition, stage->KeyCount.After);
    _cancelPendingCollections = true;
}

// ---------------------------------------------------------------------------------------------------------------------
// Clearing

void ActiveContractsScreen::Clear(const Display& display) {
    if (!_contractsClearing.contains(display->Contract().Get())) OrTell(ClearOnServer(display)).Forget();
}

// The contract stays in the set until the card has gone, which also holds back collections. The
// loading display ends with the server call, before the sheen plays.
Task<> ActiveContractsScreen::ClearOnServer(Display display) {
    const auto clearing = Enter(_contractsClearing, display->Contract());
    {
        const auto loading = display->LoadingScope();
        co_await _gameServerClient->ClearContract(display->Contract());
    }
    // The card may have been destroyed during the call.
    if (!display) co_return;
    display->PlaySheen();
    co_await Remove(display);
    GoOn();
}

Task<> ActiveContractsScreen::Remove(Display display) {
    co_await CtsUtility::AttachExternalOnDestroyCt(display->PlayClearAnimation(), *this);
    if (!display) throw Cancelled{};  // the screen closes, and what lies on it goes first
    // Taken out of the list before it is destroyed, so that UpdatePositions no longer moves it and
    // the later cards close up.
    std::erase(_activeContractDisplays, display);
    display->CleanUp();
    Destroy(&display->Owner());
}

// With what else has ended.
void ActiveContractsScreen::GoOn() {
    // Without cards there is nothing left to press, so the player is led on to new contracts.
    if (_activeContractDisplays.empty()) return void(_answer->TrySet(Result::BrowseContracts));
    // A function and not a finished list: it gathers the buttons of the cards that are there when
    // it is called.
    const auto buttons = [this] {
        std::vector<Ref<Selectable>> all;
        for (const auto& display : _activeContractDisplays)
            for (const auto* some : {&display->CollectButtons(), &display->ClearButtons()})
                all.insert(all.end(), some->begin(), some->end());
        return all;
    };
    HeaderBar::LeadKeysOn(buttons, DestroyToken()).Forget();
}

Task<> ActiveContractsScreen::PreDisposeDestroyAsync() {
    // The outro plays with the cards still filled; the header request and the displays are
    // released after it.
    co_await AnimatedScreen::PreDisposeDestroyAsync();
    _headerShowRequest.Dispose();
    for (const auto& display : _activeContractDisplays)
        if (display) display->CleanUp();
}
