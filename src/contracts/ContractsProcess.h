// The contracts of the car that is being driven: what runs, and what can be started. One flow of screens, which ends
// when the player leaves it or has started a contract.
//
//   co_await ContractsProcess::Run(client, std::make_shared<ActivateContractMode>(), ct);
//
// One runs at a time: a second call ends at once.
#pragma once
#include "foundation/DestroyOnDispose.h"
#include "gamedata/activities/DistrictDefinition.h"
#include "gamedata/cars/CarDefinition.h"
#include "ui/CanvasManager.h"

class DiscountOverlayScreen;
class GameServerClient;

// Where the flow begins. Without a mode it does as in the regular one.
struct ContractProcessModeBase {
    virtual ~ContractProcessModeBase() = default;
};
using ContractProcessMode = std::shared_ptr<const ContractProcessModeBase>;

struct RegularMode final : ContractProcessModeBase {};           // with what runs
struct ActivateContractMode final : ContractProcessModeBase {};  // with what can be started
struct RegularContractTutorialMode final : ContractProcessModeBase {};
struct CurrencyContractTutorialMode final : ContractProcessModeBase {};
struct ViewSingleCarEarnableMode final : ContractProcessModeBase {
    ViewSingleCarEarnableMode(Ref<CarDefinition> carContext, Ref<CarEarnableDefinition> earnableDefinition)
        : CarContext(carContext), EarnableDefinition(earnableDefinition) {}
    const Ref<CarDefinition> CarContext;
    const Ref<CarEarnableDefinition> EarnableDefinition;
};
struct ViewSingleDistrictKeyMode final : ContractProcessModeBase {
    ViewSingleDistrictKeyMode(Ref<CarDefinition> carContext, Ref<::DistrictDefinition> districtDefinition,
                              ::DistrictKeyContractData districtKeyContractData)
        : CarContext(carContext),
          DistrictDefinition(districtDefinition),
          DistrictKeyContractData(std::move(districtKeyContractData)) {}
    const Ref<CarDefinition> CarContext;
    const Ref<::DistrictDefinition> DistrictDefinition;
    const ::DistrictKeyContractData DistrictKeyContractData;
};

class ContractsProcess final : public Component, public IRuntimeDestroyOnDispose {
public:
    static Task<> Run(Ref<::GameServerClient> gameServerClient, ContractProcessMode mode, CancelToken ct = {});

    void PreDisposeDestroy() override;
    FIELDS(ContractsProcess, _backdropGroupSortingOrder, _discountOverlayScreenTemplate)

private:
    Ref<CanvasSortingOrder> _backdropGroupSortingOrder;
    Ref<DiscountOverlayScreen> _discountOverlayScreenTemplate;
};
