// A texture that is drawn into and read within one frame. Its memory is used again by the next that asks for the same.
#pragma once
#include "engine/graphics/RenderTexture.h"

class TemporaryTexture {
public:
    TemporaryTexture() = default;
    explicit TemporaryTexture(const RenderTextureShape& shape);
    TemporaryTexture(TemporaryTexture&& other) noexcept : _texture(std::exchange(other._texture, nullptr)) {}
    TemporaryTexture& operator=(TemporaryTexture&& other) noexcept {
        std::swap(_texture, other._texture);
        return *this;
    }
    ~TemporaryTexture();

    RenderTexture* Get() const { return _texture; }
    RenderTexture& operator*() const { return *_texture; }
    RenderTexture* operator->() const { return _texture; }

    static void EndFrame();  // frees what nobody asked for lately

private:
    RenderTexture* _texture = nullptr;
};
