/*
 * Draws vector pictures for the interface at the size in pixels that they fill. Coloured pictures
 * become textures, of which a sprite keeps a few sizes; icons go into the atlas and from there as
 * quads into a mesh. Read makes sprites from SVG text for the assets, and InText finds those that
 * texts name.
 */
#include "engine/glyphs/Sprite.h"

#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/glyphs/VectorPicture.h"

// The size is read from the member, which is set first; the parameter has been moved from by then.
Sprite::Sprite(std::shared_ptr<const VectorPicture> picture) : _picture(std::move(picture)), _size(_picture->size) {}

Sprite* Sprite::Read(const std::string& key, std::string_view svg) {
    try {
        return Object::New<Sprite>(std::make_shared<VectorPicture>(VectorPicture::FromSvg(svg)));
    } catch (const std::runtime_error& error) {
        throw AssetError(key, error.what());
    }
}

std::shared_ptr<Texture> Sprite::DrawnFor(IVec2 pixels) const {
    if (!_picture || _picture->IsIcon() || pixels.x < 1 || pixels.y < 1) return nullptr;
    for (const auto& known : _drawn)
        if (known->Width() == pixels.x && known->Height() == pixels.y) return known;
    // The size made first goes. Whoever still shows that texture holds it through a pointer of
    // their own.
    if (_drawn.size() >= 4) _drawn.erase(_drawn.begin());
    const std::shared_ptr<Texture> texture = MakeOwned<Texture>(TextureShape{.width = pixels.x, .height = pixels.y});
    _drawn.push_back(texture);
    std::ranges::copy(_picture->DrawColours(pixels.x, pixels.y), texture->Pixels().begin());
    texture->Apply();
    return texture;
}

static const bool Registered = Assets::RegisterKind(
    "sprite", [](const std::string& key, std::string bytes) -> Asset* { return Sprite::Read(key, bytes); });

const Sprite* Sprite::InText(const std::string& name) {
    // Held from their first use on: texts come again and again.
    const std::string key = "ui/icons/" + name;
    // Never deleted, so it lasts through the end of the program. A name that failed to load stays
    // empty, and each call tries and logs again.
    static auto& known = *new std::map<std::string, Ref<Sprite>>;
    auto& found = known[name];
    if (!found) {
        try {
            found = &Assets::LoadNow<Sprite>(key);
        } catch (const std::exception& error) {
            Log::Error(error.what());
        }
    }
    return found.Get();
}

void Sprite::Draw(UiMesh& mesh, const Rect& place, Colour colour, float pixelsPerUnit, Vec2 origin) const {
    if (!_picture || place.width <= 0 || place.height <= 0) return;
    const float height = std::max(1.0f, std::round(place.height * pixelsPerUnit));
    // The lower left corner on a whole pixel, so that straight edges stay sharp.
    const Vec2 corner = glm::round((place.Min() - origin) * pixelsPerUnit);
    // One key for each height in whole pixels: 23.8 and 24.3 share that for 24.
    std::string key = Key();
    key.append(reinterpret_cast<const char*>(&height), sizeof height);
    const auto& entry = Atlas::Get(key, [&](Atlas::Bitmap& bitmap) {
        Atlas::Entry drawn;
        bitmap = _picture->DrawIcon(height, {0, height}, drawn.offset);
        return drawn;
    });
    if (entry.width == 0) return;
    // The offset names the upper left corner with y upwards, but the quad starts at the lower
    // left; hence the height comes off.
    const Vec2 at = origin + (corner + entry.offset - Vec2(0, entry.height)) / pixelsPerUnit;
    mesh.AddQuad({at.x, at.y, float(entry.width) / pixelsPerUnit, float(entry.height) / pixelsPerUnit},
                 {entry.uv.x, entry.uv.y, entry.uv.z - entry.uv.x, entry.uv.w - entry.uv.y}, colour);
}
