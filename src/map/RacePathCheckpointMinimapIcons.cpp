#include "map/RacePathCheckpointMinimapIcons.h"

REGISTER_TYPE(RacePathCheckpointMinimapIcons);

void RacePathCheckpointMinimapIcons::Setup(const Ref<RacePath>& racePath, const Ref<RacePathEntityTracker>& tracker,
                                           const TemplateReference<MinimapIcon>& targetCheckpointIcon,
                                           const TemplateReference<MinimapIcon>& nextCheckpointIcon) {
    _racePath = racePath;
    _entityTracker = tracker;
    _subscriptions.push_back(tracker->OnTrackingReset.Subscribe([this] { UpdateIcons(); }));
    _subscriptions.push_back(tracker->OnCheckpointPassed.Subscribe([this](int) { UpdateIcons(); }));
    _subscriptions.push_back(tracker->OnTrackingProblemChanged.Subscribe([this](TrackingProblem) { UpdateIcons(); }));
    for (const auto& checkpoint : racePath->Checkpoints()) {
        Vec3 position, tangent;
        checkpoint.GetWorldPosition(*racePath, position, tangent);
        const auto place = std::make_shared<StaticMinimapIconLocationProvider>(position, true, LookRotation(tangent));
        const auto entry = [&](const auto& icon) {
            return std::make_shared<MinimapIconCollection::IconEntry>(icon, place,
                                                                      MinimapIconCollection::Visibility::Minimap);
        };
        _targetCheckpointEntries.push_back(entry(targetCheckpointIcon));
        _nextCheckpointEntries.push_back(entry(nextCheckpointIcon));
    }
    UpdateIcons();
}

void RacePathCheckpointMinimapIcons::OnDestroy() {
    _subscriptions.clear();
    for (const auto* entries : {&_targetCheckpointEntries, &_nextCheckpointEntries})
        for (const auto& entry : *entries) MinimapIconCollection::Instance().Remove(entry);
}

void RacePathCheckpointMinimapIcons::UpdateIcons() {
    const int target = _entityTracker->TargetCheckpointIndex();
    const auto showOnly = [](const std::vector<Icon>& entries, int shown) {
        for (int i = 0; i < int(entries.size()); ++i)
            if (i == shown)
                MinimapIconCollection::Instance().Add(entries[std::size_t(i)]);
            else
                MinimapIconCollection::Instance().Remove(entries[std::size_t(i)]);
    };
    showOnly(_targetCheckpointEntries, _racePath->CheckpointAt(target));
    showOnly(_nextCheckpointEntries, _racePath->CheckpointAt(target + 1));
}
