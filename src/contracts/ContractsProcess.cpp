/*
 * Runs the contract screens as a loop of requests: each step shows one screen and yields the
 * request for the next, until a CloseNavReq comes. Run makes one process from a template, sets it
 * up and waits for its loop. FirstRequest turns the mode into the first step. In the list and
 * single screens an Answer joins the button handlers to the waiting step: Back sets it at once,
 * while a start goes through Activate and sets it from a callback. The steps share the mode and
 * one discount overlay.
 */
#include "contracts/ContractsProcess.h"

#include "contracts/flow/ActiveContractsScreen.h"
#include "contracts/flow/ContractActivation.h"
#include "contracts/flow/DiscountOverlayScreen.h"
#include "contracts/flow/SelectContractTypeScreen.h"
#include "contracts/offers/CurrencyContractListScreen.h"
#include "contracts/offers/RegularContractListScreen.h"
#include "contracts/offers/SingleContractScreens.h"
#include "foundation/InstancingStage.h"
#include "foundation/NavLoop.h"
#include "shell/UiHelper.h"
#include "ui/CommonTemplates.h"
#include "ui/PanelBackdrop.h"

REGISTER_TYPE(ContractsProcess);

Task<> ContractsProcess::Run(Ref<::GameServerClient> gameServerClient, ContractProcessMode mode, CancelToken ct) {
    if (*_isRunning) co_return;
    // Declared before the process is made, so it is destroyed last: the flag falls only after the
    // scope that disposes of the process has ended.
    const RuntimeSetupCleanUpScope running([] { *_isRunning = true; }, [] { *_isRunning = false; });
    // Setup is handed to the instantiation, so the mode and the overlay are in place before DoRun
    // asks for the first request.
    auto& process =
        InstancingStage::Instantiate(CommonTemplates::Processes().ContractsProcess.Get(),
                                     [&](ContractsProcess& copy) { copy.Setup(*gameServerClient, std::move(mode)); });
    const auto ends = DisposeAtEnd(process);
    co_await process.DoRun(ct);
}

void ContractsProcess::Setup(::GameServerClient& gameServerClient, ContractProcessMode mode) {
    _gameServerClient = &gameServerClient;
    _mode = std::move(mode);
    // One overlay serves all steps of this run; PreDisposeDestroy takes it down again.
    _discountOverlayScreenInstance = &InstancingStage::InstantiateUi(*_discountOverlayScreenTemplate);
}

// This method cannot wait, so the overlay's own asynchronous end is started and left to finish by
// itself.
void ContractsProcess::PreDisposeDestroy() { DisposeDestroyAsync(_discountOverlayScreenInstance).Forget(); }

Task<> ContractsProcess::DoRun(CancelToken ct) {
    // The backdrop is held in a local for the whole loop, so it stays while one screen gives way
    // to the next.
    const auto backdrop = PanelBackdropGroup::Create(_backdropGroupSortingOrder.Get());
    co_await HandleNavLoop(ct);
}

Task<> ContractsProcess::HandleNavLoop(CancelToken ct) {
    // CloseNavReq has no step of its own: it is the type that the loop is told to end on. The two
    // requests with data are copied into their steps, which take them by value.
    co_await NavLoop<CloseNavReq>(
        FirstRequest(),
        Steps{
            [=, this](ActiveContractsNavReq) { return DoActiveContractsScreen(ct); },
            [=, this](SelectContractTypeNavReq) { return DoSelectContractTypeScreen(ct); },
            [=, this](ViewRegularContractListNavReq) { return DoViewRegularContractListScreen(ct); },
            [=, this](ViewCurrencyContractListNavReq) { return DoViewCurrencyContractListScreen(ct); },
            [=, this](const ViewRegularContractSingleNavReq& item) { return DoRegularContractSingleScreen(item, ct); },
            [=, this](const ViewDistrictKeyContractSingleNavReq& key) {
                return DoDistrictKeyContractSingleScreen(key, ct);
            }},
        ct);
}

ContractsProcess::BaseNavReq ContractsProcess::FirstRequest() const {
    // The tutorials also begin with the choice of type; the screens ask for the mode again to know
    // which tutorial is on.
    if (IsIn<ActivateContractMode>() || IsIn<RegularContractTutorialMode>() || IsIn<CurrencyContractTutorialMode>())
        return SelectContractTypeNavReq{};
    if (const auto* item = dynamic_cast<const ViewSingleCarEarnableMode*>(_mode.get()))
        return ViewRegularContractSingleNavReq{item->CarContext, item->EarnableDefinition};
    if (const auto* key = dynamic_cast<const ViewSingleDistrictKeyMode*>(_mode.get()))
        return ViewDistrictKeyContractSingleNavReq{key->CarContext, key->DistrictDefinition,
                                                   key->DistrictKeyContractData};
    // Reached in RegularMode and also with a null mode, since a cast of null yields null.
    return ActiveContractsNavReq{};
}

const GameData& ContractsProcess::Player() const { return _gameServerClient->GameData(); }

// ---------------------------------------------------------------------------------------------------------------------
// Steps

Task<ContractsProcess::BaseNavReq> ContractsProcess::DoActiveContractsScreen(CancelToken ct) {
    // The steps that offer contracts may have left the discount overlay on view; this one shows
    // what runs.
    _discountOverlayScreenInstance->Hide();
    const auto result = co_await ActiveContractsScreen::Show(_gameServerClient, &ActiveCar()->ContractsInfo(), ct);
    if (result == ActiveContractsScreen::Result::Close) co_return CloseNavReq{};
    // There is nothing to come back to.
    if (ActiveCar()->ContractsInfo().Contracts().empty()) _mode = std::make_shared<ActivateContractMode>();
    co_return SelectContractTypeNavReq{};
}

Task<ContractsProcess::BaseNavReq> ContractsProcess::DoSelectContractTypeScreen(CancelToken ct) {
    using Screen = SelectContractTypeScreen;
    ShowDiscountScreenIfNeeded();
    const auto tutorialMode = IsIn<RegularContractTutorialMode>()    ? Screen::TutorialMode::Regular
                              : IsIn<CurrencyContractTutorialMode>() ? Screen::TutorialMode::Currency
                                                                     : Screen::TutorialMode::None;
    switch (co_await Screen::Show(tutorialMode, ActiveCar(), ct)) {
        case Screen::Result::Currency:
            co_return ViewCurrencyContractListNavReq{};
        case Screen::Result::Regular:
            co_return ViewRegularContractListNavReq{};
        case Screen::Result::Back:
            break;
    }
    // Back closes the flow if it began here, or if DoActiveContractsScreen changed the mode
    // because the car had no contracts. In the other modes it leads to the active contracts.
    if (IsIn<ActivateContractMode>()) co_return CloseNavReq{};
    co_return ActiveContractsNavReq{};
}

Task<ContractsProcess::BaseNavReq> ContractsProcess::DoViewRegularContractListScreen(CancelToken ct) {
    ShowDiscountScreenIfNeeded();
    // Copies of an answer stand for the same result: the handlers set it and AnswerOf waits for
    // it. This function is no coroutine and its locals end when it returns, so the handlers must
    // capture by value.
    const Answer answer;
    auto& screen = RegularContractListScreen::Instantiate(Player(), ActiveCar(), IsIn<RegularContractTutorialMode>());
    screen.OnBack.Add(this, [answer] { answer.TrySet(SelectContractTypeNavReq{}); });
    // A press does not end the step by itself. The screen stays until Back or the callback from
    // Activate sets the answer.
    screen.OnContractActivateClicked.Add(
        this, [this, answer, ct](const auto& item) { StartRegularContract(item, answer, ct); });
    return AnswerOf(screen, answer, ct);
}

Task<ContractsProcess::BaseNavReq> ContractsProcess::DoViewCurrencyContractListScreen(CancelToken ct) {
    ShowDiscountScreenIfNeeded();
    const Answer answer;
    // No car is passed here, unlike for the regular list: the screen needs only the player and
    // whether the tutorial is on.
    auto& screen = CurrencyContractListScreen::Instantiate(Player(), IsIn<CurrencyContractTutorialMode>());
    screen.OnBack.Add(this, [answer] { answer.TrySet(SelectContractTypeNavReq{}); });
    screen.OnContractActivateClicked.Add(
        this, [this, answer, ct](const auto& currency) { StartCurrencyContract(currency, answer, ct); });
    return AnswerOf(screen, answer, ct);
}

Task<ContractsProcess::BaseNavReq> ContractsProcess::DoRegularContractSingleScreen(
    ViewRegularContractSingleNavReq request, CancelToken ct) {
    ShowDiscountScreenIfNeeded();
    const Answer answer;
    // The screen shows the car of the request, which may be another than the one being driven.
    auto& screen =
        RegularContractScreen::Instantiate(Player(), &Player().GetCar(request.CarContext), request.EarnableDefinition);
    // Back closes the flow, as a single screen is where its mode began and has no list behind it.
    screen.OnBack.Add(this, [answer] { answer.TrySet(CloseNavReq{}); });
    screen.OnActivateButtonClicked.Add(this, [=, this] {
        // Checked at each press and not when the screen opens, so it goes by the car that is
        // active at that moment.
        if (IsDriven(request.CarContext, ct)) StartRegularContract(request.EarnableDefinition, answer, ct);
    });
    return AnswerOf(screen, answer, ct);
}

Task<ContractsProcess::BaseNavReq> ContractsProcess::DoDistrictKeyContractSingleScreen(
    ViewDistrictKeyContractSingleNavReq request, CancelToken ct) {
    ShowDiscountScreenIfNeeded();
    const Answer answer;
    auto& screen = DistrictKeyContractScreen::Instantiate(Player(), &Player().GetCar(request.CarContext),
                                                          request.DistrictDefinition, request.DistrictKeyContractData);
    screen.OnBack.Add(this, [answer] { answer.TrySet(CloseNavReq{}); });
    // Captures the whole request by copy, because the handler runs long after this function has
    // returned.
    screen.OnActivateButtonClicked.Add(this, [=, this] {
        if (IsDriven(request.CarContext, ct)) StartDistrictKeyContract(request, answer, ct);
    });
    return AnswerOf(screen, answer, ct);
}

// The common end of the list and single steps. The answer is taken by value, so the coroutine
// keeps it for as long as it waits, and the reference in the lambda stays valid.
Task<ContractsProcess::BaseNavReq> ContractsProcess::AnswerOf(IRuntimeDestroyOnDisposeAsync& screen, Answer answer,
                                                              CancelToken ct) {
    co_return co_await WithScopes([&](AsyncScopes& scopes) {
        // Puts the screen under the scopes, so that its disposal is tied to the end of the wait
        // and the steps need not do it.
        scopes.Add(screen);
        return Attach(answer.Get(), ct);
    });
}

void ContractsProcess::ShowDiscountScreenIfNeeded() {
    const Percent discount = ActiveCar()->ContractsInfo().CurrentContractDiscount();
    // Nothing is shown for a car without a free slot or at a discount of zero. With a slot free
    // and a discount of 20 percent, the overlay gets the 20 percent.
    if (ContractOffer::AreSlotsFull(*ActiveCar()) || discount <= Percent::Zero) return;
    // The number is set before the overlay shows, so it does not appear with an earlier one.
    _discountOverlayScreenInstance->SetDiscountPercent(discount);
    _discountOverlayScreenInstance->Show();
}

// ---------------------------------------------------------------------------------------------------------------------
// Starting a contract

// Contracts start for the car that is being driven, whose price and free places the screen shows.
bool ContractsProcess::IsDriven(const Ref<CarDefinition>& car, const CancelToken& ct) const {
    const bool isDriven = car == ActiveCar()->CarDefinition;
    // The dialog is not waited for: the handler gets its false at once and the screen stays open
    // behind the message.
    if (!isDriven) UiHelper::ShowInfo({.Body = TextOf(_otherCarText)}, UiHelper::DialogTheme::Warning, ct).Forget();
    return isDriven;
}

void ContractsProcess::StartRegularContract(const Ref<CarEarnableDefinition>& item, const Answer& answer,
                                            const CancelToken& ct) {
    // The offer is made at the press, for the active car as it is then. The lambda copies the
    // client, the item and the token, so it needs nothing of this process when it runs.
    Activate(ContractOffer::For(*ActiveCar(), item).value(), true, answer, ct,
             [=, client = _gameServerClient](const auto& car) { return client->StartRegularContract(car, item, ct); });
}

void ContractsProcess::StartCurrencyContract(const Ref<CurrencyDefinition>& currency, const Answer& answer,
                                             const CancelToken& ct) {
    // The offer also takes the wallet here, and startsAfterTopUp is false, unlike for items and
    // keys.
    Activate(
        ContractOffer::For(*ActiveCar(), currency, Player().Wallet()).value(), false, answer, ct,
        [=, client = _gameServerClient](const auto& car) { return client->StartCurrencyContract(car, currency, ct); });
}

void ContractsProcess::StartDistrictKeyContract(const ViewDistrictKeyContractSingleNavReq& request,
                                                const Answer& answer, const CancelToken& ct) {
    // References into the request, but the lambda below captures by copy and so holds its own
    // district and id.
    const auto& district = request.DistrictDefinition;
    const auto& id = request.DistrictKeyContractData.KeyId;
    Activate(ContractOffer::For(*ActiveCar(), district, id).value(), true, answer, ct,
             [=, client = _gameServerClient](const auto& car) {
                 return client->StartDistrictKeyContract(car, district, id, ct);
             });
}

void ContractsProcess::Activate(ContractOffer offer, bool startsAfterTopUp, const Answer& answer, const CancelToken& ct,
                                std::function<Task<Ref<Contract>>(Ref<Car>)> start) {
    if (answer.IsDone()) return;  // pressed while the screen leaves
    // The callback closes the whole flow, not just the screen. TrySet lets the first answer stand
    // if Back was pressed in the meantime.
    ContractActivation{_gameServerClient, std::move(offer), startsAfterTopUp, std::move(start),
                       [answer] { answer.TrySet(CloseNavReq{}); }}
        .RunOrTell(ct)
        .Forget();
}
