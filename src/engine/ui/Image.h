// Pictures in a rectangle.
#pragma once
#include "engine/glyphs/Sprite.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"

class Image final : public Graphic, public ILayoutElement {
public:
    enum class FillMethod { None, Horizontal, Vertical, Radial };  // from the left, the bottom, the top clockwise

    void SetSprite(Sprite* sprite);  // none: a plain rectangle
    float FillAmount() const { return _fillAmount; }
    void SetFillAmount(float amount);  // 0 to 1
    bool PreservesAspect() const { return _preservesAspect; }

    float Preferred(int axis) override;
    Texture* MainTexture() override;
    FIELDS_OF_DERIVED(Image, Graphic, _sprite, _preservesAspect, _fillMethod, _fillAmount)

protected:
    void FillMesh(UiMesh& mesh) override;

private:
    std::shared_ptr<Texture> _drawn;  // a picture with colours, at its size on the screen
    Ref<Sprite> _sprite;
    bool _preservesAspect = true;
    FillMethod _fillMethod = FillMethod::None;
    float _fillAmount = 1;
};
ENUM_NAMES(Image::FillMethod, None, Horizontal, Vertical, Radial)

// A texture as it is: photos, videos, what a camera sees.
class RawImage final : public Graphic {
public:
    Texture* GetTexture() const { return _texture.Get(); }
    void SetTexture(Texture* texture);
    Texture* MainTexture() override { return _texture.Get(); }
    FIELDS_OF_DERIVED(RawImage, Graphic, _texture, _uvRect)

protected:
    void FillMesh(UiMesh& mesh) override;

private:
    Ref<Texture> _texture;
    Rect _uvRect{0, 0, 1, 1};  // the part that shows, from the lower left
};
