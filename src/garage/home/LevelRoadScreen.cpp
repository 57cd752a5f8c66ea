/*
 * Builds the road of levels for one car and waits until the player leaves it. Show creates the
 * screen, and its task ends with the next OnBackClicked, which the header's back handler raises.
 * Setup starts SpawnStaggered without waiting for it, so the screen comes in with an empty road.
 * The entries are then made one by one, hidden, and appear together, with the car's present level
 * in the middle.
 */
#include "garage/home/LevelRoadScreen.h"

#include "engine/core/Waits.h"
#include "foundation/InstancingStage.h"
#include "foundation/ui/TextLocalizer.h"
#include "foundation/ui/UiAnimationUtility.h"
#include "foundation/ui/UiUtilities.h"
#include "model/CarUtilities.h"
#include "shell/HeaderBarShowRequestBuilder.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(LevelRoadEntry);
REGISTER_TYPE(LevelRoadScreen);

static constexpr double PauseBetweenEntries = 0.03;  // seconds: each costs a part of a frame

void LevelRoadEntry::Setup(const Car& car, int presentingLevelIndex,
                           const IItemDisplayQueryResolver& itemDisplayQueryResolver) {
    // Indices begin at 0 and titles at 1, so index 4 is shown as level 5.
    TextLocalizerUtility::Localize(*_levelTitle, _levelShortFormattedLocale, {presentingLevelIndex + 1});
    // Elements are switched off as well as on, but colours are applied only for the state that
    // holds, or the last set would win every time. With the car at index 4, entry 3 is past, 4
    // active and 5 future: one state fits each entry.
    const auto show = [](bool isShown, const auto& elements, const Ref<GraphicColorSet>& colours) {
        for (const auto& element : elements) element->SetActive(isShown);
        if (isShown) colours->Apply();
    };
    const int current = car.LevelInfo().LevelIndex();
    show(presentingLevelIndex < current, _pastLevelElements, _pastLevelColorSet);
    show(presentingLevelIndex == current, _activeLevelElements, _activeLevelColorSet);
    show(presentingLevelIndex > current, _futureLevelElements, _futureLevelColorSet);

    const ItemContainers cards(*_itemContainerTemplate, *_itemDisplayTemplateSet, itemDisplayQueryResolver);
    for (const auto& item : CarUtilities::OrderByTypePriority(
             CarUtilities::GetItemsInRewardPoolAtSpecificLevelIndex(*car.CarDefinition, presentingLevelIndex)))
        cards.Add(item);
}

Task<> LevelRoadScreen::Show(Ref<const GameData> gameData, Ref<Car> car, CancelToken ct) {
    // Show returns long before the player goes back, so the lambda copies the parameters and does
    // not refer to them.
    return WithScopes([=](AsyncScopes& scopes) {
        auto& screen = scopes.Add(InstancingStage::InstantiateUi(
            CommonTemplates::Ui().LevelRoadScreen.Get(), [&](LevelRoadScreen& copy) { copy.Setup(*gameData, car); }));
        return screen.OnBackClicked.Next(ct);
    });
}

void LevelRoadScreen::Setup(const GameData& gameData, const Ref<Car>& car) {
    _levelRoadEntryTemplate->Owner().SetActive(false);
    PlayIntro();
    _headerShowRequest = HeaderBarShowRequestBuilder::Create()
                             .WithStoreButton()
                             .HidingAnyDynamicContent()
                             .AddBackHandler([this] { OnBackClicked(); })
                             .ShowScope();
    // The token ends the spawning if the player leaves before the road is complete.
    SpawnStaggered(&gameData, car, DestroyToken()).Forget();
}

Task<> LevelRoadScreen::SpawnStaggered(Ref<const GameData> gameData, Ref<Car> car, CancelToken ct) {
    const GameDataItemDisplayQueryResolver resolver(*gameData, car, ItemDisplayFeatures::Locked);
    std::vector<Ref<LevelRoadEntry>> entries;
    for (const auto level : car->LevelInfo().LevelProgressionPathDefinition->IterateLevels()) {
        auto& entry = InstancingStage::InstantiateUiTemplate(
            *_levelRoadEntryTemplate, [&](LevelRoadEntry& copy) { copy.Setup(*car, level.LevelIndex, resolver); });
        // Hidden until all are made, or the player would watch the road grow.
        entry.Owner().SetActive(false);
        entries.emplace_back(&entry);
        // Waits once for each level: 30 levels take at least 0.9 seconds before the road is seen.
        co_await Delay(PauseBetweenEntries, Clock::Scaled, ct);
    }
    for (const auto& entry : entries) entry->Owner().SetActive(true);
    UiAnimationUtility::QueueIntroAnimation(Owner(), *_loadFinishedAnimation);
    // The level index serves as the position in the list, so IterateLevels has to begin at index 0
    // and leave no gaps. An index beyond the list makes at() throw.
    UiUtilities::CentreOn(*_scrollRect, *entries.at(std::size_t(car->LevelInfo().LevelIndex())), CentrePoint::Centre,
                          true, ct);
}

Task<> LevelRoadScreen::PreDisposeDestroyAsync() {
    // Gives up the header, and the back handler with it, before the base begins its own closing
    // work.
    _headerShowRequest = {};
    return AnimatedScreen::PreDisposeDestroyAsync();
}
