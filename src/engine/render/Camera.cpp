#include "engine/render/Camera.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/input/Devices.h"

REGISTER_TYPE(Camera);

Camera* Camera::Main() {
    Camera* main = nullptr;
    for (auto* camera : All()) {
        const bool showsGame = camera->Kind == CameraKind::Game && !camera->Target && !camera->IsOverlay;
        if (showsGame && (!main || camera->Order < main->Order)) main = camera;
    }
    return main;
}

Vec2 Camera::TargetSize() const {
    const auto* target = Target.Get();
    return target ? Vec2{target->Width(), target->Height()} : Devices::ScreenSize();
}

static float AspectOf(const Camera& camera) {
    const Vec2 size = camera.TargetSize();
    return size.y > 0 ? size.x / size.y : 16.0f / 9;
}

float Camera::MeasureSpeed() {
    constexpr float Fastest = 150;  // anything above is a cut
    const Vec3 position = Owner().Position();
    const float seconds = Time::DeltaTime(), way = glm::distance(position, std::exchange(_lastPosition, position));
    if (seconds > 0) {
        const float speed = way / seconds < Fastest ? way / seconds : 0;
        _speed += (speed - _speed) * std::min(seconds * 5, 1.0f);
    }
    return _speed;
}

float GroundPlane::HeightAt(Vec3 place) const {
    return Point.y - glm::dot(Normal * Vec3{1, 0, 1}, place - Point) / std::max(Normal.y, 0.1f);
}

GroundPlane Camera::FollowGround() {
    constexpr float Step = 0.5f;  // metres; anything above is a cut, or another level of the street
    auto ground = GroundPlane::Before ? GroundPlane::Before(Owner()) : std::nullopt;
    if (ground && _ground) {
        const float height = _ground->HeightAt(ground->Point), share = std::min(Time::UnscaledDeltaTime() * 8, 1.0f);
        if (std::abs(ground->Point.y - height) < Step) {
            ground->Point.y = glm::mix(height, ground->Point.y, share);
            ground->Normal = glm::normalize(glm::mix(_ground->Normal, ground->Normal, share));
        }
    }
    _ground = ground;
    return ground.value_or(GroundPlane{});
}

float Camera::VerticalFieldOfView() const {
    if (Lens.FocalLength <= 0) return Lens.FieldOfView;
    return glm::degrees(2 * std::atan(Lens.SensorSize.x / AspectOf(*this) / (2 * Lens.FocalLength)));
}

Mat4 Camera::View() const {
    const Pose pose = Owner().WorldPose();
    return ToMatrix(pose.Inverse());
}

Mat4 Camera::Projection() const {
    const float aspect = AspectOf(*this);
    Mat4 projection = glm::perspective(glm::radians(VerticalFieldOfView()), aspect, Near, Far);
    // The sensor fills the width; its height is cut or extended to the picture's.
    const Vec2 shares(1, Lens.SensorSize.y / Lens.SensorSize.x * aspect);
    projection[2] -= Vec4(2.0f * Lens.Shift * shares, 0, 0);
    return projection;
}

Vec3 Camera::WorldToViewport(Vec3 point) const {
    const Vec4 seen = View() * Vec4(point, 1), clip = Projection() * seen;
    // Behind the eye the picture would stand on its head.
    const float depth = std::abs(clip.w) < 1e-6f ? 1e-6f : std::abs(clip.w);
    return {clip.x / depth * 0.5f + 0.5f, clip.y / depth * 0.5f + 0.5f, seen.z};
}

Vec3 Camera::WorldToScreen(Vec3 point) const {
    const Vec3 share = WorldToViewport(point);
    return {share.x * TargetSize().x, share.y * TargetSize().y, share.z};
}
