// Where an authored record names a scene or one of the engine's layers.
#pragma once
#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "foundation/Culture.h"
#include "foundation/ValueType.h"

// Identity is the exact path text: equality and hash both rest on it alone.
class SceneReference {
public:
    SceneReference() = default;
    explicit SceneReference(std::string scenePath) : _scenePath(std::move(scenePath)) {}

    const std::string& GetScenePath() const { return _scenePath; }
    friend bool operator==(const SceneReference&, const SceneReference&) = default;
    std::size_t GetHashCode() const { return std::hash<std::string>{}(_scenePath); }
    // As the current culture sorts them; not for containers, which equality serves.
    int CompareTo(const SceneReference& other) const {
        return Culture::Current().Compare(_scenePath, other._scenePath);
    }
    std::string ToString() const { return fmt::format("SceneReference({})", _scenePath); }

    FIELDS(SceneReference, _scenePath)

private:
    std::string _scenePath;
};

class EngineLayer {
public:
    EngineLayer() = default;
    EngineLayer(Layer layer) : _layerIndex(int(layer)) {}
    // Takes the number unchecked, unlike SetIndex, so a layer can hold -1 or 50; Mask then gives
    // 0.
    explicit EngineLayer(int index) : _layerIndex(index) {}

    int Index() const { return _layerIndex; }
    // Clamps before the cast drops the fraction: 7.9 gives 7, 40 gives 32.
    void SetIndex(float index) { _layerIndex = int(std::clamp(index, 0.0f, 32.0f)); }
    operator Layer() const { return Layer(_layerIndex); }
    // Layer 3 gives 8, the fourth bit. The bounds keep the shift below the 32 bits of the type,
    // beyond which it is undefined; the unsigned 1 lets layer 31 have its bit.
    LayerMask Mask() const { return _layerIndex >= 0 && _layerIndex < 32 ? 1u << _layerIndex : 0; }  // 32 is no layer
    friend auto operator<=>(const EngineLayer&, const EngineLayer&) = default;
    std::size_t GetHashCode() const { return std::size_t(_layerIndex); }

    FIELDS(EngineLayer, _layerIndex)

private:
    std::int32_t _layerIndex = 0;
};
