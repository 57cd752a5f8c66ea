// What the map shows of the driven car and of the icon collection, also while it is closed.
#include "foundation/InstancingStage.h"
#include "map/WorldMapScreen.h"
#include "map/layout/MarkerMapIconCollection.h"
#include "map/layout/MinimapIcon.h"
#include "map/layout/RacePathMapLine.h"
#include "map/layout/WorldMapDistrict.h"
#include "map/layout/WorldMapDistrictLockIcon.h"
#include "map/places/ContractIcons.h"
#include "map/places/ContractWidgets.h"
#include "map/places/LocationIcons.h"

void WorldMapScreen::ReinitialiseMapContent() {
    CleanUpMapContent();
    if (const auto& car = Player().ActiveCar()) SetupMapContentForCar(*car);
    RefreshDistrictLockStates();
}

void WorldMapScreen::CleanUpMapContent() {
    for (const auto& icon : _blackmarketIcons) icon->CleanUp();
    for (const auto& icon : _garageIcons) icon->CleanUp();
    if (_newsFeedIcon) _newsFeedIcon->CleanUp();
    for (const auto& icon : std::vector(_contractIcons)) RemoveContractIcon(icon);
    for (const auto& lock : _districtLockIcons) lock->SetValues(0, false, true);
    if (_widgetInstance) Destroy(&_widgetInstance->Owner());
}

void WorldMapScreen::SetupMapContentForCar(Car& car) {
    UpdateSelection(nullptr);
    for (const auto& icon : _blackmarketIcons) icon->Setup(Player(), car);
    for (const auto& icon : _garageIcons) icon->Setup(car);
    for (const auto& icon : _carDealerIcons) icon->Setup();
    if (_newsFeedIcon) _newsFeedIcon->Setup(_gameServerClient->NewsFeedState());
    for (const auto& contract : car.ContractsInfo().Contracts()) ActiveContractAdded(contract);
    for (const auto& lock : _districtLockIcons) lock->SetValues(car);
}

void WorldMapScreen::RefreshDistrictLockStates() {
    const auto& car = Player().ActiveCar();
    for (const auto& district : _districts) {
        const auto& definition = district->DistrictDefinition();
        district->SetLocked(!definition->AlwaysAccessible() && !(car && car->IsDistrictUnlocked(definition)));
    }
}

Ref<WorldMapDistrict> WorldMapScreen::Find(const Ref<DistrictDefinition>& district) const {
    const auto found = std::ranges::find_if(
        _districts, [&](const auto& shown) { return district && shown->DistrictDefinition() == district; });
    return found == _districts.end() ? nullptr : *found;
}

// ----------------------------------------------------------------------------------------------------------- contracts

void WorldMapScreen::ActiveContractAdded(const Ref<Contract>& contract) {
    const auto add = [this]<class Icon>(const Ref<Icon>& original, const auto& activity, const auto& definition,
                                        const auto& activitiesOf, void (WorldMapScreen::*choose)(Icon&)) {
        const auto isShown = [&](const auto& icon) { return icon->IsFor(activity); };
        if (std::ranges::any_of(_contractIcons, isShown)) return;
        const auto district = std::ranges::find_if(_districts, [&](const auto& shown) {
            const auto& activities = activitiesOf(*shown->DistrictDefinition());
            return std::ranges::find(activities, definition) != activities.end();
        });
        if (district == _districts.end()) return;
        InstancingStage::InstantiateUiTemplate(*original, [&](Icon& icon) {
            _contractIcons.emplace_back(&icon);
            icon.Setup(*district, activity);
            icon.OnClick.Add(this, [this, choose, icon = Ref(&icon)] { (this->*choose)(*icon); });
        });
    };
    for (const auto& race : contract->Races())
        add(
            _raceIconTemplate, Ref(race.get()), race->RaceDefinition,
            [](const auto& district) -> const auto& { return district.RaceDefinitions; }, &WorldMapScreen::ChooseRace);
    for (const auto& challenge : contract->Challenges())
        add(
            _challengeIconTemplate, Ref(challenge.get()), challenge->ChallengeDefinition,
            [](const auto& district) -> const auto& { return district.ChallengeDefinitions; },
            &WorldMapScreen::ChooseChallenge);
}

void WorldMapScreen::ActiveContractRemoved(const Ref<Contract>& contract) {
    for (const auto& icon : std::vector(_contractIcons))
        if (icon->Contract() == contract) RemoveContractIcon(icon);
}

void WorldMapScreen::RemoveContractIcon(const Ref<WorldMapContractIcon>& icon) {
    const auto* widget = dynamic_cast<WorldMapContractWidget*>(_widgetInstance.Get());
    if (widget && widget->IsFor(icon->BoundActivity())) Destroy(&_widgetInstance->Owner());
    icon->CleanUp();
    Destroy(&icon->Owner());
    std::erase(_contractIcons, icon);
}

// ----------------------------------------------------------------------------------------------------- icon collection

void WorldMapScreen::FollowRegistry() {
    auto& icons = Icons::Instance();
    const auto follow = [this](auto& added, auto& removed, auto add) {
        _subscriptions.push_back(added.Subscribe([this, add](const auto& entry) {
            if (Icons::Has(entry->Visibility, Icons::Visibility::WorldMap)) (this->*add)(entry);
        }));
        _subscriptions.push_back(removed.Subscribe([this](const auto& entry) {
            if (auto shown = _registered.extract(entry)) DisposeDestroyAsync(shown.mapped()).Forget();
        }));
    };
    follow(icons.OnIconAdded, icons.OnIconRemoved, &WorldMapScreen::OnMapIconAdded);
    follow(icons.OnRacePathAdded, icons.OnRacePathRemoved, &WorldMapScreen::OnMapRacePathAdded);
    follow(icons.OnMarkerCollectionAdded, icons.OnMarkerCollectionRemoved, &WorldMapScreen::OnMapMarkerCollectionAdded);
}

void WorldMapScreen::OnMapIconAdded(const std::shared_ptr<const Icons::IconEntry>& entry) {
    auto& icon =
        InstancingStage::InstantiateUi(entry->Template.Get(), _minimapIconsContainer.Get(),
                                       [&](MinimapIcon& icon) { icon.Setup(Find(_districtCurrentlyEntered), entry); });
    _registered[entry] = &icon;
    std::erase_if(_minimapIconInstances, [](const auto& shown) { return !shown; });
    _minimapIconInstances.emplace_back(&icon);
    std::ranges::stable_sort(_minimapIconInstances, {}, [](const auto& shown) { return shown->SortingOrder; });
    for (int i = 0; i < int(_minimapIconInstances.size()); ++i)
        _minimapIconInstances[std::size_t(i)]->Owner().SetSiblingIndex(i);
}

void WorldMapScreen::OnMapRacePathAdded(const std::shared_ptr<const Icons::RacePathEntry>& entry) {
    const bool isActive = entry->ContractActive.value_or(false), hasNoDirection = entry->RacePath.IsDirectionless;
    const auto& original = isActive ? hasNoDirection ? _minimapRacePathTemplateNoDirection : _minimapRacePathTemplate
                           : hasNoDirection ? _minimapRacePathTemplateInactiveNoDirection
                                            : _minimapRacePathInactiveTemplate;
    _registered[entry] = &InstancingStage::InstantiateUiTemplate(
        *original, [&](RacePathMapLine& line) { line.Setup(Find(entry->LocatedDistrict), entry); });
}

void WorldMapScreen::OnMapMarkerCollectionAdded(const std::shared_ptr<const Icons::MarkerCollectionEntry>& entry) {
    const auto& original = entry->ContractActive.value_or(false) ? _markerMapIconCollectionTemplate
                                                                 : _markerMapIconInactiveCollectionTemplate;
    _registered[entry] = &InstancingStage::InstantiateUiTemplate(
        *original, [&](MarkerMapIconCollection& markers) { markers.Setup(Find(entry->LocatedDistrict), *entry); });
}
