// One shader value of a block. Setting what it holds already costs nothing and writes nothing.
#pragma once
#include <array>

#include "engine/core/Object.h"
#include "engine/graphics/ShaderValues.h"
#include "engine/graphics/Texture.h"

class QvrMaterialPropertyBlock;

enum class QvrMaterialPropertyType { Float, Vector, Color, Texture, FloatArray, VectorArray, ColorArray, Matrix, Int };

// The property writes nothing to a renderer itself: a change is stored and reported to its block,
// and ApplyToMpb hands it on later. It can't be copied, because the block notes changed properties
// by their address.
class QvrMaterialProperty {
public:
    // ApplyToMpb gathers vector arrays in a buffer of this fixed size, so the constructor must
    // hold array lengths to it.
    static constexpr int MostElements = 32;

    QvrMaterialProperty(QvrMaterialPropertyBlock& block, PropertyId propertyId, QvrMaterialPropertyType propertyType,
                        int arrayLength);
    QvrMaterialProperty(const QvrMaterialProperty&) = delete;

    void Set(float value) { SetNumbers(0, {&value, 1}, FloatTolerance); }
    void Set(int value);
    void Set(const Vec4& value) { SetNumbers(0, {&value.x, 4}, VectorTolerance); }
    void Set(float x, float y, float z, float w) { Set(Vec4{x, y, z, w}); }
    void Set(const Colour& value) { Set(value.ToVec4()); }
    void Set(const Texture* value);
    void Set(const Mat4& value) { SetNumbers(0, {&value[0].x, 16}, VectorTolerance); }
    // Elements of arrays. An index outside throws.
    void Set(int index, float value) { SetNumbers(index, {&value, 1}, FloatTolerance); }
    void Set(int index, const Vec4& value) { SetNumbers(index, {&value.x, 4}, VectorTolerance); }
    void Set(int index, const Colour& value) { Set(index, value.ToVec4()); }

    void ApplyToMpb(ShaderValues& mpb) const;

private:
    // A write is measured against the held value, not the last one passed in, so slow drift still
    // gets through once it adds up. With 0.5 held, 0.50005 is dropped and 0.5002 is stored.
    static constexpr float FloatTolerance = 1e-4f, VectorTolerance = 1e-5f;
    void SetNumbers(int index, std::span<const float> value, float tolerance);

    QvrMaterialPropertyBlock& _block;
    PropertyId _propertyId;
    QvrMaterialPropertyType _propertyType;
    std::vector<float> _numbers;  // of all kinds but textures and integers
    int _intValue = 0;
    // While this is null, ApplyToMpb passes on no texture.
    Ref<const Texture> _textureValue;
};
