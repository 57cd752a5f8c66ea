/*
 * Draws a contract from one Content value and takes it down again. Draw stores the content first,
 * because the steps after it read from there: texts, pips, badges, then rewards. Whatever it
 * instantiates is remembered in lists, which Erase empties and destroys; the templates themselves
 * stay. Draw doesn't clear what is there, so Erase has to come between two calls.
 */
#include "contracts/ContractDisplayBase.h"

#include "foundation/InstancingStage.h"
#include "foundation/TransformUtilities.h"
#include "model/RewardUtility.h"
#include "store/ShowItemListScreenBuilder.h"

void ContractDisplayBase::Awake() {
    // The click reads _content when it happens, so one connection serves all contracts shown
    // later.
    if (_rewardsButton) _rewardsButton->OnClick.Add(this, [this] { ShowRewardList(); });
}

void ContractDisplayBase::Draw(Content content, const IItemDisplayQueryResolver& queryResolver) {
    _content = std::move(content);
    if (_difficultyDisplay) _difficultyDisplay->SetContractDifficulty(_content.Features.Difficulty);
    const auto texts = _contractTitles->For(_content.Rewards, _content.IsCurrencyContract);
    if (_titleText) _titleText->SetText(texts.Title);
    if (_subTitleText) _subTitleText->SetText(texts.SubTitle);
    DrawActivities();
    DrawFeatures();
    DrawRewards(queryResolver);
}

void ContractDisplayBase::Erase() {
    // The exchange empties each list before its objects are destroyed, so no member still refers
    // to them meanwhile.
    for (auto* pips : {&_challengeActivityPipInstances, &_raceActivityPipInstances, &_sequenceArrowPipInstances})
        for (const auto& pip : std::exchange(*pips, {}))
            if (pip) Destroy(&pip->Owner());
    for (const auto& reward : std::exchange(_rewardInstances, {}))
        if (reward) Destroy(reward.Get());
    // Also drops the GameData, after which ShowRewardList does nothing.
    _content = {};
}

void ContractDisplayBase::MakePips(const Ref<ToggleablePip>& original, int count, Pips& pips) {
    if (!original) return;
    // The template is hidden even if no pip is wanted. A count of zero or below makes none.
    original->Owner().SetActive(false);
    for (int i = 0; i < count; ++i) pips.emplace_back(&InstancingStage::InstantiateUiTemplate(*original));
}

void ContractDisplayBase::DrawActivities() {
    // The index holds only while templates, pips and arrows are children of one parent, in this
    // order. With three activities the pips start at 3, 4 and 5; arrows moved to 4 and then 6
    // leave the pips at 3, 5 and 7.
    constexpr int FirstArrow = 4;  // behind the three templates and the first pip
    const int activities = _content.Races + _content.Challenges;
    MakePips(_raceActivityPipTemplate, _content.Races, _raceActivityPipInstances);
    MakePips(_challengeActivityPipTemplate, _content.Challenges, _challengeActivityPipInstances);
    // Arrows stand between activities, so there is one fewer. Without any activity this is -1, for
    // which MakePips makes none.
    MakePips(_sequenceArrowPipTemplate, _content.Features.Sequential ? activities - 1 : 0, _sequenceArrowPipInstances);
    for (std::size_t i = 0; i < _sequenceArrowPipInstances.size(); ++i)
        _sequenceArrowPipInstances[i]->Owner().SetSiblingIndex(FirstArrow + 2 * int(i));
}

void ContractDisplayBase::SetActivitiesCompleted(int races, int challenges, bool initialising) {
    const auto light = [initialising](const Pips& pips, int count) {
        for (int i = 0; i < int(pips.size()); ++i) pips[std::size_t(i)]->SetState(i < count, initialising);
    };
    light(_raceActivityPipInstances, races);
    light(_challengeActivityPipInstances, challenges);
    // An arrow lights up once the activity behind it is done: two done light one arrow, and none
    // done gives -1, which lights none.
    light(_sequenceArrowPipInstances, races + challenges - 1);
}

// The frame shows with the first badge in it: not every view has one for each condition.
void ContractDisplayBase::DrawFeatures() {
    const auto& features = _content.Features;
    bool hasAny = false;
    for (const auto& [badge, isSet] : {std::pair(_featureFreeRaces, features.FreeRaces),
                                       {_featureSequential, features.Sequential},
                                       {_featureSuddenDeath, features.SuddenDeath},
                                       {_featuresNoTimeLimit, features.NoTimeLimit},
                                       {_featureFreeActivation, features.FreeActivation}}) {
        // Called for unset conditions as well, so that a badge left from an earlier contract goes
        // out.
        Show(badge, isSet);
        hasAny |= badge && isSet;
    }
    Show(_featuresRoot, hasAny);
}

void ContractDisplayBase::DrawRewards(const IItemDisplayQueryResolver& queryResolver) {
    // Makes the display for a reward and stretches it over its parent; the caller has to record
    // what Erase should destroy.
    const auto fill = [&](const ItemDisplayTemplateSet& displays, const RewardBase& reward,
                          RectTransform& parent) -> ItemDisplayBase& {
        auto& display = displays.InstantiateItemDisplayForRewardContents(reward, queryResolver, parent);
        TransformUtilities::StretchFillParent(display.Owner());
        return display;
    };
    if (_rewardItemDisplayTemplate) _rewardItemDisplayTemplate->Owner().SetActive(false);
    if (_rewardItemDisplayContainer) {
        for (const auto& reward : _content.Rewards) {
            if (!reward) continue;
            // With a template each reward gets a frame and perhaps a name; without one the display
            // goes straight into the container.
            if (_rewardItemDisplayTemplate) {
                const auto& frame = InstancingStage::InstantiateUiTemplate(
                    *_rewardItemDisplayTemplate, [&](GenericItemContainer& copy) {
                        fill(*_itemDisplayTemplateSet, *reward, *copy.ChildRoot);
                        if (copy.Name) NameItem(*copy.Name, reward);
                    });
                // Recording the frame is enough, as the display inside is its child and is
                // destroyed with it.
                _rewardInstances.emplace_back(&frame.Owner());
            } else {
                const auto& display = fill(*_itemDisplayTemplateSet, *reward, *_rewardItemDisplayContainer);
                _rewardInstances.emplace_back(&display.Owner());
            }
        }
    }
    // Looked up among the same rewards, so a view that has both a container and a primary place
    // shows this one twice.
    const auto important = RewardUtility::GetMostImportantReward(_content.Rewards);
    if (!_primaryRewardItemDisplay || !important) return;
    _primaryReward = &fill(*_primaryItemDisplayTemplateSet, *important, *_primaryRewardItemDisplay->ChildRoot);
    // Only the display is recorded; the place that holds it belongs to the view and is used again.
    _rewardInstances.emplace_back(&_primaryReward->Owner());
}

// Amounts say themselves what they are.
void ContractDisplayBase::NameItem(Label& name, const std::shared_ptr<RewardBase>& reward) const {
    const bool isItem = std::dynamic_pointer_cast<CarItemReward>(reward) != nullptr;
    name.Owner().SetActive(isItem);
    // A list with just this reward makes the title speak of it alone and not of the whole
    // contract.
    if (isItem) name.SetText(_contractTitles->For({reward}, false).Title);
}

void ContractDisplayBase::ShowRewardList() {
    // Nothing is shown before Draw or after Erase, and then there is nothing to list.
    if (!_content.GameData) return;
    ShowItemListScreenBuilder::Create(*_content.GameData)
        .WithTitleText(TextOf(_rewardListTitle))
        .WithAdditionalText(TextOf(_rewardListAdditionalText))
        .WithCarContext(_content.CarContext)
        .WithRewards(_content.Rewards)
        .WithItemDisplayFeatures(ItemDisplayFeatures::Owned)
        .AboveCanvasOf(*this)
        .Show(DestroyToken())
        .Forget();
}
