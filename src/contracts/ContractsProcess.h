// The contracts of the car that is being driven: what runs, and what can be started. One flow of screens, which ends
// when the player leaves it or has started a contract.
//
//   co_await ContractsProcess::Run(client, std::make_shared<ActivateContractMode>(), ct);
//
// One runs at a time: a second call ends at once.
#pragma once
#include <variant>

#include "engine/core/PerRun.h"
#include "foundation/DestroyOnDispose.h"
#include "gamedata/activities/DistrictDefinition.h"
#include "gamedata/cars/CarDefinition.h"
#include "model/player/GameData.h"
#include "ui/CanvasManager.h"

// Declares the modes in which the contract flow can be started and the process that runs it. A
// caller picks a mode by its type and hands it to Run; the process finds out which one it has by
// dynamic_cast. Inside, every screen is a request type in a variant, and each step returns the
// next request, so the order of screens lies in the steps and not in the caller. Game data is read
// through the server client each time it is needed.
class DiscountOverlayScreen;
class GameServerClient;
struct ContractOffer;

// Where the flow begins. Without a mode it does as in the regular one.
struct ContractProcessModeBase {
    // Besides the clean end through a base pointer, this makes the modes polymorphic, which the
    // casts in FirstRequest and IsIn need.
    virtual ~ContractProcessModeBase() = default;
};
using ContractProcessMode = std::shared_ptr<const ContractProcessModeBase>;

struct RegularMode final : ContractProcessModeBase {};           // with what runs
struct ActivateContractMode final : ContractProcessModeBase {};  // with what can be started
// The tutorial modes carry no data: their type alone makes the screens start in tutorial form.
struct RegularContractTutorialMode final : ContractProcessModeBase {};
struct CurrencyContractTutorialMode final : ContractProcessModeBase {};
// Leads straight to the screen of one item. The car may be another than the active one, but then
// the contract cannot be started from there.
struct ViewSingleCarEarnableMode final : ContractProcessModeBase {
    ViewSingleCarEarnableMode(Ref<CarDefinition> carContext, Ref<CarEarnableDefinition> earnableDefinition)
        : CarContext(carContext), EarnableDefinition(earnableDefinition) {}
    const Ref<CarDefinition> CarContext;
    const Ref<CarEarnableDefinition> EarnableDefinition;
};
// The same for a district key, which also needs the data of the key, as its id is sent when the
// contract starts.
struct ViewSingleDistrictKeyMode final : ContractProcessModeBase {
    ViewSingleDistrictKeyMode(Ref<CarDefinition> carContext, Ref<::DistrictDefinition> districtDefinition,
                              ::DistrictKeyContractData districtKeyContractData)
        : CarContext(carContext),
          DistrictDefinition(districtDefinition),
          DistrictKeyContractData(std::move(districtKeyContractData)) {}
    const Ref<CarDefinition> CarContext;
    // The member has the name of its type, so the type is written with :: to keep the two apart.
    const Ref<::DistrictDefinition> DistrictDefinition;
    const ::DistrictKeyContractData DistrictKeyContractData;
};

// Made anew from a template for each run and disposed of at its end, so the fields below the
// serialized ones last for one flow only.
class ContractsProcess final : public Component, public IRuntimeDestroyOnDispose {
public:
    static Task<> Run(Ref<::GameServerClient> gameServerClient, ContractProcessMode mode, CancelToken ct = {});

    void PreDisposeDestroy() override;
    FIELDS(ContractsProcess, _backdropGroupSortingOrder, _discountOverlayScreenTemplate, _otherCarText)

private:
    // Requests without data are mere tags; the two with data bring what their screen has to show.
    // A new one needs a place in the variant and a step in HandleNavLoop.
    struct CloseNavReq {};
    struct ActiveContractsNavReq {};
    struct SelectContractTypeNavReq {};
    struct ViewRegularContractListNavReq {};
    struct ViewCurrencyContractListNavReq {};
    struct ViewRegularContractSingleNavReq {
        Ref<CarDefinition> CarContext;
        Ref<CarEarnableDefinition> EarnableDefinition;
    };
    struct ViewDistrictKeyContractSingleNavReq {
        Ref<CarDefinition> CarContext;
        Ref<::DistrictDefinition> DistrictDefinition;
        ::DistrictKeyContractData DistrictKeyContractData;
    };
    using BaseNavReq = std::variant<CloseNavReq, ActiveContractsNavReq, SelectContractTypeNavReq,
                                    ViewRegularContractListNavReq, ViewCurrencyContractListNavReq,
                                    ViewRegularContractSingleNavReq, ViewDistrictKeyContractSingleNavReq>;
    using Answer = Completion<BaseNavReq>;

    // Has to come before DoRun: the first request depends on the mode, and the steps use the
    // overlay without a check.
    void Setup(::GameServerClient& gameServerClient, ContractProcessMode mode);
    Task<> DoRun(CancelToken ct);
    Task<> HandleNavLoop(CancelToken ct);
    BaseNavReq FirstRequest() const;

    // Each step yields the next request.
    Task<BaseNavReq> DoActiveContractsScreen(CancelToken ct);
    Task<BaseNavReq> DoSelectContractTypeScreen(CancelToken ct);
    Task<BaseNavReq> DoViewRegularContractListScreen(CancelToken ct);
    Task<BaseNavReq> DoViewCurrencyContractListScreen(CancelToken ct);
    Task<BaseNavReq> DoRegularContractSingleScreen(ViewRegularContractSingleNavReq request, CancelToken ct);
    Task<BaseNavReq> DoDistrictKeyContractSingleScreen(ViewDistrictKeyContractSingleNavReq request, CancelToken ct);
    // Waits for the answer and ties the screen to that wait.
    static Task<BaseNavReq> AnswerOf(IRuntimeDestroyOnDisposeAsync& screen, Answer answer, CancelToken ct);
    void ShowDiscountScreenIfNeeded();

    bool IsDriven(const Ref<CarDefinition>& car, const CancelToken& ct) const;  // otherwise the player is told
    void StartRegularContract(const Ref<CarEarnableDefinition>& item, const Answer& answer, const CancelToken& ct);
    void StartCurrencyContract(const Ref<CurrencyDefinition>& currency, const Answer& answer, const CancelToken& ct);
    void StartDistrictKeyContract(const ViewDistrictKeyContractSingleNavReq& request, const Answer& answer,
                                  const CancelToken& ct);
    // Does nothing if the answer is already set. The start function gets the car as its argument
    // and yields the new contract.
    void Activate(ContractOffer offer, bool startsAfterTopUp, const Answer& answer, const CancelToken& ct,
                  std::function<Task<Ref<Contract>>(Ref<Car>)> start);

    const GameData& Player() const;
    // Looked up at each call, so a step that lasts long still sees the present car and not the one
    // it began with.
    const Ref<Car>& ActiveCar() const { return Player().ActiveCar(); }
    // False for each Mode if there is no mode at all.
    template<class Mode>
    bool IsIn() const {
        return dynamic_cast<const Mode*>(_mode.get()) != nullptr;
    }

    // Static, because Run must check it before an instance exists.
    static inline PerRun<bool> _isRunning;
    Ref<CanvasSortingOrder> _backdropGroupSortingOrder;
    // The template is only copied; what the steps show and hide is the instance below.
    Ref<DiscountOverlayScreen> _discountOverlayScreenTemplate;
    Ref<LocalizedString> _otherCarText;
    Ref<::GameServerClient> _gameServerClient;
    // Not fixed for the run: DoActiveContractsScreen replaces it when the car has no contracts.
    // May be null.
    ContractProcessMode _mode;
    Ref<DiscountOverlayScreen> _discountOverlayScreenInstance;
};
