#include "engine/graphics/TemporaryTexture.h"

#include <algorithm>

namespace {
constexpr int FramesKept = 30;

struct Spare {
    RenderTextureShape shape;
    Owned<RenderTexture> texture;
    bool isTaken;
    int idleFrames;
};
std::vector<Spare>& Spares() {
    static auto& spares = *new std::vector<Spare>;
    return spares;
}
}  // namespace

TemporaryTexture::TemporaryTexture(const RenderTextureShape& shape) {
    auto& spares = Spares();
    auto found =
        std::ranges::find_if(spares, [&](const Spare& spare) { return !spare.isTaken && spare.shape == shape; });
    if (found == spares.end()) found = spares.insert(spares.end(), {shape, MakeOwned<RenderTexture>(shape), false, 0});
    found->isTaken = true;
    found->idleFrames = 0;
    _texture = found->texture.get();
}

TemporaryTexture::~TemporaryTexture() {
    const auto found =
        std::ranges::find_if(Spares(), [&](const Spare& spare) { return spare.texture.get() == _texture; });
    if (found != Spares().end()) found->isTaken = false;
}

void TemporaryTexture::EndFrame() {
    std::erase_if(Spares(), [](Spare& spare) { return !spare.isTaken && ++spare.idleFrames > FramesKept; });
}
