// Writes the shader values of one car to its renderers, once a frame and only what changed.
//
// The parts of a car never touch renderers. Each owns a block: it prepares the block for its shaders or renderers, sets
// values on it as often as it likes, and the manager does the rest. Renderers that the same blocks affect share one set
// of values.
#pragma once
#include "cars/CarReceivers.h"
#include "cars/visuals/properties/QvrMaterialPropertyBlock.h"

class QvrMaterialPropertyManager;

// Renderers that exactly the same blocks affect.
class QvrMaterialPropertyRendererGrouping final : public PropertyBlockListener {
public:
    QvrMaterialPropertyRendererGrouping(QvrMaterialPropertyManager& materialPropertyManager,
                                        std::vector<QvrMaterialPropertyBlock*> blocks);
    QvrMaterialPropertyRendererGrouping(const QvrMaterialPropertyRendererGrouping&) = delete;
    ~QvrMaterialPropertyRendererGrouping();

    const std::vector<QvrMaterialPropertyBlock*>& Blocks() const { return _blocks; }
    void AddRenderer(Renderer& renderer) { _renderers.push_back(&renderer); }
    void SetBlockDirty(QvrMaterialPropertyBlock& block) override;
    void ApplyMaterialProperties(bool force);
    void ClearDirty();

private:
    QvrMaterialPropertyManager& _materialPropertyManager;
    std::vector<Ref<Renderer>> _renderers;
    std::vector<QvrMaterialPropertyBlock*> _blocks;  // in the manager's order
    ShaderValues _materialPropertyBlock;
};

class QvrMaterialPropertyManager final : public Component, public ICarComponentsReceiver {
public:
    void SetCarComponents(const CarComponents& carComponents) override;

    // Makes sure that the block is one of this manager with these targets: a new one takes its place where it is not.
    // Without shaders it affects materials of every kind, without renderers all of the car.
    template<class T>
    void PrepareBlock(std::shared_ptr<T>& currentBlock, const std::vector<Ref<Shader>>& targetShaders,
                      const std::vector<Ref<Renderer>>& targetRenderers = {}) {
        if (currentBlock && IsPreparedFor(*currentBlock, targetShaders, targetRenderers)) return;
        auto block = std::make_shared<T>();
        Replace(currentBlock.get(), block, targetShaders, targetRenderers);
        currentBlock = std::move(block);
    }
    void RemoveBlock(const QvrMaterialPropertyBlock* block);

    void ApplyMaterialProperties();
    void SetGroupingDirty(QvrMaterialPropertyRendererGrouping& grouping);

    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    FIELDS(QvrMaterialPropertyManager)

private:
    bool IsPreparedFor(const QvrMaterialPropertyBlock& block, const std::vector<Ref<Shader>>& targetShaders,
                       const std::vector<Ref<Renderer>>& targetRenderers) const;
    void Replace(const QvrMaterialPropertyBlock* old, std::shared_ptr<QvrMaterialPropertyBlock> block,
                 const std::vector<Ref<Shader>>& targetShaders, const std::vector<Ref<Renderer>>& targetRenderers);
    void ProcessRenderers();

    std::vector<std::shared_ptr<QvrMaterialPropertyBlock>> _blocks;  // in the order in which they were first prepared
    std::vector<Ref<Renderer>> _childRenderers;
    std::vector<std::unique_ptr<QvrMaterialPropertyRendererGrouping>> _groupings;
    std::vector<QvrMaterialPropertyRendererGrouping*> _dirtyGroupings;
    bool _needsToProcessRenderers = true;
};

// Holds a part's block on the manager of the car that it belongs to now.
template<class Block>
class CarPropertyBlock {
public:
    void SetManager(QvrMaterialPropertyManager* manager) {
        if (_manager == manager) return;
        if (_manager) _manager->RemoveBlock(_block.get());
        _block = nullptr;
        _manager = manager;
    }
    bool HasManager() const { return bool(_manager); }
    Block& Prepare(const std::vector<Ref<Shader>>& targetShaders,
                   const std::vector<Ref<Renderer>>& targetRenderers = {}) {
        _manager->PrepareBlock(_block, targetShaders, targetRenderers);
        return *_block;
    }

private:
    Ref<QvrMaterialPropertyManager> _manager;
    std::shared_ptr<Block> _block;
};

class QvrMaterialPropertyManagerApplyScheduler {
public:
    static void Init();
    static void RegisterManager(QvrMaterialPropertyManager& manager);
    static void UnregisterManager(QvrMaterialPropertyManager& manager);
    static void ApplyMaterialProperties();

private:
    static std::vector<Ref<QvrMaterialPropertyManager>> _registeredManagers;
};
