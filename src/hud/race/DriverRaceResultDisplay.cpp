/*
 * Keeps one row of the results table up to date. Setup fills in what does not change during the
 * race, UpdatePositionAndScore may then be called as often as wished, and ShowAsDnf freezes the
 * row by setting _dnf, which later updates check first.
 */
#include "hud/race/DriverRaceResultDisplay.h"

#include "engine/ui/Label.h"
#include "foundation/StringUtility.h"
#include "shell/UsernameDisplay.h"
#include "store/CarDetailDisplay.h"

REGISTER_TYPE(DriverRaceResultDisplay);

void DriverRaceResultDisplay::Setup(const RaceParticipant& participant, ScoreType scoreType) {
    _scoreType = scoreType;
    _positionText->SetText("-");
    _scoreText->SetText("-");
    _dnfText->Owner().SetActive(false);
    _usernameDisplay->SetWithFlair(participant.Name, participant.Flair);
    _youRoot->SetActive(participant.IsYou);
    _carDetailDisplay->SetupForCarBuild(participant.Car);
}

void DriverRaceResultDisplay::UpdatePositionAndScore(bool hasPosition, int positionIndex, float score, bool finished) {
    if (_dnf) return;
    const Standing standing{hasPosition, positionIndex, finished};
    if (standing != _standing) {
        // The first standing appears without the sheen, because _standing is still empty then.
        if (_standing) _sheen->Play();
        _standing = standing;
        // positionIndex counts from 0, so index 0 is written as first place.
        _positionText->SetText(hasPosition ? StringUtility::Ordinal(positionIndex + 1) : "-");
        if (hasPosition) Owner().SetSiblingIndex(positionIndex);
    }
    _scoreText->SetText(_scoreType == ScoreType::Time
                            ? StringUtility::TimeSpanToDigitalString(Seconds(score), false, true)
                            : Culture::Current().FormatNumber(score, "N0"));
}

void DriverRaceResultDisplay::ShowAsDnf() {
    // The results screen calls this again at each refresh, so repeated calls must change nothing.
    if (std::exchange(_dnf, true)) return;
    Owner().SetSiblingIndex(int(Owner().Parent()->Children().size()) - 1);
    _positionText->SetText("-");
    _scoreText->Owner().SetActive(false);
    _dnfText->Owner().SetActive(true);
}
