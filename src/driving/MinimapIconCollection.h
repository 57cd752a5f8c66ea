// What the maps show beside the city: icons, ways of races and collections of markers. Whoever has something to show
// adds an entry; the minimap and the world map follow.
//
//   const auto icon = MinimapIconCollection::Instance().AddScope(std::make_shared<MinimapIconCollection::IconEntry>(
//       templates.OpponentIcon, std::make_shared<TransformMinimapIconLocationProvider>(car, true),
//       Visibility::Minimap));
#pragma once
#include <optional>

#include "foundation/Scopes.h"
#include "gamedata/GameDatabaseElement.h"
#include "gamedata/activities/DistrictDefinition.h"
#include "model/player/Contract.h"
#include "ui/CommonTemplates.h"

class MinimapIcon;
class RacePath;
class RacePathEntityTracker;

// Where an icon is, in the district's world. Maps ignore its height.
class IMinimapIconLocationProvider {
public:
    virtual ~IMinimapIconLocationProvider() = default;
    virtual Vec3 PositionInDistrict() const = 0;
    virtual bool Rotation() const = 0;  // whether the icon turns
    virtual Quat RotationInDistrict() const = 0;
};

class StaticMinimapIconLocationProvider final : public IMinimapIconLocationProvider {
public:
    StaticMinimapIconLocationProvider(Vec3 position, bool rotation, Quat rotationInDistrict)
        : Position(position), Turned(rotationInDistrict), _rotation(rotation) {}
    Vec3 Position;
    Quat Turned;

    Vec3 PositionInDistrict() const override { return Position; }
    bool Rotation() const override { return _rotation; }
    Quat RotationInDistrict() const override { return Turned; }

private:
    bool _rotation;
};

// Follows an object, and stays where it was last when it goes.
class TransformMinimapIconLocationProvider final : public IMinimapIconLocationProvider {
public:
    TransformMinimapIconLocationProvider(const Ref<SceneObject>& transform, bool rotation)
        : _transform(transform), _rotation(rotation) {}
    Vec3 PositionInDistrict() const override;
    bool Rotation() const override { return _rotation; }
    Quat RotationInDistrict() const override;

private:
    Ref<SceneObject> _transform;
    bool _rotation;
    mutable Vec3 _lastPosition{0};
    mutable Quat _lastRotation = NoRotation;
};

class MinimapIconCollection {
public:
    enum class Visibility { None = 0, Minimap = 1, WorldMap = 2, Both = 3 };
    static bool Has(Visibility visibility, Visibility flag) { return (int(visibility) & int(flag)) != 0; }

    struct IconEntry {
        TemplateReference<MinimapIcon> Template;
        std::shared_ptr<IMinimapIconLocationProvider> LocationProvider;
        MinimapIconCollection::Visibility Visibility = Visibility::Minimap;
    };

    struct RacePathEntry {
        using RacePathData = ActivityUiData::RacePathData;
        using Visibility_ = MinimapIconCollection::Visibility;

        RacePathEntry(const ContractRace& race, Visibility_ visibility, const Ref<RacePathEntityTracker>& tracker = {});
        RacePathEntry(const ContractChallenge& challenge, Visibility_ visibility,
                      const Ref<RacePathEntityTracker>& tracker = {});
        RacePathEntry(const ActivityDefinition& activity, Visibility_ visibility,
                      const Ref<RacePathEntityTracker>& tracker = {}, std::optional<::ContractColor> color = {},
                      std::optional<bool> active = {});
        RacePathEntry(const RacePath& racePath, const Ref<DistrictDefinition>& district, Visibility_ visibility,
                      const Ref<RacePathEntityTracker>& tracker = {}, std::optional<::ContractColor> color = {},
                      std::optional<bool> active = {});
        RacePathEntry(RacePathData data, const Ref<DistrictDefinition>& district, Visibility_ visibility,
                      const Ref<RacePathEntityTracker>& tracker = {}, std::optional<::ContractColor> color = {},
                      std::optional<bool> active = {});

        Ref<DistrictDefinition> LocatedDistrict;
        ActivityUiData::RacePathData RacePath;
        Visibility_ Visibility;
        Ref<::RacePathEntityTracker> RacePathEntityTracker;  // with one, the way shows the progress
        std::optional<::ContractColor> ContractColor;
        std::optional<bool> ContractActive;
    };

    struct MarkerCollectionEntry {
        using Visibility_ = MinimapIconCollection::Visibility;

        MarkerCollectionEntry(const ContractRace& race, Visibility_ visibility);
        MarkerCollectionEntry(const ContractChallenge& challenge, Visibility_ visibility);
        MarkerCollectionEntry(const ActivityDefinition& activity, Visibility_ visibility);
        MarkerCollectionEntry(ActivityUiData::MarkerData data, const Ref<DistrictDefinition>& district,
                              Visibility_ visibility)
            : LocatedDistrict(district), MarkerData(std::move(data)), Visibility(visibility) {}

        Ref<DistrictDefinition> LocatedDistrict;
        ActivityUiData::MarkerData MarkerData;
        Visibility_ Visibility;
        std::optional<::ContractColor> ContractColor;
        std::optional<bool> ContractActive;
    };

    // Entries are told apart by who they are, not by what they say. Adding one twice does nothing.
    template<class Entry>
    using List = std::vector<std::shared_ptr<const Entry>>;

    static MinimapIconCollection& Instance();  // one for the whole program

    Event<std::shared_ptr<const IconEntry>> OnIconAdded, OnIconRemoved;
    Event<std::shared_ptr<const RacePathEntry>> OnRacePathAdded, OnRacePathRemoved;
    Event<std::shared_ptr<const MarkerCollectionEntry>> OnMarkerCollectionAdded, OnMarkerCollectionRemoved;

    const List<IconEntry>& IconEntries() const { return _iconEntries; }
    const List<RacePathEntry>& RacePathEntries() const { return _racePathEntries; }
    const List<MarkerCollectionEntry>& MarkerCollectionEntries() const { return _markerCollectionEntries; }

    void Add(const std::shared_ptr<const IconEntry>& entry);
    void Add(const std::shared_ptr<const RacePathEntry>& entry);
    void Add(const std::shared_ptr<const MarkerCollectionEntry>& entry);
    void Remove(const std::shared_ptr<const IconEntry>& entry);
    void Remove(const std::shared_ptr<const RacePathEntry>& entry);
    void Remove(const std::shared_ptr<const MarkerCollectionEntry>& entry);

    template<class Entry>
    RuntimeDisposeCallback AddScope(std::shared_ptr<Entry> entry) {
        Add(entry);
        return RuntimeDisposeCallback([this, entry] { Remove(entry); });
    }

private:
    List<IconEntry> _iconEntries;
    List<RacePathEntry> _racePathEntries;
    List<MarkerCollectionEntry> _markerCollectionEntries;
};

// One icon for each colour of a contract.
struct ColoredMinimapIconSet {
    TemplateReference<MinimapIcon> Orange, Blue, Pink;

    const TemplateReference<MinimapIcon>& GetIcon(ContractColor color) const;
    FIELDS(ColoredMinimapIconSet, Orange, Blue, Pink)
};

class MinimapIconTemplates final : public GameDatabaseElement {
public:
    TemplateReference<MinimapIcon> PlayerIcon, CruiseOtherPlayerIcon, OpponentIcon;
    ColoredMinimapIconSet RaceActivityIcon, ChallengeActivityIcon, TargetCheckpointIcon, NextCheckpointIcon,
        PlayerMarkerIcon;
    TemplateReference<MinimapIcon> OpponentMarkerIcon;
    FIELDS_OF_DERIVED(MinimapIconTemplates, GameDatabaseElement, PlayerIcon, CruiseOtherPlayerIcon, OpponentIcon,
                      RaceActivityIcon, ChallengeActivityIcon, TargetCheckpointIcon, NextCheckpointIcon,
                      PlayerMarkerIcon, OpponentMarkerIcon)
};
