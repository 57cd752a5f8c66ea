// The card of a contract that was just started, before its races and challenges appear on the map.
#pragma once
#include "contracts/ActiveContractDisplay.h"
#include "ui/QvrTapToContinue.h"

class WorldMapContractStartedIntroAnimation final : public Component {
public:
    Sequence SetupForContractAndGenerateIntroSequence(const GameData& gameData, const Ref<Contract>& contract);
    Sequence GenerateOutroSequence();
    void CleanUp();
    FIELDS(WorldMapContractStartedIntroAnimation, _introAnimation, _outroAnimation, _contractDisplay)

private:
    Ref<AnimationSequence> _introAnimation, _outroAnimation;
    Ref<ActiveContractDisplay> _contractDisplay;
};
