// What all views of a contract show alike, offered or running: its name, how hard it is, a pip for each race and
// challenge, its conditions, and what it brings. A template leaves out what it has no room for.
#pragma once
#include "contracts/ContractDifficultyDisplay.h"
#include "contracts/ContractTitles.h"
#include "model/player/GameData.h"
#include "store/ItemDisplayTemplateSet.h"
#include "ui/GenericItemContainer.h"
#include "ui/QvrControls.h"

// Derived views hand a Content to Draw, then light pips with SetActivitiesCompleted, and call
// Erase before drawing another. The fields from the template may be empty for most parts, which
// are then skipped; _contractTitles is needed by each Draw.
class ContractDisplayBase : public Component {
public:
    void Awake() override;
    FIELDS(ContractDisplayBase, _contractTitles, _titleText, _subTitleText, _raceActivityPipTemplate,
           _challengeActivityPipTemplate, _sequenceArrowPipTemplate, _activitiesRoot, _primaryRewardItemDisplay,
           _rewardItemDisplayContainer, _rewardItemDisplayTemplate, _rewardsButton, _difficultyDisplay, _featuresRoot,
           _featureFreeRaces, _featureSequential, _featureSuddenDeath, _featuresNoTimeLimit, _featureFreeActivation,
           _rewardListTitle, _rewardListAdditionalText, _itemDisplayTemplateSet, _primaryItemDisplayTemplateSet)

protected:
    // All that one drawing needs, kept until Erase because the list of rewards is opened from it
    // later.
    struct Content {
        Ref<const ::GameData> GameData;
        Ref<Car> CarContext;
        ContractFeatures Features;
        int Races = 0, Challenges = 0;
        RewardList Rewards;
        // Passed to ContractTitles along with the rewards when the title is chosen.
        bool IsCurrencyContract = false;
    };
    // Takes the content by value and keeps it. The resolver is only passed on while drawing and
    // isn't stored here.
    void Draw(Content content, const IItemDisplayQueryResolver& queryResolver);
    void Erase();

    // Holds defaults, with no GameData and no rewards, before Draw and after Erase.
    const Content& Shown() const { return _content; }
    ItemDisplayBase* PrimaryReward() const { return _primaryReward.Get(); }
    // Call it after Draw, which makes the pips. The counts are totals, not steps, so a lower count
    // turns pips off again.
    void SetActivitiesCompleted(int races, int challenges, bool initialising);
    static void Show(const Ref<SceneObject>& root, bool isShown) {
        if (root) root->SetActive(isShown);
    }
    // Open to derived classes because the base never switches it; StaticContractBlueprintDisplay
    // does so by state.
    Ref<SceneObject> _activitiesRoot;

private:
    using Pips = std::vector<Ref<ToggleablePip>>;
    void DrawActivities();
    static void MakePips(const Ref<ToggleablePip>& original, int count, Pips& pips);
    void DrawFeatures();
    void DrawRewards(const IItemDisplayQueryResolver& queryResolver);
    void NameItem(Label& name, const std::shared_ptr<RewardBase>& reward) const;
    void ShowRewardList();

    Content _content;
    Pips _raceActivityPipInstances, _challengeActivityPipInstances, _sequenceArrowPipInstances;
    // Owners of frames and bare displays alike, the primary one included, so that Erase needs a
    // single list.
    std::vector<Ref<SceneObject>> _rewardInstances;
    Ref<ItemDisplayBase> _primaryReward;

    Ref<ContractTitles> _contractTitles;
    Ref<Label> _titleText, _subTitleText;
    Ref<ToggleablePip> _raceActivityPipTemplate, _challengeActivityPipTemplate, _sequenceArrowPipTemplate;
    // The first is a fixed place that gets filled, the second a pattern to be copied for each
    // reward.
    Ref<GenericItemContainer> _primaryRewardItemDisplay, _rewardItemDisplayTemplate;
    Ref<RectTransform> _rewardItemDisplayContainer;
    Ref<Button> _rewardsButton;
    Ref<ContractDifficultyDisplay> _difficultyDisplay;
    Ref<SceneObject> _featuresRoot, _featureFreeRaces, _featureSequential, _featureSuddenDeath, _featuresNoTimeLimit,
        _featureFreeActivation;
    Ref<LocalizedString> _rewardListTitle, _rewardListAdditionalText;
    // Separate sets, so that the primary reward can look different from the same reward in the
    // list.
    Ref<ItemDisplayTemplateSet> _itemDisplayTemplateSet, _primaryItemDisplayTemplateSet;
};
