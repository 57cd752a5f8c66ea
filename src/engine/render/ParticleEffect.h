// Small camera-facing pictures that are born, move and fade: smoke, sparks, flames.
#pragma once
#include <vector>

#include "engine/math/Random.h"
#include "engine/render/Renderer.h"

struct FloatRange {
    float Min = 1, Max = 1;
    FIELDS(FloatRange, Min, Max)
};

class ParticleEffect final : public Renderer {
public:
    Colour StartColour;
    FloatRange StartSize, StartLifetime, StartSpeed;  // metres, seconds, metres a second
    float Rate = 10;                                  // new ones a second
    float RateOverDistance = 0;                       // and for each metre that the effect moves
    int BurstCount = 0;                               // at once when it begins
    float Duration = 0;                               // seconds after which it stops by itself; 0: never
    float Spread = 10;                                // degrees about the object's forward axis
    float Growth = 1;                                 // size at the end of life, as a share of the start
    float Gravity = 0;                                // metres per second squared, downwards
    float Drag = 0;                                   // share of speed lost a second
    float InheritedVelocity = 0;                      // share of the object's own
    float Length = 0;                                 // seconds of its way that each covers, as sparks do
    int MaxCount = 200;
    bool PlaysOnAwake = true;
    FIELDS_OF_DERIVED(ParticleEffect, Renderer, StartColour, StartSize, StartLifetime, StartSpeed, Rate,
                      RateOverDistance, BurstCount, Duration, Spread, Growth, Gravity, Drag, InheritedVelocity, Length,
                      MaxCount, PlaysOnAwake)

    void Play();
    void Stop();  // no new ones; those that live go on
    void Clear();
    bool IsPlaying() const { return _isPlaying; }
    void Emit(int count, Vec3 position, Vec3 velocity, Vec3 rotation = Vec3{0});  // in the world; degrees
    int Count() const { return int(_particles.size()); }

    void Awake() override;
    void OnEnable() override;
    void LateUpdate() override;
    Bounds WorldBounds() const override { return _bounds; }
    void AddTo(DrawList& list) override;

private:
    struct Particle {
        Vec3 position, velocity;
        float angle, size, age, lifetime;
        Colour colour;
    };
    Particle* Add(Vec3 position, Vec3 velocity, float angle);  // none where there are enough
    void Bear(float seconds);
    void Move(Particle& particle, float seconds) const;

    std::vector<Particle> _particles;
    std::vector<DynamicVertex> _vertices;
    std::vector<std::uint32_t> _indices;
    Owned<Mesh> _mesh;
    Bounds _bounds;
    Vec3 _lastPosition{0};
    float _owed = 0;  // of the next particle
    float _playTime = 0;
    int _burst = 0;
    bool _isPlaying = false;
};
