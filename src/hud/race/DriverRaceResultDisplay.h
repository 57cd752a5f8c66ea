// A driver's row in the results. It moves to its place in the table as the standings change.
#pragma once
#include "hud/RaceScreens.h"

class CarDetailDisplay;
class UsernameDisplay;

class DriverRaceResultDisplay final : public Component {
public:
    void Setup(const RaceParticipant& participant, ScoreType scoreType);
    void UpdatePositionAndScore(bool hasPosition, int positionIndex, float score, bool finished);
    void ShowAsDnf();  // did not finish: from now on it stays as it is
    FIELDS(DriverRaceResultDisplay, _positionText, _scoreText, _dnfText, _usernameDisplay, _carDetailDisplay, _sheen,
           _youRoot)

private:
    struct Standing {
        bool HasPosition = false;
        int PositionIndex = 0;
        bool Finished = false;
        friend bool operator==(const Standing&, const Standing&) = default;
    };
    Ref<Label> _positionText, _scoreText, _dnfText;
    Ref<UsernameDisplay> _usernameDisplay;
    Ref<CarDetailDisplay> _carDetailDisplay;
    Ref<AnimationSequence> _sheen;
    Ref<SceneObject> _youRoot;

    ScoreType _scoreType = ScoreType::Time;
    std::optional<Standing> _standing;  // as it was shown last
    bool _dnf = false;
};
