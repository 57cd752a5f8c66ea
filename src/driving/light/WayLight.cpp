#include "driving/light/WayLight.h"

#include "engine/render/DrawList.h"

REGISTER_TYPE(WayLight);

static const bool IsShaderKnown = Shader::AddBuiltIn("WayLight",
#include "driving/shaders/WayLight.shader"
);

namespace {

// As the shader knows them.
enum Part { Stick, Flame, Glow, Spark, Pool, Stripe, Curtain, Beam };

struct Shape {
    std::vector<DynamicVertex> vertices;
    std::vector<std::uint32_t> indices;

    // From a middle to its corners: the shader turns what faces the eye.
    void Add(Part part, Vec3 middle, Vec3 right, Vec3 up, Vec4 extra = Vec4{0}) {
        const auto first = std::uint32_t(vertices.size());
        for (const Vec2& corner : {Vec2{-1, -1}, Vec2{-1, 1}, Vec2{1, 1}, Vec2{1, -1}})
            vertices.push_back({middle + right * corner.x + up * corner.y, Vec3(part, 0, 0), extra, corner});
        for (const std::uint32_t index : {0, 1, 2, 0, 2, 3}) indices.push_back(first + index);
    }
    Owned<Mesh> Make(const Bounds& bounds) const {
        auto mesh = MakeOwned<Mesh>();
        mesh->Set(vertices, indices, bounds);
        return mesh;
    }
};

Owned<Mesh> MakeFlare() {
    constexpr float stick = 0.62f;
    Shape shape;
    shape.Add(Pool, Vec3{0}, Right * 2.6f, Forward * 2.6f);
    shape.Add(Glow, Up * (stick + 0.3f), Right * 1.15f, Up * 1.15f);
    shape.Add(Stick, Up * (stick / 2), Right * 0.07f, Up * (stick / 2));
    shape.Add(Flame, Up * (stick + 0.42f), Right * 0.34f, Up * 0.56f);
    for (int i = 0; i < 7; ++i) {
        const Vec3 away = FromEuler({0, float(i) * 137.5f, 0}) * Forward;
        shape.Add(Spark, Up * (stick + 0.1f), Right, Up, {away * (0.5f + float(i % 3) * 0.25f), float(i) / 7});
    }
    return shape.Make({{-2.6f, 0, -2.6f}, {2.6f, 2.1f, 2.6f}});
}

Owned<Mesh> MakeLine() {
    Shape shape;
    shape.Add(Stripe, Vec3{0}, Right * 0.5f, Forward * 0.9f);
    shape.Add(Curtain, Up * 0.5f, Right * 0.5f, Up * 0.5f);
    return shape.Make({{-0.5f, 0, -0.9f}, {0.5f, 1, 0.9f}});
}

Owned<Mesh> MakeBeam() {
    constexpr float half = 16, wide = 1.4f;
    Shape shape;
    shape.Add(Beam, Up * half, Right * wide, Up * half);
    return shape.Make({{-wide, 0, -wide}, {wide, 2 * half, wide}});
}

const Mesh& MeshOf(WayLightShape shape) {
    static const std::array meshes{MakeFlare().release(), MakeLine().release(), MakeBeam().release()};
    return *meshes[std::size_t(shape)];
}

}  // namespace

void WayLight::SetPassed(float share) {
    SetForcedOff(share >= 1);
    Set("_Passed", share);
}

void WayLight::Set(PropertyId value, float number) {
    ShaderValues values = Values();
    values.SetFloat(value, number);
    SetValues(values);
}

Bounds WayLight::WorldBounds() const { return TransformedBounds(MeshOf(Shape).GetBounds(), Owner().LocalToWorld()); }
void WayLight::AddTo(DrawList& list) { list.Add(*this, MeshOf(Shape), Owner().LocalToWorld()); }
