/*
 * Builds the mesh of a picture and, for a partial fill, cuts it to the part that shows.
 * Image::FillMesh first makes the whole picture, from a plain quad, a texture or the sprite's own
 * drawing, then passes it through ClipShape with the outline from FilledPart. MainTexture depends
 * on what FillMesh last left in _drawn, so the mesh has to be up to date before the texture is
 * asked for.
 */
#include "engine/ui/Image.h"

#include <algorithm>
#include <numbers>

#include "engine/ui/Clip.h"

REGISTER_TYPE(Image);
REGISTER_TYPE(RawImage);

void Image::SetSprite(Sprite* sprite) {
    if (_sprite == sprite) return;
    _sprite = sprite;
    // Preferred follows the sprite's size, so the layout is marked too; a new fill amount changes
    // just the mesh.
    SetAllDirty();
}
void Image::SetFillAmount(float amount) {
    amount = std::clamp(amount, 0.0f, 1.0f);
    if (_fillAmount == amount) return;
    _fillAmount = amount;
    SetVerticesDirty();
}

float Image::Preferred(int axis) { return _sprite ? _sprite->Size()[axis] : -1; }

Texture* Image::MainTexture() { return _sprite && _sprite->GetTexture() ? _sprite->GetTexture() : _drawn.get(); }

// What lies within a share of a rectangle: its left or lower part, or a slice from the top clockwise.
static std::vector<Vec2> FilledPart(const Rect& area, Image::FillMethod method, float amount) {
    const Vec2 size = area.Size(), centre = area.Centre();
    if (method == Image::FillMethod::Horizontal)
        return {area.Min(),
                {area.x + size.x * amount, area.y},
                {area.x + size.x * amount, area.Top()},
                {area.x, area.Top()}};
    if (method == Image::FillMethod::Vertical)
        return {area.Min(),
                {area.Right(), area.y},
                {area.Right(), area.y + size.y * amount},
                {area.x, area.y + size.y * amount}};
    std::vector<Vec2> slice{centre};
    for (int i = 0; i <= 16; ++i) {
        // Angles run clockwise from straight up. An amount of 0.25 ends at angle 0, to the right;
        // 0.5 ends straight down.
        const float angle = std::numbers::pi_v<float> * (0.5f - amount * float(i) / 8);
        // Width plus height is at least twice the way from the centre to a corner, so the straight
        // pieces between these points stay outside the rectangle.
        slice.push_back(centre + Vec2{std::cos(angle), std::sin(angle)} * (size.x + size.y));
    }
    return slice;
}

void Image::FillMesh(UiMesh& mesh) {
    if (_fillMethod != FillMethod::None && _fillAmount <= 0) return;
    const Rect area = PixelAdjustedRect();
    const auto* sprite = _sprite.Get();
    _drawn = nullptr;
    if (!sprite) {
        mesh.AddQuad(area, {}, GetColour());
    } else {
        Rect place = area;
        const Vec2 size = sprite->Size();
        if (_preservesAspect && size.x > 0 && size.y > 0) {
            // The smaller scale fits both ways: a sprite of 50 by 50 in 200 by 100 is scaled by 2
            // and stands centred at 100 by 100.
            const float scale = std::min(area.width / size.x, area.height / size.y);
            place = {area.Centre().x - size.x * scale / 2, area.Centre().y - size.y * scale / 2, size.x * scale,
                     size.y * scale};
        }
        _drawn = sprite->DrawnFor(IVec2(glm::round(place.Size() * PixelsPerUnit())));
        // Asked after _drawn is set, as it falls back to that when the sprite has no texture of
        // its own.
        if (MainTexture())
            mesh.AddPicture(place, {0, 0, 1, 1}, GetColour());
        else
            sprite->Draw(mesh, place, GetColour(), PixelsPerUnit(), area.Min());
    }
    if (_fillMethod == FillMethod::None || _fillAmount >= 1) return;
    // A slice of more than half a turn is not convex: it is cut as two.
    UiMesh whole = std::exchange(mesh, {});
    const auto cut = [&](const std::vector<Vec2>& part) {
        // Every part gets its own copy of the vertices, and whole.indices count from the start of
        // that copy. CutTriangles adds more at the end, so the start is taken anew for each part.
        const auto first = std::uint32_t(mesh.vertices.size());
        mesh.vertices.insert(mesh.vertices.end(), whole.vertices.begin(), whole.vertices.end());
        ClipShape::Cut(nullptr, part)->CutTriangles(mesh.vertices, whole.indices, first, mesh.indices);
    };
    if (_fillMethod == FillMethod::Radial && _fillAmount > 0.5f) {
        cut(FilledPart(area, _fillMethod, 0.5f));
        auto rest = FilledPart(area, _fillMethod, _fillAmount - 0.5f);
        // Half a turn about the centre, which keeps the direction of the outline. At 0.75, the
        // first cut shows the right half, and the quarter from top to right becomes the one from
        // bottom to left.
        for (Vec2& point : rest) point = 2.0f * area.Centre() - point;
        cut(rest);
    } else {
        cut(FilledPart(area, _fillMethod, _fillAmount));
    }
}

void RawImage::SetTexture(Texture* texture) {
    if (_texture == texture) return;
    _texture = texture;
    // The mesh would come out the same, but this also marks the rectangle for drawing, which
    // brings up the new texture.
    SetVerticesDirty();
}
void RawImage::FillMesh(UiMesh& mesh) { mesh.AddPicture(PixelAdjustedRect(), _uvRect, GetColour()); }
