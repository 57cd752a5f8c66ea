// A painted mesh of the car: it gets one texture with its share of the livery.
#pragma once
#include "cars/CarDriver.h"
#include "cars/CarReceivers.h"
#include "cars/visuals/livery/DecalBehaviour.h"
#include "cars/visuals/properties/QvrMaterialPropertyManager.h"
#include "engine/render/MeshRenderer.h"
#include "gamedata/items/DecalCategory.h"

struct DecalReceiverMaterialPropertyBlock final : QvrMaterialPropertyBlock {
    QvrMaterialProperty& DecalTexture = CreateProperty("_DecalTexture", QvrMaterialPropertyType::Texture);
};

class DecalReceiver final : public DecalBehaviour, public ICarComponentsReceiver, public ICarDriverReceiver {
public:
    static constexpr int MinSize = 64, DefaultSize = 512, MaxSize = 2048;

    // What to bake at now: powers of two.
    int Width() const { return ResolvedSize(_width); }
    int Height() const { return ResolvedSize(_height); }
    ::DecalCategory DecalCategory() const;
    ::MeshRenderer* MeshRenderer() const { return _meshRenderer.Get(); }

    void SetDecalTexture(const Texture* texture);
    void ClearDecalTexture();  // nothing on it

    void SetCarDriver(const std::shared_ptr<CarDriver>& carDriver) override { _carDriver = carDriver; }
    void SetCarComponents(const CarComponents& carComponents) override;
    bool HasChanges() const override;
    void ApplyChanges() override;
    void OnValidate() override;
    FIELDS(DecalReceiver, _locked, _width, _height, _meshRenderer)

private:
    int ResolvedSize(int size) const;

    bool _locked = true;  // as high as wide
    int _width = DefaultSize, _height = DefaultSize;
    Ref<::MeshRenderer> _meshRenderer;
    int _lastWidth = 0, _lastHeight = 0;
    ::DecalCategory _lastResolvedDecalCategory = ::DecalCategory::None;
    CarPropertyBlock<DecalReceiverMaterialPropertyBlock> _decalReceiverMpb;
    std::shared_ptr<CarDriver> _carDriver;
    mutable bool _decalCategoryResolutionRun = false;
    mutable ::DecalCategory _resolvedDecalCategory = ::DecalCategory::None;
};

// Says what a part of the car, and everything below it, is to liveries.
class DecalCategoryProvider final : public Component, public IDecalCategoryProvider {
public:
    ::DecalCategory DecalCategory() const override { return _decalCategory; }
    static std::vector<::DecalCategory> GetDecalCategories();  // the single ones, None first
    FIELDS(DecalCategoryProvider, _decalCategory)

private:
    ::DecalCategory _decalCategory = ::DecalCategory::None;
};
