// A driver's row in the standings: the place, the name, and the score where points decide.
#pragma once
#include "engine/tween/AnimationSequence.h"
#include "engine/ui/Label.h"
#include "hud/RaceInfoDisplays.h"
#include "shell/UsernameDisplay.h"
#include "ui/GraphicColorSet.h"

class RacePositionDisplay final : public Component {
public:
    Ref<AnimationSequence> Winner, Loser;  // on gaining the lead, and on losing it

    void Setup(const RacePositionDisplayConfig& config);
    void UpdateUi(bool allowPositionChange) const;
    int CurrentPositionIndex() const { return _config.PositionIndexProvider ? _config.PositionIndexProvider() : 0; }
    const std::string& Name() const { return _config.Name; }
    FIELDS(RacePositionDisplay, Root, Winner, Loser, YouBadge, UsernameDisplay, Position, ScoreMonospace, ScoreRegular,
           GreenTheme, RedTheme)

private:
    const GraphicColorSet& Theme() const;
    Ref<SceneObject> Root, YouBadge;
    Ref<::UsernameDisplay> UsernameDisplay;
    Ref<Label> Position, ScoreMonospace, ScoreRegular;
    Ref<GraphicColorSet> GreenTheme, RedTheme;
    RacePositionDisplayConfig _config;
};
