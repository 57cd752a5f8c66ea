// Every level of a car, with what it brings: a road that begins at the first one and opens where the car stands.
#pragma once
#include "engine/controls/ScrollRect.h"
#include "store/ItemDisplayTemplateSet.h"
#include "ui/AnimatedScreen.h"
#include "ui/GenericItemContainer.h"
#include "ui/GraphicColorSet.h"

// One copy stands for one level. It keeps neither the car nor the index after Setup, so it does
// not follow a later change of the car's level.
class LevelRoadEntry final : public Component {
public:
    void Setup(const Car& car, int presentingLevelIndex, const IItemDisplayQueryResolver& itemDisplayQueryResolver);
    FIELDS(LevelRoadEntry, _levelTitle, _pastLevelElements, _activeLevelElements, _futureLevelElements,
           _itemContainerTemplate, _itemDisplayTemplateSet, _pastLevelColorSet, _activeLevelColorSet,
           _futureLevelColorSet, _levelShortFormattedLocale)

private:
    Ref<Label> _levelTitle;
    // An element should stand in one list only. Setup goes through them in this order, and a later
    // list would switch off again what an earlier one has switched on.
    std::vector<Ref<SceneObject>> _pastLevelElements, _activeLevelElements, _futureLevelElements;
    Ref<GenericItemContainer> _itemContainerTemplate;
    Ref<ItemDisplayTemplateSet> _itemDisplayTemplateSet;
    Ref<GraphicColorSet> _pastLevelColorSet, _activeLevelColorSet, _futureLevelColorSet;
    Ref<LocalizedString> _levelShortFormattedLocale;
};

class LevelRoadScreen final : public AnimatedScreen {
public:
    static Task<> Show(Ref<const GameData> gameData, Ref<Car> car, CancelToken ct);  // until the player goes back

    // Raised by the back handler that Setup gives to the header; Show waits for it once.
    Event<> OnBackClicked;
    Task<> PreDisposeDestroyAsync() override;
    FIELDS_OF_DERIVED(LevelRoadScreen, AnimatedScreen, _loadFinishedAnimation, _levelRoadEntryTemplate, _scrollRect)

private:
    void Setup(const GameData& gameData, const Ref<Car>& car);
    Task<> SpawnStaggered(Ref<const GameData> gameData, Ref<Car> car, CancelToken ct);

    Ref<AnimationSequence> _loadFinishedAnimation;
    Ref<LevelRoadEntry> _levelRoadEntryTemplate;
    Ref<ScrollRect> _scrollRect;
    // While it is held, the header shows the store button and hides its dynamic content.
    // PreDisposeDestroyAsync empties it.
    Scope _headerShowRequest;
};
