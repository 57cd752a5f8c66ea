// The line on the road that shows the way: a ribbon just above the ground, seen as far as it matters.
#pragma once
#include "driving/RacePathEntityTracker.h"
#include "engine/assets/Assets.h"
#include "engine/assets/DataAsset.h"
#include "engine/render/LineStrip.h"
#include "model/wire/ContractDto.h"

class RacePathLineSettings final : public DataAsset {
public:
    Ref<Material> LineMaterial;
    std::array<Colour, 3> ContractColours;
    float VisibilityRange = 0;  // metres ahead
    float EdgeLiftMultiplier = 1;
    float GroundOffset = 0.1f;
    float PointPerWorldUnit = 1;  // metres from point to point
    float LineGroundRate = 1;     // seconds in which the line comes down behind a step
    float Width = 1;
    float TilingMultiplier = 1;  // tiles to a width
    FIELDS(RacePathLineSettings, LineMaterial, ContractColours, VisibilityRange, EdgeLiftMultiplier, GroundOffset,
           PointPerWorldUnit, LineGroundRate, Width, TilingMultiplier)
};

class RacePathLine final : public Component {
public:
    Ref<::RacePath> RacePath;

    void SetColor(ContractColor color) { _color = color; }
    void BindRacePathEntityTracker(const Ref<RacePathEntityTracker>& tracker);  // the ribbon goes with its progress
    void SetLapCount(int lapCount);  // of a circuit: the line ends with the last lap

    void OnEnable() override;
    void OnDisable() override;
    void Update() override;
    FIELDS(RacePathLine, RacePath, _settings)

private:
    void UpdateLinePoints();
    void UpdateValues();

    AssetReference<RacePathLineSettings> _settings{"driving/way/RacingLine"};
    HeldAsset<RacePathLineSettings> _held;
    Ref<LineStrip> _ribbon;
    Subscription _pathChanged;
    Ref<RacePathEntityTracker> _racePathEntityTracker;
    std::optional<int> _lapCount;
    ContractColor _color = ContractColor::Orange;
    bool _splinesDirty = false;
};
