/*
 * Shows the card of a started contract: old state is cleared and the object activated before the
 * display is filled and the intro generated. The end of the outro clears and hides it again.
 */
#include "map/places/WorldMapContractStartedIntroAnimation.h"

REGISTER_TYPE(WorldMapContractStartedIntroAnimation);

Sequence WorldMapContractStartedIntroAnimation::SetupForContractAndGenerateIntroSequence(
    const GameData& gameData, const Ref<Contract>& contract) {
    CleanUp();
    Owner().SetActive(true);
    _contractDisplay->Setup(gameData, contract);
    return _introAnimation->GenerateSequence();
}

Sequence WorldMapContractStartedIntroAnimation::GenerateOutroSequence() {
    auto sequence = _outroAnimation->GenerateSequence();
    // The Ref is tested because the component may be gone before the sequence ends.
    sequence.AppendCallback([self = Ref(this)] {
        if (self) self->CleanUp();
    });
    return sequence;
}

void WorldMapContractStartedIntroAnimation::CleanUp() {
    _contractDisplay->CleanUp();
    Owner().SetActive(false);
}
