// Pictures. "city/sign.png" is the texture "city/sign"; a document beside it says more, or stacks several:
//
//   city/fronts.texture.json
//   { "Images": ["city/office.png", "city/homes.png"], "Kind": "Array", "IsSrgb": true, "Wrap": "Repeat" }
#include <cstring>

#include "cooker/Generator.h"
#include "engine/graphics/Texture.h"

ENUM_NAMES(TextureKind, Flat, Array, Cube)
ENUM_NAMES(TextureFilter, Point, Smooth)
ENUM_NAMES(TextureWrap, Clamp, Repeat)

namespace cook {
namespace {

// What a document leaves out keeps the value given here: the example above does not mention
// HasMips, Filter or Anisotropy and so gets true, Smooth and 1.
struct TextureDocument {
    std::vector<std::string> Images;  // one; the layers of an array; right, left, top, bottom, front, back of a cube
    TextureKind Kind = TextureKind::Flat;
    bool HasMips = true;
    bool IsSrgb = false;
    TextureFilter Filter = TextureFilter::Smooth;
    TextureWrap Wrap = TextureWrap::Clamp;
    float Anisotropy = 1;
    FIELDS(TextureDocument, Images, Kind, HasMips, IsSrgb, Filter, Wrap, Anisotropy)
};

// Reads the images in the order of the document, stacks them as layers of one texture and adds
// that under the document's own key.
void CookTexture(Job& job) {
    const auto document = job.Document<TextureDocument>();
    const auto count = document.Images.size();
    // An array may have any number from one up. That none is refused for every kind matters below,
    // where layers[0] gives the size.
    if (count < 1 || (document.Kind == TextureKind::Flat && count != 1) ||
        (document.Kind == TextureKind::Cube && count != 6))
        throw std::runtime_error("Images: a flat texture has one, a cube six");
    std::vector<Owned<Texture>> layers;
    for (const auto& image : document.Images) {
        layers.emplace_back(Texture::FromImage(image, job.Read(image)));
        // The first is compared with itself and passes. After one of 256 x 256, another of 256 x
        // 128 stops the job, since all layers share one shape.
        if (layers.back()->Width() != layers[0]->Width() || layers.back()->Height() != layers[0]->Height())
            throw std::runtime_error("Images: " + image + " has another size than the first");
    }
    const auto texture = MakeOwned<Texture>(TextureShape{.width = layers[0]->Width(),
                                                         .height = layers[0]->Height(),
                                                         .kind = document.Kind,
                                                         .layers = int(count),
                                                         .hasMips = document.HasMips,
                                                         .isSrgb = document.IsSrgb});
    // Image i fills layer i, so the order in Images decides which side of a cube a picture
    // becomes.
    for (std::size_t i = 0; i < count; ++i) std::ranges::copy(layers[i]->Pixels(), texture->Pixels(int(i)).begin());
    // These have to be set before Write turns the texture into bytes.
    texture->Filter = document.Filter;
    texture->Wrap = document.Wrap;
    texture->Anisotropy = document.Anisotropy;
    job.Add(job.Key(), "texture", texture->Write());
}

// No document is read here, so the settings are those that FromImage leaves.
void CookImage(Job& job) {
    const Owned<Texture> texture(Texture::FromImage(job.Key(), job.Read()));
    job.Add(job.Key(), "texture", texture->Write());
}

// These constants exist for the calls that initialise them, which register the generators.
const bool KnowsTextures = AddGenerator({"textures", "*.texture.json", &CookTexture});
const bool KnowsPng = AddGenerator({"png", "*.png", &CookImage});
const bool KnowsJpeg = AddGenerator({"jpeg", "*.jpg", &CookImage});

}  // namespace
}  // namespace cook
