/*
 * Brings the blocks' shader values onto a car's renderers once a frame. Renderers affected by the
 * same blocks share one grouping and its set of shader values. A changed property travels from its
 * block to the groupings that use it, and each of these queues itself with the manager, which
 * writes the queue in its next pass and then clears it. Replacing or removing a block makes that
 * pass rebuild the groupings first. The scheduler runs the managers that are enabled.
 */
#include "cars/visuals/properties/QvrMaterialPropertyManager.h"

#include <algorithm>
#include <map>

#include "cars/CarManager.h"
#include "engine/frame/FrameLoop.h"

REGISTER_TYPE(QvrMaterialPropertyManager);

QvrMaterialPropertyManager* CarManager::MaterialPropertyManager() const {
    return Owner().GetComponent<QvrMaterialPropertyManager>();
}

// ------------------------------------------------------------------ groupings

QvrMaterialPropertyRendererGrouping::QvrMaterialPropertyRendererGrouping(
    QvrMaterialPropertyManager& materialPropertyManager, std::vector<QvrMaterialPropertyBlock*> blocks)
    : _materialPropertyManager(materialPropertyManager), _blocks(std::move(blocks)) {
    // A block with unwritten changes calls SetBlockDirty back from here at once, which queues this
    // grouping with the manager while it is still being built.
    for (auto* block : _blocks) block->RegisterRendererGrouping(*this);
}

QvrMaterialPropertyRendererGrouping::~QvrMaterialPropertyRendererGrouping() {
    // The blocks must still be alive here, so groupings have to be destroyed before the blocks
    // they use.
    for (auto* block : _blocks) block->UnregisterRendererGrouping(*this);
}

void QvrMaterialPropertyRendererGrouping::SetBlockDirty(QvrMaterialPropertyBlock& block) {
    PropertyBlockListener::SetBlockDirty(block);
    _materialPropertyManager.SetGroupingDirty(*this);
}

void QvrMaterialPropertyRendererGrouping::ApplyMaterialProperties(bool force) {
    if (!force && _dirtyBlocks.empty()) return;
    // The shader values persist between passes, so adding just the changed properties still leaves
    // a full set to hand to the renderers.
    for (const auto* block : force ? _blocks : _dirtyBlocks) block->ApplyToMpb(_materialPropertyBlock, force);
    for (const auto& renderer : _renderers)
        if (renderer) renderer->SetValues(_materialPropertyBlock);
}

void QvrMaterialPropertyRendererGrouping::ClearDirty() {
    // This empties the block's own list, which other groupings read too. It must not run until all
    // of them have been written.
    for (auto* block : _dirtyBlocks) block->ClearDirty();
    _dirtyBlocks.clear();
}

// ------------------------------------------------------------------ manager

void QvrMaterialPropertyManager::SetCarComponents(const CarComponents& carComponents) {
    _childRenderers = carComponents.Renderers;
}

bool QvrMaterialPropertyManager::IsPreparedFor(const QvrMaterialPropertyBlock& block,
                                               const std::vector<Ref<Shader>>& targetShaders,
                                               const std::vector<Ref<Renderer>>& targetRenderers) const {
    // The lists are compared in order, so the same targets in another order count as different.
    return block.Manager == this && block.TargetShaders == targetShaders && block.TargetRenderers == targetRenderers;
}

void QvrMaterialPropertyManager::Replace(const QvrMaterialPropertyBlock* old,
                                         std::shared_ptr<QvrMaterialPropertyBlock> block,
                                         const std::vector<Ref<Shader>>& targetShaders,
                                         const std::vector<Ref<Renderer>>& targetRenderers) {
    block->Manager = this;
    // An empty list means no restriction, not that nothing is targeted.
    block->HasTargetShaders = !targetShaders.empty(), block->TargetShaders = targetShaders;
    block->HasTargetRenderers = !targetRenderers.empty(), block->TargetRenderers = targetRenderers;
    // Passing the old block again as the new one works: the shared pointer held here keeps it
    // alive while it is taken out and then appended. An old block that isn't held is ignored.
    RemoveBlock(old);
    _blocks.push_back(std::move(block));
    _needsToProcessRenderers = true;
}

void QvrMaterialPropertyManager::RemoveBlock(const QvrMaterialPropertyBlock* block) {
    const auto found = std::ranges::find(_blocks, block, [](const auto& held) { return held.get(); });
    if (found == _blocks.end()) return;
    // The groupings that know the block go with it; the next write builds them anew.
    _dirtyGroupings.clear(), _groupings.clear();
    _blocks.erase(found);
    _needsToProcessRenderers = true;
}

void QvrMaterialPropertyManager::SetGroupingDirty(QvrMaterialPropertyRendererGrouping& grouping) {
    if (std::ranges::find(_dirtyGroupings, &grouping) == _dirtyGroupings.end()) _dirtyGroupings.push_back(&grouping);
}

void QvrMaterialPropertyManager::ProcessRenderers() {
    _needsToProcessRenderers = false;
    // The dirty list points into the groupings, so it is emptied first. Groupings built below may
    // queue themselves again.
    _dirtyGroupings.clear(), _groupings.clear();
    // The key is the list of affecting blocks, gathered in the order of _blocks, so equal sets
    // give equal keys. If two renderers are affected by blocks 1 and 2 and a third by block 2
    // alone, two groupings result.
    std::map<std::vector<QvrMaterialPropertyBlock*>, QvrMaterialPropertyRendererGrouping*> known;
    for (const auto& renderer : _childRenderers) {
        std::vector<QvrMaterialPropertyBlock*> affecting;
        for (const auto& block : _blocks)
            if (block->Affects(*renderer)) affecting.push_back(block.get());
        if (affecting.empty()) continue;
        auto& grouping = known[affecting];
        if (!grouping)
            grouping =
                _groupings.emplace_back(std::make_unique<QvrMaterialPropertyRendererGrouping>(*this, affecting)).get();
        grouping->AddRenderer(*renderer);
    }
    // New groupings start without values, and their blocks may be clean, so everything is written
    // whatever the dirty lists say.
    for (const auto& grouping : _groupings) grouping->ApplyMaterialProperties(true);
}

void QvrMaterialPropertyManager::ApplyMaterialProperties() {
    // Without renderers, the car's children are searched, and again in each pass until some are
    // found.
    if (_childRenderers.empty()) {
        _needsToProcessRenderers = true;
        for (auto* renderer : Owner().GetAllInChildren<Renderer>()) _childRenderers.push_back(renderer);
    }
    // Destroyed renderers must go before ProcessRenderers, which dereferences each one unchecked.
    std::erase_if(_childRenderers, [](const auto& renderer) { return !renderer; });
    if (_needsToProcessRenderers) ProcessRenderers();
    // A block may belong to several groupings: all of them are written before it counts as clean.
    for (auto* grouping : _dirtyGroupings) grouping->ApplyMaterialProperties(false);
    // Clearing needs a loop of its own: if the first of two groupings cleared a shared block
    // straight after writing, the second would find no changed properties in it.
    for (auto* grouping : _dirtyGroupings) grouping->ClearDirty();
    _dirtyGroupings.clear();
}

// While the manager is disabled, changes stay queued and are written in the first pass after it is
// enabled again.
void QvrMaterialPropertyManager::OnEnable() { QvrMaterialPropertyManagerApplyScheduler::RegisterManager(*this); }
void QvrMaterialPropertyManager::OnDisable() { QvrMaterialPropertyManagerApplyScheduler::UnregisterManager(*this); }
// The order matters: the groupings' destructors still call into the blocks.
void QvrMaterialPropertyManager::OnDestroy() { _dirtyGroupings.clear(), _groupings.clear(), _blocks.clear(); }

// ------------------------------------------------------------------ once a frame

std::vector<Ref<QvrMaterialPropertyManager>> QvrMaterialPropertyManagerApplyScheduler::_registeredManagers;

void QvrMaterialPropertyManagerApplyScheduler::Init() {
    FrameLoop::Add("ApplyQvrMaterialProperties", ApplyMaterialProperties);
}

void QvrMaterialPropertyManagerApplyScheduler::RegisterManager(QvrMaterialPropertyManager& manager) {
    _registeredManagers.push_back(&manager);
}
void QvrMaterialPropertyManagerApplyScheduler::UnregisterManager(QvrMaterialPropertyManager& manager) {
    std::erase(_registeredManagers, Ref(&manager));
}

void QvrMaterialPropertyManagerApplyScheduler::ApplyMaterialProperties() {
    std::erase_if(_registeredManagers, [](const auto& manager) { return !manager; });
    // Running backwards by index lets a manager unregister itself during its turn without another
    // being skipped, as only entries already visited move down.
    for (std::size_t i = _registeredManagers.size(); i-- > 0;) _registeredManagers[i]->ApplyMaterialProperties();
}
