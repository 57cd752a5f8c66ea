#include "cooker/city/PlaceWriter.h"

#include <fmt/format.h>

#include "cooker/city/CloseShapes.h"
#include "cooker/city/Sights.h"
#include "cooker/city/Sky.h"
#include "engine/graphics/Mesh.h"

namespace cook {
namespace {

struct PartLook {
    const char *name, *material;
    float reach;  // metres; 0: as far as the camera sees
};
// In the order of Part.
constexpr PartLook PartLooks[] = {{"Walls", "walls", 0},   {"Props", "walls", 220}, {"Life", "life", 130},
                                  {"Ground", "ground", 0}, {"Halos", "halos", 0},   {"Cones", "cones", 180}};

void AddTexture(Job& job, const std::string& key, Texture& texture) { job.Add(key, "texture", texture.Write()); }

}  // namespace

std::string HexOf(const Colour& colour) {
    const auto part = [](float value) { return int(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); };
    return fmt::format("#{:02X}{:02X}{:02X}", part(colour.r), part(colour.g), part(colour.b));
}

boost::json::array ToJsonList(Vec3 vector) { return {vector.x, vector.y, vector.z}; }

void PlaceWriter::AddArray(const std::string& word, const std::vector<Canvas>& layers) {
    const auto texture = MakeOwned<Texture>(TextureShape{.width = layers.front().width,
                                                         .height = layers.front().height,
                                                         .kind = TextureKind::Array,
                                                         .layers = int(layers.size()),
                                                         .hasMips = true});
    texture->Wrap = TextureWrap::Repeat;
    for (std::size_t i = 0; i < layers.size(); ++i) layers[i].WriteTo(*texture, int(i));
    AddTexture(_job, KeyOf(word), *texture);
}

void PlaceWriter::AddLightMap(const std::vector<Vec3>& light, int size) {
    Canvas canvas(size, size);
    for (std::size_t i = 0; i < light.size(); ++i) canvas.pixels[i] = Vec4(light[i] * 0.25f, 1);
    const auto texture = MakeOwned<Texture>(TextureShape{.width = size, .height = size, .format = TextureFormat::Rgb8});
    canvas.WriteTo(*texture);
    AddTexture(_job, KeyOf("light"), *texture);
}

void PlaceWriter::AddSky(const LightPlan& light) {
    const Canvas canvas = PaintSky(light);
    const auto texture =
        MakeOwned<Texture>(TextureShape{.width = canvas.width, .height = canvas.height, .format = TextureFormat::Rgb8});
    texture->Wrap = TextureWrap::Repeat;
    canvas.WriteTo(*texture);
    AddTexture(_job, KeyOf("panorama"), *texture);
    AddMaterial("sky", "Sky", {{"_Panorama", KeyOf("panorama")}});
    _atmosphere["Panorama"] = KeyOf("panorama");
    _job.Add(KeyOf("dome"), "mesh", Mesh::Write(MakeSkyDome()));
    AddObject("Sky", {{{"type", "MeshRenderer"}, {"Shape", KeyOf("dome")}, {"Materials", {KeyOf("sky")}}}});
}

void PlaceWriter::AddPicture(const std::string& word, const Canvas& asSeen) {
    const auto texture =
        MakeOwned<Texture>(TextureShape{.width = asSeen.width, .height = asSeen.height, .hasMips = true});
    Canvas squared = asSeen;  // writing takes the root
    for (auto& pixel : squared.pixels) pixel = Vec4(Vec3(pixel) * Vec3(pixel), pixel.a);
    squared.WriteTo(*texture);
    AddTexture(_job, KeyOf(word), *texture);
}

void PlaceWriter::AddMask(const std::string& word, const MapMask& mask) {
    const int height = int(mask.shares.size()) / mask.width;
    std::vector<std::uint8_t> pixels;
    for (int y = height - 1; y >= 0; --y)
        for (int x = 0; x < mask.width; ++x)
            pixels.push_back(std::uint8_t(std::nearbyint(mask.shares[std::size_t(y * mask.width + x)] * 255)));
    const auto texture = MakeOwned<Texture>(
        TextureShape{.width = mask.width, .height = height, .format = TextureFormat::R8, .hasMips = true},
        std::move(pixels));
    AddTexture(_job, KeyOf(word), *texture);
}

void PlaceWriter::AddCube(const std::string& word, const std::vector<Canvas>& sides) {
    const auto texture = MakeOwned<Texture>(TextureShape{.width = sides.front().width,
                                                         .height = sides.front().height,
                                                         .kind = TextureKind::Cube,
                                                         .layers = 6,
                                                         .hasMips = true});
    for (std::size_t i = 0; i < sides.size(); ++i) sides[i].WriteTo(*texture, int(i));
    AddTexture(_job, KeyOf(word), *texture);
}

void PlaceWriter::AddSurroundings(const std::vector<Canvas>& sides) {
    AddCube("around", sides);
    _atmosphere["Surroundings"] = KeyOf("around");
}

void PlaceWriter::AddProbe(const std::string& word, Vec3 place, const std::vector<Canvas>& sides) {
    AddCube(word, sides);
    auto& object = AddObject(
        word,
        {{{"type", "ReflectionProbe"}, {"Size", {700, 260, 700}}, {"BlendDistance", 60}, {"Baked", KeyOf(word)}}});
    object["position"] = ToJsonList(place);
}

void PlaceWriter::AddMaterial(const std::string& word, const std::string& shader, boost::json::object values,
                              boost::json::array keywords) {
    const boost::json::object material{
        {"shader", shader}, {"values", std::move(values)}, {"keywords", std::move(keywords)}};
    _job.Add(KeyOf(word), "material", boost::json::serialize(material));
}

void PlaceWriter::AddModel(const CityModel& model, const std::string& arraysOf, float smoothness) {
    const std::string arrays = arraysOf.empty() ? _key : arraysOf;
    AddMaterial("walls", "City", {{"_Textures", arrays + "/fronts"}}, {"_STILL"});
    AddMaterial("life", "City", {{"_Textures", arrays + "/fronts"}});
    AddMaterial("ground", "Road", {{"_Textures", arrays + "/roads"}, {"_Smoothness", smoothness}});
    AddMaterial("halos", "Halo");
    AddMaterial("cones", "Cone");
    for (std::size_t chunk = 0; chunk < model.chunks.size(); ++chunk)
        for (std::size_t part = 0; part < std::size_t(Part::Count); ++part) {
            const auto& mesh = model.chunks[chunk].parts[part];
            if (mesh.indices.empty()) continue;
            const auto& look = PartLooks[part];
            const std::string name = fmt::format("{}{}", look.name, chunk);
            _job.Add(KeyOf(name), "mesh", Mesh::Write(mesh));
            auto& object = AddObject(name, {{{"type", "MeshRenderer"},
                                             {"Shape", KeyOf(name)},
                                             {"Materials", {KeyOf(look.material)}},
                                             {"Reach", look.reach},
                                             {"SightNumber", SightNumber(model, chunk, Part(part))}}});
            if (_hasCloseShapes && !mesh.closeUps.empty())
                object["components"].as_array().front().as_object()["CloseUps"] = "../CloseShapes";
        }
}

void PlaceWriter::AddCloseShapes() {
    AddMaterial("near", "CloseUp", {{"_Textures", _key + "/fronts"}});
    AddMaterial("shade", "CloseShade");
    boost::json::array keys;
    for (std::size_t number = 0; number < CloseShapeCount; ++number) keys.emplace_back(CloseShapeKey(number));
    AddObject("CloseShapes",
              {{{"type", "CloseShapes"}, {"Shapes", std::move(keys)}, {"Materials", {KeyOf("near"), KeyOf("shade")}}}});
    _hasCloseShapes = true;
}

void PlaceWriter::AddSights(const SightMap& map) {
    _job.Add(KeyOf("sights"), "sights", map.Write());
    AddObject("Sightlines", {{{"type", "Sightlines"}, {"Map", KeyOf("sights")}}});
}

void PlaceWriter::AddEcho(const std::string& snapshot, Vec3 centre, Vec3 size) {
    auto& object = AddObject("Echo", {{{"type", "QvrSnapshotVolume"}, {"Snapshot", snapshot}}});
    object["position"] = ToJsonList(centre);
    object["scale"] = ToJsonList(size);
}

boost::json::object& PlaceWriter::AddObject(std::string name, boost::json::array components) {
    _children.push_back(boost::json::object{{"name", name}, {"components", std::move(components)}});
    return _children.back().as_object();
}

void PlaceWriter::Finish(const LightPlan& light, float lightMapMetres, float fogDensity) {
    _atmosphere.insert({{"type", "Atmosphere"},
                        {"SunHeading", light.SunHeading},
                        {"SunHeight", light.SunHeight},
                        {"Sky", HexOf(light.Sky)},
                        {"Horizon", HexOf(light.Horizon)},
                        {"Fog", HexOf(light.Fog)},
                        {"Sun", HexOf(light.Sun)},
                        {"Lamps", HexOf(light.Lamps)},
                        {"FogDensity", fogDensity},
                        {"LightMap", KeyOf("light")},
                        {"LightMapSize", lightMapMetres}});
    const boost::json::object wetness{{"type", "WetSurfaceSettings"},
                                      {"WetSurfaceAmount", light.WetAmount},
                                      {"WetSurfaceSmoothness", light.WetSmoothness},
                                      {"WetSurfaceNormalAmount", light.WetRipple}};
    const boost::json::object root{{"name", _key.substr(_key.rfind('/') + 1)},
                                   {"components", boost::json::array{_atmosphere, wetness}},
                                   {"children", std::move(_children)}};
    _job.Add(_key, "template", boost::json::serialize(root));
}

}  // namespace cook
