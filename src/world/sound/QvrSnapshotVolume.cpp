/*
 * Keeps the enabled volumes in one list and tells whether a point lies in a volume.
 */
#include "world/sound/QvrSnapshotVolume.h"

REGISTER_TYPE(QvrSnapshotVolume);

namespace {
std::vector<QvrSnapshotVolume*>& Enabled() {
    static auto& volumes = *new std::vector<QvrSnapshotVolume*>;
    return volumes;
}
}  // namespace

const std::vector<QvrSnapshotVolume*>& QvrSnapshotVolume::Active() { return Enabled(); }

bool QvrSnapshotVolume::ContainsPoint(Vec3 worldPoint) const {
    // ToLocal takes out the scale: in a cube scaled by 10, a point 4 from the centre gives 0.4 and
    // is inside.
    const Vec3 local = glm::abs(Owner().ToLocal(worldPoint));
    return local.x <= 0.5f && local.y <= 0.5f && local.z <= 0.5f;
}

void QvrSnapshotVolume::OnEnable() { Enabled().push_back(this); }
void QvrSnapshotVolume::OnDisable() { std::erase(Enabled(), this); }
