// What the player has not looked at yet: new items of each car, and activities never played. The server keeps the
// lists; what was looked at is hidden here at once.
#pragma once
#include "engine/core/Event.h"
#include "model/wire/GameDataDto.h"

class CarNewAlerts final : public Object {
public:
    explicit CarNewAlerts(Ref<::CarDefinition> carDefinition) : CarDefinition(carDefinition) {}

    Event<Ref<CarNewAlerts>> OnChange;
    const Ref<::CarDefinition> CarDefinition;

    bool IsNewEarnable(const Ref<EarnableDefinition>& earnable) const;
    bool AnyNewEarnables() const { return NewAlertCount() > 0; }
    bool AnyNewEarnables(const std::function<bool(EarnableDefinition&)>& predicate) const;
    template<class T>
    bool AnyNewEarnablesOfType() const {
        return AnyNewEarnables([](EarnableDefinition& earnable) { return dynamic_cast<T*>(&earnable) != nullptr; });
    }
    int NewAlertCount() const;

    void SetData(const CarNewAlertsDto& dto);
    // Hides them for the rest of the session, without an event.
    template<class T>
    void SuppressNewAlertsForEarnables(const std::vector<Ref<T>>& earnables) {
        for (const auto& earnable : earnables)
            if (!Contains(_supressedNewAlerts, earnable)) _supressedNewAlerts.emplace_back(earnable);
    }
    void SetDataAddNewAlerts(const std::vector<Ref<EarnableDefinition>>& items);
    void SetdDataRemoveNewAlerts(const std::vector<Ref<EarnableDefinition>>& items);

private:
    using Earnables = std::vector<Ref<EarnableDefinition>>;  // each once, in the order in which they came
    static bool Contains(const Earnables& list, const Ref<EarnableDefinition>& earnable) {
        return std::ranges::find(list, earnable) != list.end();
    }
    Earnables _newEarnables, _supressedNewAlerts;
};

class NewAlerts final : public Object {
public:
    NewAlerts();  // one for each car of the game

    Event<Ref<NewAlerts>> OnChange;
    bool IsNewActivity(const Ref<ActivityDefinition>& activity) const;
    CarNewAlerts& GetNewAlertsForCar(const Ref<CarDefinition>& carDefinition) const;  // throws where there is none
    void SetData(const NewAlertsDto& dto);

private:
    std::vector<Ref<ActivityDefinition>> _playedActivities;
    std::vector<Owned<CarNewAlerts>> _carNewAlerts;
};
