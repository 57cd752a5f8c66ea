// What screens on which the player chooses an item for a car are told.
#pragma once
#include "gamedata/cars/CarDefinition.h"
#include "garage/GarageState.h"

// Builder is the derived class itself, so the With methods return it and calls chain without
// losing its type.
template<class Builder, class Item>
struct ItemChoiceBuilder {
    Ref<::GameServerClient> GameServerClient;
    Ref<::GarageState> GarageState;
    Ref<::CarDefinition> CarDefinition;
    Ref<Item> InitialSelection;
    std::vector<Ref<Item>> Items;

    static Builder Create(const Ref<::CarDefinition>& car, const Ref<::GameServerClient>& client,
                          const Ref<::GarageState>& garageState) {
        // The inner braces fill this base in the order of its fields, so a new or moved field must
        // be matched here.
        return {{client, garageState, car, {}, {}}};
    }
    Builder& WithInitialSelection(const Ref<Item>& item) { return InitialSelection = item, Self(); }

protected:
    Builder& WithItems(std::vector<Ref<Item>> items) { return Items = std::move(items), Self(); }

private:
    Builder& Self() { return static_cast<Builder&>(*this); }
};
