// One bake of a car's livery: the steps of all its receivers, in order. It runs at once or a few steps a frame.
#pragma once
#include <functional>
#include <map>

#include "cars/visuals/livery/DecalProjector.h"
#include "engine/assets/Assets.h"
#include "engine/graphics/CommandBuffer.h"

// The pictures that the projectors of a bake need, held until it ends.
class DecalTextureBank {
public:
    explicit DecalTextureBank(const std::vector<Ref<DecalProjector>>& projectors);  // starts to load them

    static bool HasTexture(const DecalProjector& projector);  // others paint nothing
    bool HasFinishedLoading() const;
    Texture* Get(const Ref<DecalDefinition>& decalDefinition);  // waits, where it is still on its way

private:
    std::map<const DecalDefinition*, Task<HeldAsset<Texture>>> _loadOps;
    std::vector<HeldAsset<Texture>> _loadedNow;
};

class BakeOperation {
public:
    using BakeStep = std::function<void(CommandBuffer& cmd)>;
    enum class State { Setup, Running, Finished };

    BakeOperation(const std::vector<Ref<DecalProjector>>& projectors, bool async)
        : Async(async), TextureBank(projectors) {}

    bool Async;  // over several frames
    DecalTextureBank TextureBank;

    State CurrentState() const { return _state; }
    bool IsFinished() const { return _state == State::Finished; }
    bool HasTextureBankFinishedLoading() const { return TextureBank.HasFinishedLoading(); }
    void EnqueueStep(BakeStep step);  // before the first one runs
    void ExecuteNextStep(CommandBuffer& cmd);

private:
    std::vector<BakeStep> _bakeSteps;
    std::size_t _currentStep = 0;
    State _state = State::Setup;
};
