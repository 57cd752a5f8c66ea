/*
 * Stores shader values, drops writes that change nothing and reports the rest. A setter that finds
 * a real change stores it and calls SetPropertyDirty on its block, which notes the property and
 * tells each registered grouping. The groupings later fetch the values through ApplyToMpb, either
 * all of them or just the noted ones. The notes stay until ClearDirty is called, so several
 * groupings can read the same change.
 */
#include "cars/visuals/properties/QvrMaterialPropertyBlock.h"

#include <algorithm>
#include <array>
#include <stdexcept>

// Textures and integers take no floats. Their number store stays empty, so a float or vector
// written to such a property throws in SetNumbers.
static int NumbersPerElement(QvrMaterialPropertyType type) {
    switch (type) {
        case QvrMaterialPropertyType::Float:
        case QvrMaterialPropertyType::FloatArray:
            return 1;
        case QvrMaterialPropertyType::Vector:
        case QvrMaterialPropertyType::Color:
        case QvrMaterialPropertyType::VectorArray:
        case QvrMaterialPropertyType::ColorArray:
            return 4;
        case QvrMaterialPropertyType::Matrix:
            return 16;
        default:
            return 0;
    }
}
static bool IsArray(QvrMaterialPropertyType type) {
    return type == QvrMaterialPropertyType::FloatArray || type == QvrMaterialPropertyType::VectorArray ||
           type == QvrMaterialPropertyType::ColorArray;
}

QvrMaterialProperty::QvrMaterialProperty(QvrMaterialPropertyBlock& block, PropertyId propertyId,
                                         QvrMaterialPropertyType propertyType, int arrayLength)
    : _block(block), _propertyId(propertyId), _propertyType(propertyType) {
    // The length counts for arrays alone and is clamped: 0 becomes 1 and 40 becomes 32.
    const int length = IsArray(propertyType) ? std::clamp(arrayLength, 1, MostElements) : 1;
    // The numbers start at zero, so a first write of zero is no change. The zeros still reach the
    // shader, because CreateProperty marks the new property dirty.
    _numbers.resize(std::size_t(length * NumbersPerElement(propertyType)));
}

void QvrMaterialProperty::SetNumbers(int index, std::span<const float> value, float tolerance) {
    // The index counts elements, not floats: vector 2 starts at number 8 and needs a store of at
    // least 12. A negative index wraps to a huge number here, but the check below throws before it
    // is used.
    const std::size_t first = std::size_t(index) * value.size();
    if (index < 0 || first + value.size() > _numbers.size()) throw std::out_of_range("index");
    const auto held = _numbers.begin() + std::ptrdiff_t(first);
    // One component out of tolerance is enough to store the whole value. NaN is never within
    // tolerance, so it counts as a change each time.
    if (std::equal(value.begin(), value.end(), held, [&](float a, float b) { return std::abs(a - b) < tolerance; }))
        return;
    std::ranges::copy(value, held);
    _block.SetPropertyDirty(*this);
}

void QvrMaterialProperty::Set(int value) {
    if (value == _intValue) return;
    _intValue = value;
    _block.SetPropertyDirty(*this);
}

void QvrMaterialProperty::Set(const Texture* value) {
    if (_textureValue == value) return;
    _textureValue = value;
    _block.SetPropertyDirty(*this);
}

void QvrMaterialProperty::ApplyToMpb(ShaderValues& mpb) const {
    const auto vectors = [&] {
        std::array<Vec4, MostElements> elements;
        // Regroups the flat numbers in fours: number 6 goes to element 1, component 2. Elements
        // past the array's length stay unset and are left out of the span passed on.
        for (std::size_t i = 0; i < _numbers.size(); ++i) elements[i / 4][int(i % 4)] = _numbers[i];
        mpb.SetVectors(_propertyId, {elements.data(), _numbers.size() / 4});
    };
    switch (_propertyType) {
        case QvrMaterialPropertyType::Float:
            return mpb.SetFloat(_propertyId, _numbers[0]);
        case QvrMaterialPropertyType::FloatArray:
            return mpb.SetFloats(_propertyId, _numbers);
        case QvrMaterialPropertyType::Vector:
        case QvrMaterialPropertyType::Color:
            return mpb.SetVector(_propertyId, glm::make_vec4(_numbers.data()));
        case QvrMaterialPropertyType::VectorArray:
        case QvrMaterialPropertyType::ColorArray:
            return vectors();
        case QvrMaterialPropertyType::Matrix:
            return mpb.SetMatrix(_propertyId, glm::make_mat4(_numbers.data()));
        case QvrMaterialPropertyType::Int:
            return mpb.SetInt(_propertyId, _intValue);
        case QvrMaterialPropertyType::Texture:
            if (_textureValue) mpb.SetTexture(_propertyId, _textureValue.Get());
            return;
    }
    throw std::out_of_range("_propertyType");
}

// --------------------------------------------------------------------------------------------------------------- block

void PropertyBlockListener::SetBlockDirty(QvrMaterialPropertyBlock& block) {
    // A block is listed once however many of its properties change, so it is applied once per
    // pass.
    if (std::ranges::find(_dirtyBlocks, &block) == _dirtyBlocks.end()) _dirtyBlocks.push_back(&block);
}

QvrMaterialProperty& QvrMaterialPropertyBlock::CreateProperty(PropertyId propertyId,
                                                              QvrMaterialPropertyType propertyType, int arrayLength) {
    // Each property is allocated on its own, so the returned reference and the pointers in the
    // dirty list stay valid when the vector grows.
    _properties.push_back(std::make_unique<QvrMaterialProperty>(*this, propertyId, propertyType, arrayLength));
    SetPropertyDirty(*_properties.back());
    return *_properties.back();
}

// Both filters must let the renderer through. A filter whose flag is off lets everything pass,
// while one that is on with an empty list matches nothing. Even without filters, a renderer with
// no material set is not affected.
bool QvrMaterialPropertyBlock::Affects(const Renderer& renderer) const {
    if (HasTargetRenderers &&
        std::ranges::none_of(TargetRenderers, [&](const auto& target) { return target == &renderer; }))
        return false;
    return std::ranges::any_of(renderer.Materials, [&](const Ref<Material>& material) {
        return material &&
               (!HasTargetShaders ||
                std::ranges::find(TargetShaders, Ref<Shader>(&material->GetShader())) != TargetShaders.end());
    });
}

void QvrMaterialPropertyBlock::SetPropertyDirty(QvrMaterialProperty& property) {
    if (std::ranges::find(_dirtyProperties, &property) == _dirtyProperties.end()) _dirtyProperties.push_back(&property);
    // The groupings are told even if the property was noted before; they sort out repeats
    // themselves.
    for (auto* grouping : _rendererGroupings) grouping->SetBlockDirty(*this);
}

void QvrMaterialPropertyBlock::ApplyToMpb(ShaderValues& mpb, bool force) const {
    if (force) {
        // Needed for a fresh set of shader values, which must also receive properties that haven't
        // changed lately.
        for (const auto& property : _properties) property->ApplyToMpb(mpb);
    } else {
        for (const auto* property : _dirtyProperties) property->ApplyToMpb(mpb);
    }
}

void QvrMaterialPropertyBlock::RegisterRendererGrouping(PropertyBlockListener& grouping) {
    _rendererGroupings.push_back(&grouping);
    // Changes made before the grouping existed, such as those from creating the properties, would
    // otherwise never be announced to it.
    if (!_dirtyProperties.empty()) grouping.SetBlockDirty(*this);
}

// The block holds plain pointers, so a grouping must be taken out before it is destroyed.
void QvrMaterialPropertyBlock::UnregisterRendererGrouping(PropertyBlockListener& grouping) {
    std::erase(_rendererGroupings, &grouping);
}
