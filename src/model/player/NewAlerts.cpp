/*
 * Tracks which items of each car are new and which activities have been played. Incoming data
 * replaces or adjusts the lists, while the queries leave out whatever was suppressed locally. A
 * change in one car's list raises that car's OnChange, which NewAlerts passes on as its own, so a
 * listener can follow either one car or all of them.
 */
#include "model/player/NewAlerts.h"

#include "gamedata/GameDatabase.h"

// Takes over a list, each entry once. Says whether anything differs, the order too.
template<class T>
static bool Replace(std::vector<Ref<T>>& list, const std::vector<Ref<T>>& with) {
    const bool isNew = list != with;
    list.clear();
    // The first occurrence keeps its place: {a, b, a} becomes {a, b}.
    for (const auto& item : with)
        if (std::ranges::find(list, item) == list.end()) list.push_back(item);
    return isNew;
}

bool CarNewAlerts::IsNewEarnable(const Ref<EarnableDefinition>& earnable) const {
    // Suppression is a filter and not a removal, so an item stays hidden even when a later SetData
    // lists it again.
    return Contains(_newEarnables, earnable) && !Contains(_supressedNewAlerts, earnable);
}

bool CarNewAlerts::AnyNewEarnables(const std::function<bool(EarnableDefinition&)>& predicate) const {
    return std::ranges::any_of(_newEarnables,
                               [&](const auto& earnable) { return IsNewEarnable(earnable) && predicate(*earnable); });
}

int CarNewAlerts::NewAlertCount() const {
    // Counts what is visible and not what is stored: three new items of which one is suppressed
    // give 2.
    return int(std::ranges::count_if(_newEarnables, [&](const auto& earnable) { return IsNewEarnable(earnable); }));
}

void CarNewAlerts::SetData(const CarNewAlertsDto& dto) {
    if (Replace(_newEarnables, dto.NewEarnableDefinitions)) OnChange(this);
}

void CarNewAlerts::SetDataAddNewAlerts(const std::vector<Ref<EarnableDefinition>>& items) {
    const auto count = _newEarnables.size();
    for (const auto& item : items)
        if (!Contains(_newEarnables, item)) _newEarnables.push_back(item);
    // The loop can only append, so an unchanged size means that every item was known already and
    // no event is due.
    if (_newEarnables.size() != count) OnChange(this);
}

void CarNewAlerts::SetdDataRemoveNewAlerts(const std::vector<Ref<EarnableDefinition>>& items) {
    if (std::erase_if(_newEarnables, [&](const auto& earnable) { return Contains(items, earnable); }) > 0)
        OnChange(this);
}

NewAlerts::NewAlerts() {
    for (const auto& car : GameDatabase::GetAllElements<CarDefinition>()) {
        auto& alerts = _carNewAlerts.emplace_back(MakeOwned<CarNewAlerts>(car));
        // Forwards the car's event; this is why NewAlerts::SetData need not ask whether a car's
        // list differed.
        alerts->OnChange.Add(this, [this](auto) { OnChange(this); });
    }
}

bool NewAlerts::IsNewActivity(const Ref<ActivityDefinition>& activity) const {
    return std::ranges::find(_playedActivities, activity) == _playedActivities.end();
}

CarNewAlerts& NewAlerts::GetNewAlertsForCar(const Ref<CarDefinition>& carDefinition) const {
    // A null car matches no entry and ends in the exception, which has its own wording for that
    // case.
    for (const auto& alerts : _carNewAlerts)
        if (carDefinition && alerts->CarDefinition == carDefinition) return *alerts;
    throw std::logic_error("There are no new alerts for " +
                           (carDefinition ? carDefinition->DisplayName() : std::string("an unknown car")));
}

void NewAlerts::SetData(const NewAlertsDto& dto) {
    const bool isNew = Replace(_playedActivities, dto.PlayedActivityDefinitions);
    // The played activities are already replaced here, so listeners woken by a car's change see
    // them up to date. One call can raise OnChange several times: once for each car that differs
    // and once for the activities.
    for (const auto& car : dto.CarNewAlerts) GetNewAlertsForCar(car.CarDefinition).SetData(car);
    if (isNew) OnChange(this);
}
