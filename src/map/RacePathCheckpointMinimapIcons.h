// The next checkpoints of a way on the minimap, for as long as the component lives.
#pragma once
#include "driving/MinimapIconCollection.h"
#include "driving/RacePathEntityTracker.h"

class RacePathCheckpointMinimapIcons final : public Component {
public:
    void Setup(const Ref<RacePath>& racePath, const Ref<RacePathEntityTracker>& tracker,
               const TemplateReference<MinimapIcon>& targetCheckpointIcon,
               const TemplateReference<MinimapIcon>& nextCheckpointIcon);
    void OnDestroy() override;

private:
    using Icon = std::shared_ptr<const MinimapIconCollection::IconEntry>;
    void UpdateIcons();

    Ref<RacePath> _racePath;
    Ref<RacePathEntityTracker> _entityTracker;
    std::vector<Icon> _targetCheckpointEntries, _nextCheckpointEntries;  // of each checkpoint
    std::vector<Subscription> _subscriptions;
};
