#include "map/places/ContractWidgets.h"

#include "driving/MinimapIconCollection.h"
#include "foundation/ui/TextLocalizer.h"
#include "model/ContractActivities.h"
#include "shell/InstructionalPanelsScreen.h"

REGISTER_TYPE(WorldMapRaceWidget);
REGISTER_TYPE(WorldMapChallengeWidget);

template<class Activity, class Type>
void WorldMapContractWidget::Show(const Activity& activity, const Type& type) {
    using Icons = MinimapIconCollection;
    _activity = &activity;
    ShowState(*activity.Contract, activity.Completed(), ContractActivities::IsToDo(activity));
    TextLocalizerUtility::Localize(*_type, type.Title);
    TextLocalizerUtility::Localize(*_instructions, type.Instructions);
    _picture.Set(type.Icon);
    _icon->SetSprite(_picture.Get());
    _help = type.InstructionsTemplate;
    PlayIntro();
    _racePathMinimapEntryScope =
        Icons::Instance().AddScope(std::make_shared<Icons::RacePathEntry>(activity, Icons::Visibility::WorldMap));
    _markerCollectionMinimapEntryScope = Icons::Instance().AddScope(
        std::make_shared<Icons::MarkerCollectionEntry>(activity, Icons::Visibility::WorldMap));
}

void WorldMapContractWidget::ShowState(const Contract& contract, bool isCompleted, bool isToDo) const {
    const bool hasFailed = contract.State() == ContractState::Failed;
    _contractColorSet->Apply(contract.Color);
    _completedRoot->SetActive(isCompleted && !hasFailed);
    _contractFailedRoot->SetActive(hasFailed);
    ShowTravelButton(isToDo);
    _helpButton->Owner().SetActive(isToDo);
}

void WorldMapContractWidget::Awake() {
    _helpButton->OnClick().Add(this, [this] { ShowHelp().Forget(); });
}

Task<> WorldMapContractWidget::ShowHelp() {
    const auto ct = DestroyToken();
    const HeldAsset<Template> held(_help.Key);
    co_await InstructionalPanelsScreen::Show(held->Root().GetComponent<InstructionalPanelsScreen>(), false, ct);
}

Task<> WorldMapContractWidget::PreDisposeDestroyAsync() {
    _racePathMinimapEntryScope.Dispose();
    _markerCollectionMinimapEntryScope.Dispose();
    return WorldMapWidget::PreDisposeDestroyAsync();
}

template void WorldMapContractWidget::Show(const ContractRace&, const RaceTypeDefinition&);
template void WorldMapContractWidget::Show(const ContractChallenge&, const ChallengeTypeDefinition&);
