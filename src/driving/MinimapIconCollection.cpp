#include "driving/MinimapIconCollection.h"

#include "driving/RacePathEntityTracker.h"
#include "foundation/ListUtility.h"
#include "model/ByContractColor.h"
#include "model/ContractActivities.h"
#include "model/DistrictUtilities.h"

REGISTER_TYPE(MinimapIconTemplates);

namespace {

// A way that nobody has laid out yet is none.
ActivityUiData::RacePathData DataOf(const RacePath& racePath) {
    const auto* spline = racePath.PrimarySpline();
    return spline ? ActivityUiData::RacePathData::Generate(*spline) : ActivityUiData::RacePathData{};
}

template<class Entry>
void AddTo(MinimapIconCollection::List<Entry>& entries, const std::shared_ptr<const Entry>& entry,
           const Event<std::shared_ptr<const Entry>>& onAdded) {
    if (std::ranges::find(entries, entry) != entries.end()) return;
    entries.push_back(entry);
    onAdded(entry);
}

template<class Entry>
void RemoveFrom(MinimapIconCollection::List<Entry>& entries, const std::shared_ptr<const Entry>& entry,
                const Event<std::shared_ptr<const Entry>>& onRemoved) {
    const auto kept = entry;  // it may be a member of the list
    if (std::erase(entries, kept)) onRemoved(kept);
}

}  // namespace

Vec3 TransformMinimapIconLocationProvider::PositionInDistrict() const {
    if (_transform) _lastPosition = _transform->Position();
    return _lastPosition;
}

Quat TransformMinimapIconLocationProvider::RotationInDistrict() const {
    if (_transform) _lastRotation = _transform->Rotation();
    return _lastRotation;
}

MinimapIconCollection::RacePathEntry::RacePathEntry(const ContractRace& race, Visibility_ visibility,
                                                    const Ref<::RacePathEntityTracker>& tracker)
    : RacePathEntry(*race.RaceDefinition, visibility, tracker, race.Contract->Color, ContractActivities::IsOpen(race)) {
}

MinimapIconCollection::RacePathEntry::RacePathEntry(const ContractChallenge& challenge, Visibility_ visibility,
                                                    const Ref<::RacePathEntityTracker>& tracker)
    : RacePathEntry(*challenge.ChallengeDefinition, visibility, tracker, challenge.Contract->Color,
                    ContractActivities::IsOpen(challenge)) {}

MinimapIconCollection::RacePathEntry::RacePathEntry(const ActivityDefinition& activity, Visibility_ visibility,
                                                    const Ref<::RacePathEntityTracker>& tracker,
                                                    std::optional<::ContractColor> color, std::optional<bool> active)
    : RacePathEntry(activity.Ui().RacePath, &DistrictUtilities::GetDistrictForActivity(activity), visibility, tracker,
                    color, active) {}

MinimapIconCollection::RacePathEntry::RacePathEntry(const ::RacePath& racePath, const Ref<DistrictDefinition>& district,
                                                    Visibility_ visibility, const Ref<::RacePathEntityTracker>& tracker,
                                                    std::optional<::ContractColor> color, std::optional<bool> active)
    : RacePathEntry(DataOf(racePath), district, visibility, tracker, color, active) {}

MinimapIconCollection::RacePathEntry::RacePathEntry(RacePathData data, const Ref<DistrictDefinition>& district,
                                                    Visibility_ visibility, const Ref<::RacePathEntityTracker>& tracker,
                                                    std::optional<::ContractColor> color, std::optional<bool> active)
    : LocatedDistrict(district),
      RacePath(std::move(data)),
      Visibility(visibility),
      RacePathEntityTracker(tracker),
      ContractColor(color),
      ContractActive(active) {}

MinimapIconCollection::MarkerCollectionEntry::MarkerCollectionEntry(const ContractRace& race, Visibility_ visibility)
    : MarkerCollectionEntry(*race.RaceDefinition, visibility) {
    ContractColor = race.Contract->Color;
    ContractActive = ContractActivities::IsOpen(race);
}

MinimapIconCollection::MarkerCollectionEntry::MarkerCollectionEntry(const ContractChallenge& challenge,
                                                                    Visibility_ visibility)
    : MarkerCollectionEntry(*challenge.ChallengeDefinition, visibility) {
    ContractColor = challenge.Contract->Color;
    ContractActive = ContractActivities::IsOpen(challenge);
}

MinimapIconCollection::MarkerCollectionEntry::MarkerCollectionEntry(const ActivityDefinition& activity,
                                                                    Visibility_ visibility)
    : MarkerCollectionEntry(activity.Ui().Markers, &DistrictUtilities::GetDistrictForActivity(activity), visibility) {}

MinimapIconCollection& MinimapIconCollection::Instance() {
    static MinimapIconCollection instance;
    return instance;
}

void MinimapIconCollection::Add(const std::shared_ptr<const IconEntry>& entry) {
    AddTo(_iconEntries, entry, OnIconAdded);
}
void MinimapIconCollection::Add(const std::shared_ptr<const RacePathEntry>& entry) {
    AddTo(_racePathEntries, entry, OnRacePathAdded);
}
void MinimapIconCollection::Add(const std::shared_ptr<const MarkerCollectionEntry>& entry) {
    AddTo(_markerCollectionEntries, entry, OnMarkerCollectionAdded);
}
void MinimapIconCollection::Remove(const std::shared_ptr<const IconEntry>& entry) {
    RemoveFrom(_iconEntries, entry, OnIconRemoved);
}
void MinimapIconCollection::Remove(const std::shared_ptr<const RacePathEntry>& entry) {
    RemoveFrom(_racePathEntries, entry, OnRacePathRemoved);
}
void MinimapIconCollection::Remove(const std::shared_ptr<const MarkerCollectionEntry>& entry) {
    RemoveFrom(_markerCollectionEntries, entry, OnMarkerCollectionRemoved);
}

const TemplateReference<MinimapIcon>& ColoredMinimapIconSet::GetIcon(ContractColor color) const {
    return ByContractColor(color, Orange, Blue, Pink);
}
