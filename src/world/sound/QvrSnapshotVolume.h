// A region with a sound of its own: a tunnel, a hall. It is the unit cube of its object.
#pragma once
#include "engine/scene/SceneObject.h"

class QvrSnapshotVolume : public Component {
public:
    static const std::vector<QvrSnapshotVolume*>& Active();  // in the order in which they were enabled

    std::string Snapshot;  // of the mixer
    float TransitionTime = 1;
    FIELDS(QvrSnapshotVolume, Snapshot, TransitionTime)

    bool ContainsPoint(Vec3 worldPoint) const;
    void OnEnable() override;
    void OnDisable() override;
};
