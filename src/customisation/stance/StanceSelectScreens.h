#pragma once
#include "customisation/ItemSelectScreen.h"

class SuspensionSelectScreen final : public ItemSelectScreen<SuspensionDefinition> {
public:
    void Setup() { ItemSelectScreen::Setup(Build().Stance.SuspensionDefinition, ResolverWithCosts()); }
    FIELDS_OF_DERIVED(SuspensionSelectScreen, ItemSelectScreen<SuspensionDefinition>)
};

class CamberSelectScreen final : public ItemSelectScreen<CamberDefinition> {
public:
    void Setup() { ItemSelectScreen::Setup(Build().Stance.CamberDefinition, ResolverWithCosts()); }
    FIELDS_OF_DERIVED(CamberSelectScreen, ItemSelectScreen<CamberDefinition>)
};
