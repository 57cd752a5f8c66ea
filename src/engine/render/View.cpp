#include "engine/render/View.h"

#include "engine/graphics/RenderQuality.h"

View View::Of(const Camera& camera) {
    View view;
    view.toCamera = camera.View();
    view.projection = camera.Projection();
    view.eye = camera.Owner().Position();
    view.layers = camera.CullingMask;
    view.layerReach = camera.LayerReach;
    view.kind = camera.Kind;
    view.goesAnywhere = camera.GoesAnywhere;
    view.lodScale = glm::radians(camera.VerticalFieldOfView()) / glm::radians(60.0f);
    if (camera.IsPortrait) view.lodScale /= 4;  // people look at photos for longer
    view.pixel = 2 / (view.projection[1][1] * float(camera.TargetSize().y) * RenderQuality::Scale());
    view.FindPlanes();
    return view;
}

void View::FindPlanes() {
    const Mat4 rows = glm::transpose(projection * toCamera);
    for (int axis = 0; axis < 3; ++axis) {
        planes[std::size_t(axis * 2)] = rows[3] + rows[axis];
        planes[std::size_t(axis * 2 + 1)] = rows[3] - rows[axis];
    }
}

View View::Mirrored(const Vec4& plane) const {
    const Vec3 normal(plane);
    Mat4 mirror{1};
    for (int column = 0; column < 3; ++column) mirror[column] -= Vec4(2 * normal[column] * normal, 0);
    mirror[3] = Vec4(2 * plane.w * normal, 1);
    View view = *this;
    view.isMirrored = true;
    view.toCamera = toCamera * mirror;

    // The near side of the view becomes the mirror itself, so that nothing below it shows above it.
    constexpr float Margin = 0.05f;
    Vec4 cut = Vec4(normal, Margin - plane.w) * glm::inverse(view.toCamera);
    const Vec4 corner = glm::inverse(projection) * Vec4(glm::sign(cut.x), glm::sign(cut.y), 1, 1);
    cut *= 2 / glm::dot(cut, corner);
    for (int column = 0; column < 4; ++column) view.projection[column][2] = cut[column] - projection[column][3];
    view.FindPlanes();
    return view;
}

bool View::Sees(const Bounds& bounds) const {
    if (bounds.IsEmpty()) return false;
    for (const auto& plane : planes) {
        const Vec3 farthest(plane.x > 0 ? bounds.max.x : bounds.min.x, plane.y > 0 ? bounds.max.y : bounds.min.y,
                            plane.z > 0 ? bounds.max.z : bounds.min.z);
        if (glm::dot(Vec3(plane), farthest) + plane.w < 0) return false;
    }
    return true;
}

float View::DistanceTo(const Bounds& bounds) const {
    return glm::length(glm::clamp(eye, bounds.min, bounds.max) - eye);
}
