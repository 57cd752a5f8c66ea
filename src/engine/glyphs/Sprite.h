// A picture for the interface. Most are drawn from vector shapes, at exactly the pixels that they fill: icons of one
// shape take the colour of the graphic that shows them, pictures bring their own colours. Others are textures.
#pragma once
#include <memory>

#include "engine/assets/Asset.h"
#include "engine/graphics/Texture.h"
#include "engine/math/Math.h"

struct UiMesh;
struct VectorPicture;

class Sprite final : public Asset {
public:
    explicit Sprite(std::shared_ptr<const VectorPicture> picture);
    explicit Sprite(Texture& texture) : _texture(&texture), _size(texture.Width(), texture.Height()) {}
    // From the text of an SVG document: paths, circles, rectangles, groups and linear gradients.
    static Sprite* Read(const std::string& key, std::string_view svg);
    static const Sprite* InText(const std::string& name);  // what <sprite name=...> shows, or none

    Vec2 Size() const { return _size; }  // units
    const VectorPicture* Picture() const { return _picture.get(); }
    // A picture with colours, drawn for that many pixels; an icon has none. It stays for who shows it.
    std::shared_ptr<Texture> DrawnFor(IVec2 pixels) const;
    Texture* GetTexture() const { return _texture.Get(); }
    // Puts an icon into a mesh so that it fills the height of a place. Pixels are counted from the origin.
    void Draw(UiMesh& mesh, const Rect& place, Colour colour, float pixelsPerUnit, Vec2 origin) const;

private:
    std::shared_ptr<const VectorPicture> _picture;
    mutable std::vector<std::shared_ptr<Texture>> _drawn;  // the latest sizes
    Ref<Texture> _texture;
    Vec2 _size{1};
};
