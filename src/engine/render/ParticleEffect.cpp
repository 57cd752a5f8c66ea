/*
 * Simulates particles and writes them into one mesh of quads. LateUpdate ages and moves the
 * living, removes those past their lifetime, lets Bear add new ones and then computes the bounds,
 * which AddTo hands on with the mesh. Play and Stop govern only the births in Bear; Emit adds
 * particles whether it plays or not.
 */
#include "engine/render/ParticleEffect.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/math/Random.h"
#include "engine/render/DrawList.h"

REGISTER_TYPE(ParticleEffect);

static float Pick(const FloatRange& range) { return Random::Range(range.Min, range.Max); }

void ParticleEffect::Awake() {
    if (PlaysOnAwake) Play();
}

void ParticleEffect::OnEnable() {
    Renderer::OnEnable();
    // The way covered while disabled must not count for RateOverDistance.
    _lastPosition = Owner().Position();
}

void ParticleEffect::Play() {
    if (_isPlaying) return;
    _isPlaying = true;
    _playTime = _owed = 0;
    _lastPosition = Owner().Position();
    _burst = BurstCount;
}
void ParticleEffect::Stop() { _isPlaying = false; }
void ParticleEffect::Clear() { _particles.clear(); }

// The pointer holds only until the next Add, which may move the vector's contents. The least
// lifetime of 0.01 keeps age / lifetime from dividing by zero.
ParticleEffect::Particle* ParticleEffect::Add(Vec3 position, Vec3 velocity, float angle) {
    if (int(_particles.size()) >= MaxCount) return nullptr;
    return &_particles.emplace_back(position, velocity, angle, Pick(StartSize), 0, std::max(Pick(StartLifetime), 0.01f),
                                    StartColour);
}

void ParticleEffect::Emit(int count, Vec3 position, Vec3 velocity, Vec3 rotation) {
    for (int i = 0; i < count; ++i) Add(position, velocity, glm::radians(rotation.z));
}

void ParticleEffect::Move(Particle& particle, float seconds) const {
    particle.age += seconds;
    // The floor of 0 stops long frames from reversing the motion: Drag 5 over 0.3 s would give
    // -0.5.
    particle.velocity *= std::max(0.0f, 1 - Drag * seconds);
    particle.velocity.y -= Gravity * seconds;
    particle.position += particle.velocity * seconds;
}

void ParticleEffect::Bear(float seconds) {
    const Vec3 position = Owner().Position(), moved = position - _lastPosition;
    // Kept up to date even when stopped.
    _lastPosition = position;
    if (!_isPlaying) return;
    const Vec3 inherited = seconds > 0 ? moved / seconds * InheritedVelocity : Vec3{0};
    _playTime += seconds;
    // Fractions carry over: at Rate 10 and 0.016 s a frame owes 0.16, so the first is born in the
    // seventh frame. Whatever exceeds MaxCount is dropped, not owed.
    _owed += Rate * seconds + RateOverDistance * glm::length(moved) + float(std::exchange(_burst, 0));
    const int count = std::min(int(_owed), MaxCount);
    _owed -= std::floor(_owed);
    const Quat rotation = Owner().Rotation();
    for (int i = 0; i < count; ++i) {
        // The square root spreads them evenly over the cone's section; without it they would crowd
        // at the middle.
        const float turn = Random::Range(0.0f, 360.0f), tilt = Spread * std::sqrt(Random::Range(0.0f, 1.0f));
        const Vec3 direction = rotation * FromEuler({0, 0, turn}) * FromEuler({tilt, 0, 0}) * Forward;
        // Born all along the frame, each has lived for its own share of it.
        const float share = float(i) / float(count);
        auto* born = Add(position - moved * share, direction * Pick(StartSpeed) + inherited, glm::radians(turn));
        if (born) Move(*born, seconds * share);
    }
    if (Duration > 0 && _playTime >= Duration) Stop();
}

void ParticleEffect::LateUpdate() {
    const float seconds = Time::DeltaTime();
    // Runs before Bear, which moves the newborn by their own shares of the frame; afterwards they
    // would move twice.
    for (auto& particle : _particles) Move(particle, seconds);
    std::erase_if(_particles, [](const Particle& particle) { return particle.age >= particle.lifetime; });
    Bear(seconds);

    _bounds = {};
    for (const auto& particle : _particles) {
        const float reach = particle.size * std::max(Growth, 1.0f) + glm::length(particle.velocity) * Length / 2;
        _bounds.Add(particle.position - reach);
        _bounds.Add(particle.position + reach);
    }
}

void ParticleEffect::AddTo(DrawList& list) {
    _vertices.clear();
    _indices.clear();
    for (const auto& particle : _particles) {
        const float life = particle.age / particle.lifetime, radius = particle.size * (1 + (Growth - 1) * life) / 2;
        // Fades in from 0.3 to full at 0.0875 of its life, and out from 0.375 on; at 0.75 it is
        // down to 0.4.
        const float alpha = particle.colour.a * std::min(1.0f, (1 - life) * 1.6f) * std::min(1.0f, life * 8 + 0.3f);
        const auto first = std::uint32_t(_vertices.size());
        const Vec3 half = particle.velocity * (Length / 2);
        // A long particle is turned by its velocity as the camera sees it, others by their own
        // angle.
        const Vec3 seen = glm::mat3(list.GetView().toCamera) * half;
        const float angle = Length > 0 ? std::atan2(seen.y, seen.x) : particle.angle;
        for (const Vec2& corner : {Vec2{-1, -1}, Vec2{-1, 1}, Vec2{1, 1}, Vec2{1, -1}})
            _vertices.push_back({particle.position + half * corner.x,
                                 {corner, angle},
                                 particle.colour.WithAlpha(alpha).ToVec4(),
                                 {radius, life}});
        for (const std::uint32_t corner : {0, 1, 2, 0, 2, 3}) _indices.push_back(first + corner);
    }
    if (!_mesh) _mesh = MakeOwned<Mesh>();
    _mesh->Set(_vertices, _indices, _bounds);
    list.Add(*this, *_mesh, Mat4{1});
}
