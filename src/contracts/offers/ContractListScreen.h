// What the lists of contracts have in common: in the first lessons the player can't leave before something is signed.
#pragma once
#include "foundation/LocalizedString.h"
#include "ui/AnimatedScreen.h"

class ContractListScreen : public AnimatedScreen {
public:
    Event<> OnBack;
    Task<> PreDisposeDestroyAsync() override;
    FIELDS_OF_DERIVED(ContractListScreen, AnimatedScreen, _activateWhicheverYouLike, _needToActivateContract,
                      _needToActivateContractChoices)

protected:
    void Enter(bool tutorialMode);
    void Welcome();  // in the lessons, once the list is there

private:
    void RefuseToLeave();
    Ref<LocalizedString> _activateWhicheverYouLike, _needToActivateContract;
    std::vector<Ref<LocalizedString>> _needToActivateContractChoices;
    Scope _headerShowRequest;
};
