// One state of a group of graphics by their colours: locked and unlocked, past and future. A view holds one set for
// each state and applies that of the current one.
#pragma once
#include "engine/ui/Graphic.h"

class GraphicColorSet final : public Component {
public:
    struct GraphicToColor {
        Ref<::Graphic> Graphic;
        Colour Color;
        FIELDS(GraphicToColor, Graphic, Color)
    };
    const std::vector<GraphicToColor>& Colors() const { return _colors; }
    void Apply() const;
    void PullValuesFromGraphics();
    FIELDS(GraphicColorSet, _colors)

private:
    std::vector<GraphicToColor> _colors;
};

// Two colours, each for its own list of graphics.
class PrimarySecondaryColorGraphics final : public Component {
public:
    Colour Primary() const { return _primaryColor; }
    void SetPrimary(Colour color);
    Colour Secondary() const { return _secondaryColor; }
    void SetSecondary(Colour color);
    bool DriveAlpha() const { return _driveAlpha; }
    void SetDriveAlpha(bool drives);  // otherwise each graphic keeps its own
    void OnEnable() override { Refresh(); }
    FIELDS(PrimarySecondaryColorGraphics, _primaryColorTargets, _secondaryColorTargets, _primaryColor, _secondaryColor,
           _driveAlpha)

private:
    void Refresh() const;
    std::vector<Ref<Graphic>> _primaryColorTargets, _secondaryColorTargets;
    Colour _primaryColor, _secondaryColor;
    bool _driveAlpha = false;
};
