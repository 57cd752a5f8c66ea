/*
 * Asks the player to pick one of two contract kinds and hands the answer back as a Result. Show
 * creates the screen from its template, has Setup fill it, then waits for the first OnClose. The
 * two buttons, the header's back handler and the lesson in Teach end in that one event, so
 * whichever fires first decides the result.
 */
#include "contracts/flow/SelectContractTypeScreen.h"

#include "foundation/InstancingStage.h"
#include "gamedata/items/CarItems.h"
#include "shell/HeaderBar.h"
#include "shell/InstructionalPanelsScreen.h"
#include "shell/TutorialDialogueScreenBuilder.h"
#include "store/UnlockAllItemsScreenItemRow.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(SelectContractTypeScreen);

Task<SelectContractTypeScreen::Result> SelectContractTypeScreen::Show(TutorialMode tutorialMode, Ref<Car> car,
                                                                      CancelToken ct) {
    // The lambdas capture by reference; that holds because this await keeps Show's frame, and with
    // it tutorialMode, car and ct, alive until the screen has closed.
    co_return co_await WithScopes([&](AsyncScopes& scopes) -> Task<Result> {
        auto& screen = scopes.Add(
            InstancingStage::InstantiateUi(CommonTemplates::Ui().SelectContractTypeScreen.Get(),
                                           [&](SelectContractTypeScreen& copy) { copy.Setup(tutorialMode, car); }));
        return screen.OnClose.Next(ct);
    });
}

void SelectContractTypeScreen::Awake() {
    _currencyContractButton->OnClick().Add(this, [this] { OnClose(Result::Currency); });
    _regularContractButton->OnClick().Add(this, [this] { OnClose(Result::Regular); });
}

void SelectContractTypeScreen::Setup(TutorialMode tutorialMode, const Ref<Car>& car) {
    PlayIntro();
    _contractsInstructionalButton->OnClick.Add(this, [this] {
        InstructionalPanelsScreen::Show(_contractsInstructionalTemplate, false, DestroyToken()).Forget();
    });
    _headerShowRequest = HeaderBarShowRequestBuilder::Create()
                             .AddBackHandler([this, tutorialMode] {
                                 // During a lesson going back does nothing here, so Result::Back
                                 // comes only from a screen shown with TutorialMode::None.
                                 if (tutorialMode != TutorialMode::None) return BackAction::Ignored;
                                 OnClose(Result::Back);
                                 return BackAction::Consumed;
                             })
                             .WithStoreButton()
                             .HidingAnyDynamicContent()
                             .ShowScope();
    if (tutorialMode != TutorialMode::None)
        Teach(tutorialMode == TutorialMode::Regular ? Result::Regular : Result::Currency).Forget();

    std::vector<Ref<CarEarnableDefinition>> items;
    // From 0 to INT_MAX no level is left out, so the rows preview items whatever level the car has
    // reached.
    for (const auto& entry : CarItems::GetContractItemsForLevelIndexRange(*car->CarDefinition, 0, INT_MAX))
        items.push_back(entry.Item);
    const auto noMarks = std::make_shared<FallbackQueryResolver>();
    for (const auto& row : _itemRows) row->Setup(items, noMarks);
}

// However the dialogue ends, the lesson goes on with its kind of contract.
Task<> SelectContractTypeScreen::Teach(Result choice) {
    const bool isRegular = choice == Result::Regular;
    co_await TutorialDialogueScreenBuilder::Create(
        TextOf(isRegular ? _regularContractTutorialText : _currencyContractTutorialText))
        .SplitDialogueUp()
        .WithBlackout(true, true)
        .WithHotspot(isRegular ? *_regularContractTutorialRect : *_currencyContractTutorialRect)
        .Show(DestroyToken());
    // Fires the same event as the buttons, so the caller of Show cannot tell a lesson from a
    // click.
    OnClose(choice);
}

Task<> SelectContractTypeScreen::PreDisposeDestroyAsync() {
    co_await AnimatedScreen::PreDisposeDestroyAsync();
    // Released only after the base has finished, so the header request lasts through the base's
    // own teardown.
    _headerShowRequest.Dispose();
}
