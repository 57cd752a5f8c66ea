// Parts of a view that wear a contract's colour, each list of them in its own shade.
#pragma once
#include "engine/ui/Graphic.h"
#include "model/wire/ContractDto.h"

class ContractColorSet final : public Component {
public:
    struct ColorTargets {
        Colour Orange{1, 0.827f, 0, 1}, Blue{0, 0.71f, 0.996f, 1}, Pink{0.976f, 0.11f, 0.431f, 1};
        bool DriveAlpha = true;  // otherwise each graphic keeps its own
        std::vector<Ref<Graphic>> Graphics;

        Colour For(::ContractColor contractColor) const;
        FIELDS(ColorTargets, Orange, Blue, Pink, DriveAlpha, Graphics)
    };

    ::ContractColor ContractColor() const { return _contractColor; }
    void SetContractColor(::ContractColor contractColor);
    void Apply() const;
    void Apply(::ContractColor contractColor);  // also where it doesn't apply its changes itself
    void AutoApplyInspector() const {
        if (_autoApply) Apply();
    }
    FIELDS(ContractColorSet, _targets, _contractColor, _autoApply)

private:
    std::vector<ColorTargets> _targets;
    ::ContractColor _contractColor = ::ContractColor::Orange;
    bool _autoApply = true;
};
