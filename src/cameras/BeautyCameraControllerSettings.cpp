#include "cameras/BeautyCameraControllerSettings.h"

#include <stdexcept>

REGISTER_TYPE(BeautyCameraControllerSettings);

using Pair = CameraFramingPlacementPair;

Pair BeautyCameraPropertyBlendTree::Blend(Vec2 point) const {
    return Pair::Lerp(Pair::Lerp(BottomLeft, BottomRight, point.x), Pair::Lerp(TopLeft, TopRight, point.x), point.y);
}

Pair BeautyCameraOffsetZone::GetForPosition(Vec2 point, bool wrapX, bool wrapY) const {
    const auto distance = [&](int axis, bool wraps) {
        float way = std::abs(ZonePosition[axis] - point[axis]);
        if (wraps) way = std::abs(way - std::round(way));
        return way / ZoneRange;
    };
    const Vec2 distances{distance(0, wrapX), distance(1, wrapY)};
    switch (ZoneType) {
        case ZoneTypes::Horizontal:
            return Pair::Lerp(Offset, Pair::Zero, distances.x);
        case ZoneTypes::Vertical:
            return Pair::Lerp(Offset, Pair::Zero, distances.y);
        case ZoneTypes::Radial:
            return Pair::Lerp(Offset, Pair::Zero, glm::length(distances));
    }
    throw std::out_of_range("BeautyCameraOffsetZone: unknown type");
}

Pair BeautyCameraControllerSettings::At(Vec2 point, float zoom) const {
    Pair sum = OffsetSettingsBlendTree.Blend(point);
    for (const auto& zone : OffsetZones) sum = sum + zone.GetForPosition(point, WrapX, WrapY);
    return sum + Pair::Lerp(Pair::Zero, ZoomOffset, zoom) + BaseSettings;
}

Vec2 BeautyCameraControllerSettings::Wrap(Vec2 point) const {
    if (WrapX) point.x -= std::floor(point.x);
    if (WrapY) point.y -= std::floor(point.y);
    return glm::clamp(point, Vec2{0}, Vec2{1});
}
