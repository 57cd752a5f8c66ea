/*
 * Describes challenges as content: their kinds, the reasons for failing and the single challenge
 * with its targets and rewards. A ChallengeDefinition refers to its kind, which holds the texts
 * and the icon that challenges of that kind share. The two EnumLike classes give known kinds and
 * failures a member each, so code can name them without looking up ids. A challenge's own values
 * are private with getters alone, and come in through the field list.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "foundation/LocalizedString.h"
#include "gamedata/EnumLike.h"
#include "gamedata/activities/ActivityDefinition.h"
#include "gamedata/contracts/Reward.h"
#include "gamedata/progression/TutorialStepDefinition.h"

// Both serve only as arguments of AssetReference here, so declaring them is enough.
class Sprite;
class Template;

class ChallengeTypeDefinition : public GameDatabaseElement {
public:
    Ref<LocalizedString> Title, Instructions;
    AssetReference<Sprite> Icon;
    float TargetRoundToNearest = 10;
    Ref<TutorialStepDefinition> InstructionsTutorialStep;
    AssetReference<Template> InstructionsTemplate;  // of an InstructionalPanelsScreen
    FIELDS_OF_DERIVED(ChallengeTypeDefinition, GameDatabaseElement, Title, Instructions, Icon, TargetRoundToNearest,
                      InstructionsTutorialStep, InstructionsTemplate)
};

// A new kind needs a member here and its name in the field list below.
class ChallengeTypes : public EnumLike<ChallengeTypeDefinition> {
public:
    Ref<ChallengeTypeDefinition> SprintTrial, DriftTrial, DriftZone;
    FIELDS_OF_DERIVED(ChallengeTypes, EnumLike<ChallengeTypeDefinition>, SprintTrial, DriftTrial, DriftZone)
};

// Why an attempt failed.
class ChallengeFailureDefinition : public GameDatabaseElement {
public:
    Ref<LocalizedString> FailureText;
    FIELDS_OF_DERIVED(ChallengeFailureDefinition, GameDatabaseElement, FailureText)
};

class ChallengeFailureTypes : public EnumLike<ChallengeFailureDefinition> {
public:
    Ref<ChallengeFailureDefinition> HitWall, TooSlow, ScoreTooLow, LeftTrack;
    FIELDS_OF_DERIVED(ChallengeFailureTypes, EnumLike<ChallengeFailureDefinition>, HitWall, TooSlow, ScoreTooLow,
                      LeftTrack)
};

class ChallengeDefinition : public ActivityDefinition {
public:
    const Ref<ChallengeTypeDefinition>& ChallengeType() const { return _challengeType; }
    std::int32_t MinScoreForValidAttempt() const { return _minScoreForValidAttempt; }
    std::int32_t TargetLowPr() const { return _targetLowPr; }  // for a car of low performance rank
    std::int32_t TargetHighPr() const { return _targetHighPr; }
    bool GenerateDynamicTargets() const { return _generateDynamicTargets; }
    const RewardList& Rewards() const { return _rewards; }
    // The private fields have to be listed too: one missing here would be unknown to readers that
    // go by the field table.
    FIELDS_OF_DERIVED(ChallengeDefinition, ActivityDefinition, _challengeType, _minScoreForValidAttempt, _targetLowPr,
                      _targetHighPr, _generateDynamicTargets, _rewards)

private:
    Ref<ChallengeTypeDefinition> _challengeType;
    std::int32_t _minScoreForValidAttempt = 1;
    std::int32_t _targetLowPr = 1, _targetHighPr = 0;
    bool _generateDynamicTargets = false;
    RewardList _rewards;
};
