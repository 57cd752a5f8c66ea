// The contracts flow as players go through it.
#include "contracts/ContractsProcess.h"
#include "contracts/tests/ContractsFixture.h"

namespace {

class ContractsFlow : public ContractsFixture {
protected:
    Task<> Open(ContractProcessMode mode, CancelToken ct = {}) {
        return ContractsProcess::Run(client, std::move(mode), std::move(ct));
    }
};

TEST_F(ContractsFlow, FromTheFirstSignatureToThePart) {
    const auto signing = Open(std::make_shared<ActivateContractMode>());
    Save("select_type");
    Choose("Parts contract");
    Save("regular_list");
    Choose("START");
    Wait(signing);
    ASSERT_EQ(Contracts().size(), 1u);
    const auto contract = Contracts()[0];
    EXPECT_EQ(TakeSeen(), "started " + contract->SourceId + " ");
    const auto part = std::dynamic_pointer_cast<CarItemReward>(contract->Rewards[0])->ItemDefinition;

    Drive(contract);
    const auto collecting = Open(std::make_shared<RegularMode>());
    Save("active_ready");
    Choose("COLLECT");
    Until([&] { return Contracts().empty(); });
    EXPECT_TRUE(OwnCar().HasEarned(part));
    Choose("Tap to continue");
    Until([] { return FindText("Parts contract") != nullptr; });  // there is nothing left to come back to
    GoBack();
    Wait(collecting);
}

}  // namespace
