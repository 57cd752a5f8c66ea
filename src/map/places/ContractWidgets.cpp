/*
 * Fills the widget for one race or challenge and keeps it up to date. Show does what is needed
 * once: it listens to the contract, sets the type's title and picture, plays the intro and adds
 * two minimap entries. ShowState does what can change with the contract, first from Show and then
 * at each change.
 */
#include "map/places/ContractWidgets.h"

#include "driving/MinimapIconCollection.h"
#include "foundation/ui/TextLocalizer.h"
#include "model/ContractActivities.h"
#include "shell/InstructionalPanelsScreen.h"

REGISTER_TYPE(WorldMapRaceWidget);
REGISTER_TYPE(WorldMapChallengeWidget);

// Of what a contract wants next.
static Ref<LocalizedString> TitleOfFirst(const Contract& contract) {
    // Races go before challenges: if one of each is open, the race's title is taken.
    for (const auto& race : contract.Races())
        if (ContractActivities::IsOpen(*race)) return race->RaceDefinition->RaceType->Title;
    for (const auto& challenge : contract.Challenges())
        if (ContractActivities::IsOpen(*challenge)) return challenge->ChallengeDefinition->ChallengeType()->Title;
    // Nothing in the contract is open, so there is no title to name.
    return {};
}

template<class Activity, class Type>
void WorldMapContractWidget::Show(const Activity& activity, const Type& type) {
    using Icons = MinimapIconCollection;
    _activity = &activity;
    // The handler keeps plain references to the activity and its type, so both have to live as
    // long as it is registered.
    activity.Contract->OnChange.Add(this, [this, &activity, &type](const auto&) { ShowState(activity, type); });
    ShowState(activity, type);
    TextLocalizerUtility::Localize(*_type, type.Title);
    _picture.Set(type.Icon);
    _icon->SetSprite(_picture.Get());
    // Just the reference is kept here; ShowHelp loads the template when it is asked for.
    _help = type.InstructionsTemplate;
    PlayIntro();
    _racePathMinimapEntryScope =
        Icons::Instance().AddScope(std::make_shared<Icons::RacePathEntry>(activity, Icons::Visibility::WorldMap));
    _markerCollectionMinimapEntryScope = Icons::Instance().AddScope(
        std::make_shared<Icons::MarkerCollectionEntry>(activity, Icons::Visibility::WorldMap));
}

template<class Activity, class Type>
void WorldMapContractWidget::ShowState(const Activity& activity, const Type& type) const {
    const auto& contract = *activity.Contract;
    const bool hasFailed = contract.State() == ContractState::Failed;
    const bool isToDo = ContractActivities::IsToDo(activity), isOpen = ContractActivities::IsOpen(activity);
    _contractColorSet->Apply(contract.Color);
    _completedRoot->SetActive(activity.Completed() && !hasFailed);
    _contractFailedRoot->SetActive(hasFailed);
    ShowTravelButton(isOpen);
    // For an activity that is to do but not yet open, this button takes the place of the travel
    // button, and the text below names what is open in the contract instead.
    _firstButton->Owner().SetActive(isToDo && !isOpen);
    _helpButton->Owner().SetActive(isToDo);
    if (isToDo && !isOpen)
        TextLocalizerUtility::Localize(*_instructions, _comesFirst, {TitleOfFirst(contract)});
    else
        TextLocalizerUtility::Localize(*_instructions, type.Instructions);
}

void WorldMapContractWidget::Awake() {
    _helpButton->OnClick().Add(this, [this] { ShowHelp().Forget(); });
}

Task<> WorldMapContractWidget::ShowHelp() {
    const auto ct = DestroyToken();
    // Lives in the coroutine until the panels are done, so the template stays loaded while they
    // show.
    const HeldAsset<Template> held(_help.Key);
    co_await InstructionalPanelsScreen::Show(held->Root().GetComponent<InstructionalPanelsScreen>(), false, ct);
}

Task<> WorldMapContractWidget::PreDisposeDestroyAsync() {
    // The way leaves the map first, before the base class starts its own part of the removal.
    _racePathMinimapEntryScope.Dispose();
    _markerCollectionMinimapEntryScope.Dispose();
    return WorldMapWidget::PreDisposeDestroyAsync();
}

// The header's inline Setup methods call Show, whose body is only here, so both forms have to be
// instantiated by name. A further kind of activity needs its own line.
template void WorldMapContractWidget::Show(const ContractRace&, const RaceTypeDefinition&);
template void WorldMapContractWidget::Show(const ContractChallenge&, const ChallengeTypeDefinition&);
