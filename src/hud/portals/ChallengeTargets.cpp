/*
 * Fills in the target of a sprint or drift trial. Both components are handed the same challenge
 * and compare its type with their own: on a match the target is formatted into the label,
 * otherwise the part is switched off.
 */
#include "hud/portals/ChallengeTargets.h"

#include "foundation/Seconds.h"
#include "foundation/StringUtility.h"
#include "gamedata/GameDatabase.h"

REGISTER_TYPE(SprintTrialTargetTimeComponent);
REGISTER_TYPE(DriftTrialTargetScoreComponent);

// Whether a part that is meant for one type is to be seen.
static bool ShowFor(SceneObject& part, const ContractChallenge& challenge, const Ref<ChallengeTypeDefinition>& type) {
    const bool isShown = challenge.ChallengeDefinition->ChallengeType() == type;
    // Parts are only ever switched off here. One hidden by an earlier Setup would not come back
    // for a matching challenge.
    if (!isShown) part.SetActive(false);
    return isShown;
}

void SprintTrialTargetTimeComponent::Setup(const Ref<ContractChallenge>& contractChallenge) {
    if (ShowFor(Owner(), *contractChallenge, GameDatabase::First<ChallengeTypes>().SprintTrial))
        _time->SetText(StringUtility::TimeSpanToDigitalString(Seconds(contractChallenge->Target()), false, true));
}

void DriftTrialTargetScoreComponent::Setup(const Ref<ContractChallenge>& contractChallenge) {
    if (ShowFor(Owner(), *contractChallenge, GameDatabase::First<ChallengeTypes>().DriftTrial))
        _score->SetText(Culture::Current().FormatNumber(contractChallenge->Target(), "N0"));
}
