// Money or parts? Behind the two a taste of all that the car can earn drifts past.
#pragma once
#include "model/player/Car.h"
#include "ui/AnimatedScreen.h"
#include "ui/QvrButton.h"

class InstructionalPanelsScreen;
class UnlockAllItemsScreenItemRow;

class SelectContractTypeScreen final : public AnimatedScreen {
public:
    // What Show returns: Back for leaving without a choice, otherwise the kind that was picked.
    enum class Result { Back, Currency, Regular };
    // None leaves the choice free; the other two start a lesson that ends with that kind and turn
    // the back handler off.
    enum class TutorialMode { None, Currency, Regular };
    static Task<Result> Show(TutorialMode tutorialMode, Ref<Car> car, CancelToken ct);

    Event<Result> OnClose;
    Task<> PreDisposeDestroyAsync() override;
    void Awake() override;
    FIELDS_OF_DERIVED(SelectContractTypeScreen, AnimatedScreen, _regularContractTutorialRect,
                      _currencyContractTutorialRect, _currencyContractButton, _regularContractButton,
                      _currencyContractTutorialText, _regularContractTutorialText, _contractsInstructionalButton,
                      _contractsInstructionalTemplate, _itemRows)

private:
    // Runs while the copy is being instantiated, before Show begins to wait on OnClose. It needs a
    // valid car, since the item list is read through it.
    void Setup(TutorialMode tutorialMode, const Ref<Car>& car);
    Task<> Teach(Result choice);

    Ref<RectTransform> _regularContractTutorialRect, _currencyContractTutorialRect;
    Ref<QvrButtonBase> _currencyContractButton, _regularContractButton;
    Ref<LocalizedString> _currencyContractTutorialText, _regularContractTutorialText;
    Ref<Button> _contractsInstructionalButton;
    Ref<InstructionalPanelsScreen> _contractsInstructionalTemplate;
    std::vector<Ref<UnlockAllItemsScreenItemRow>> _itemRows;
    // Keeps the header arranged for this screen from Setup until PreDisposeDestroyAsync disposes
    // of it.
    Scope _headerShowRequest;
};
