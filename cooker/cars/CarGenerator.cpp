// Cooks cars: "cars/nibbet/car" is the template of a car, "cars/nibbet/hood_vent" that of a part made for it. Their
// meshes lie in "meshes" beside them.
#include <algorithm>
#include <filesystem>

#include "cooker/Generator.h"
#include "cooker/Named.h"
#include "cooker/cars/BodyParts.h"
#include "cooker/cars/BodySlots.h"
#include "cooker/cars/CarLight.h"
#include "cooker/cars/Coarser.h"
#include "cooker/cars/DetailLevels.h"
#include "cooker/cars/Fittings.h"
#include "cooker/cars/Interior.h"
#include "cooker/cars/LiveryRoom.h"
#include "cooker/cars/MeshPacking.h"
#include "cooker/cars/Occlusion.h"
#include "cooker/cars/Pictures.h"
#include "cooker/cars/TemplateText.h"
#include "cooker/cars/Wheels.h"
#include "cooker/sound/EngineSound.h"
#include "engine/graphics/Mesh.h"
#include "engine/physics/CollisionMesh.h"

namespace cook {
namespace {

using boost::json::array;
using boost::json::object;

constexpr const char* Paint = "cars/materials/Car";
constexpr const char* Glass = "cars/materials/CarGlass";
// Heights in the documents count from the road, those of the wheel mounts and the hull from the
// car's origin, so both subtract this.
constexpr float ChassisHeight = 0.18f;                 // of its origin above the road
// One for each far mesh that AddFarMesh writes: the first may stray 1.2 cm from the full shape,
// the second 4 cm.
constexpr float FarTolerances[Levels]{0.012f, 0.04f};  // metres that whole cars may differ by
constexpr float MostTravel = 0.1f;                     // of a wheel, upwards from where it stands

// A part at each level of detail.
struct Part {
    CarMesh meshes[Levels];
};

// What Show needs to write one part's meshes and the object that draws them. The part is borrowed
// and must outlive the call.
struct Exhibit {
    std::string name;  // of its object and mesh
    const Part* part;
    const char* material = Paint;
    int textureSize = 0;  // of its livery; 0 for none
    const char* category = nullptr;
};

// Cooks one car from start to end. Run first fills _parts, _occlusion and _mods level by level;
// the templates and pictures made afterwards read them. Job and document are held by reference, so
// both must outlive this object.
class CarCook {
public:
    CarCook(Job& job, const CarDocument& car) : _job(job), _car(car), _shape(car), _slots(job) {}

    // The order matters: meshes are gathered for all levels first, then written along with the
    // templates that name them. The pictures come last and take the finest meshes from the same
    // store.
    void Run() {
        for (int level = 0; level < Levels; ++level) {
            // Every level is cut from the one _shape, so the levels differ in their grid and
            // tolerance but not in the skin beneath.
            const Bodyshop shop(_car, _shape, DetailOf(level));
            auto factory = BuildFactoryParts(shop);
            auto parts = BuildBodyParts(shop, factory);
            // What shades the car is the car as it leaves the factory.
            Occlusion& occlusion = _occlusion[level];
            // Has to come before the moves below, which empty the body and the inside. The windows
            // are not in this list, so glass casts no shade on the car.
            for (const auto* mesh :
                 {&factory.body, &factory.bonnet, &factory.front, &factory.rear, &factory.skirts, &factory.inside})
                occlusion.Add(*mesh);
            occlusion.Prepare();
            // Overwritten at each level, so the grouping of the last one is what AddMods and the
            // pictures see. The names of parts must therefore not depend on the level.
            _mods = _slots.ModsOf(parts);
            for (auto& [name, mesh] : parts) _parts[name].meshes[level] = std::move(mesh);
            // These join the fitted parts in one map under fixed names, which CarTemplate looks up
            // with at(); a name changed here alone makes it throw.
            _parts["body"].meshes[level] = std::move(factory.body);
            _parts["inside"].meshes[level] = std::move(factory.inside);
            for (int place = 0; place < 3; ++place)
                _parts[WindowNames[place]].meshes[level] = std::move(factory.windows[place]);
            // The cage has no coarser meshes. CarTemplate gives its renderer a reach instead of a
            // list of coarser shapes.
            if (level == 0) _parts["roll_cage"].meshes[0] = BuildRollCage(shop);
        }
        AddFarMesh();
        AddMods();
        _job.Add(_job.Key() + "/car", "template", CarTemplate().Text());
        AddPictures();
    }

private:
    static constexpr const char* WindowNames[]{"windows_front", "windows_sides", "windows_rear"};
    static constexpr const char* WindowCategories[]{"WindowsFront", "WindowsSides", "WindowsRear"};

    // The finest level has no suffix: for the key "cars/nibbet" the bonnet part "hood_vent" lies
    // in "cars/nibbet/meshes/hood_vent", and its level 1 in "cars/nibbet/meshes/hood_vent_1".
    std::string MeshKey(const std::string& name, int level) const {
        return _job.Key() + "/meshes/" + name + (level > 0 ? "_" + std::to_string(level) : "");
    }

    // One renderer for all levels, so that its livery is baked once.
    TemplateObject Show(const Exhibit& exhibit) {
        // Laid out from the finest mesh and used to pack the others too. With a layout of its own,
        // a coarser level would show the baked livery in the wrong places.
        const Atlas atlas(exhibit.part->meshes[0]);
        array coarser;
        for (int level = 0; level < Levels; ++level) {
            const auto& fine = exhibit.part->meshes[level];
            // Level 1 is thinned out further after it was cut on its own grid; other levels go out
            // as they were cut.
            const CarMesh mesh = level == 1 ? Coarser(fine, PartTolerance) : fine;
            const auto key = MeshKey(exhibit.name, level);
            // A coarser level without faces is left out of the list. The finest must have some,
            // because Shape below names it in any case; AddMods passes over parts without them.
            if (mesh.faces.empty()) continue;
            // Measured on the mesh before thinning. Panels that share room in the texture would
            // show each other's paint, so too much of it stops the cooking and names the part.
            if (SharedLiveryRoom(fine, atlas) > MostSharedLiveryRoom)
                throw std::runtime_error(exhibit.name + ": its panels overlap in the livery's texture");
            _job.Add(key, "mesh", Mesh::Write(Pack(mesh, _occlusion[level].Of(mesh), atlas, exhibit.material)));
            if (level > 0) coarser.emplace_back(key);
        }
        TemplateObject shown(exhibit.name);
        shown.With(
            "MeshRenderer",
            {{"Shape", MeshKey(exhibit.name, 0)}, {"CoarserShapes", coarser}, {"Materials", {exhibit.material}}});
        // Without a texture size the object gets no receiver and so takes no livery, as with the
        // inside of the car.
        if (exhibit.textureSize > 0)
            shown.With("DecalReceiver",
                       {{"Width", exhibit.textureSize}, {"Height", exhibit.textureSize}, {"MeshRenderer", "./"}});
        if (exhibit.category) shown.With("DecalCategoryProvider", {{"DecalCategory", exhibit.category}});
        return shown;
    }

    // Writes the whole car as a single mesh with its wheels on, for the "far" object in
    // CarTemplate. It is cut anew at the detail one step past those of the parts, and does not
    // read _parts.
    void AddFarMesh() {
        const Bodyshop shop(_car, _shape, DetailOf(Levels));
        const auto factory = BuildFactoryParts(shop);
        CarMesh whole;
        for (const auto* mesh : {&factory.body, &factory.bonnet, &factory.front, &factory.rear, &factory.skirts,
                                 &factory.windows[0], &factory.windows[1], &factory.windows[2], &factory.inside})
            whole.Add(*mesh);
        CarMesh wheels = BuildTyre(_car.TyreWidth, Levels);
        const auto rim = BuildWheel({.Name = "far", .Width = {{0, 0.03f}}, .Face = {{0, 0.06f}}}, Levels);
        wheels.Add(rim.rim), wheels.Add(rim.spokes);
        for (const float z : {1.0f, -1.0f}) {
            CarMesh axle = wheels;
            const Vec3 centre = WheelCentre(z);
            // Wheels are modelled for a tyre radius of 0.33 and scaled as a whole, width included:
            // a radius of 0.32 gives a factor of about 0.97. WheelCentre counts on the same scaled
            // width.
            axle.Transform(0, [&](Vec3 p) { return p * (_car.TyreRadius / 0.33f) + centre; });
            axle.AddMirrored(0);
            whole.Add(axle);
        }
        // Separate from the shade of the parts: here windows and wheels are in the mesh and so
        // take part in it.
        Occlusion occlusion;
        occlusion.Add(whole), occlusion.Prepare();
        for (auto& face : whole.faces) {  // its windows and tyres are part of it, and take no room in its livery
            if (face.finish.surface == CarSurface::Paint) continue;
            // Gathers all unpainted faces in one island without extent. It must happen before the
            // atlas is laid out, or they would claim room there.
            face.island = -1;
            for (auto& corner : face.corners) corner.metres = Vec2{0};
        }
        Atlas atlas(whole);
        if (SharedLiveryRoom(whole, atlas) > MostSharedLiveryRoom)
            throw std::runtime_error("far: its panels overlap in the livery's texture");
        atlas.islands[-1] = {
            .low = Vec2{0}, .high = Vec2{0}, .corner = Vec2{0.99f}};  // the last corner is never painted
        // Both far meshes are thinned from the same whole and packed with the same atlas, so one
        // small livery serves the two.
        for (int level = 0; level < Levels; ++level) {
            const CarMesh coarse = Coarser(whole, FarTolerances[level]);
            _job.Add(MeshKey("far", level), "mesh", Mesh::Write(Pack(coarse, occlusion.Of(coarse), atlas, Paint)));
        }
    }

    void AddPictures() {
        const auto wheels = _job.Document<std::vector<WheelDocument>>("cars/seven.wheels.json");
        // The document names its wheel by text; one that is not in the list ends the cooking here,
        // after the meshes and templates were added to the job.
        const auto wheel = std::ranges::find(wheels, _car.Wheel, &WheelDocument::Name);
        if (wheel == wheels.end()) throw std::runtime_error("Wheel: there is none with that name");
        Model model{_car, _slots, _mods, {}, WheelCentre(1), WheelCentre(-1), BuildWheel(*wheel, 0)};
        // The model points into _parts instead of copying the meshes, so the map must stay as it
        // is until the pictures are taken.
        for (const auto& [code, part] : _parts)
            model.parts[code] = {&part.meshes[0], _occlusion[0].Of(part.meshes[0], 12)};
        PhotographCar(_job, model);
        if (_car.IsShowCar) PhotographItems(_job, model);
    }

    // ------------------------------------------------------------------ parts that players fit

    void AddMods() {
        // Each mod becomes a template of its own beside the car's and may consist of several
        // parts, each with its own renderer.
        for (const auto& [name, parts] : _mods) {
            const auto& slot = _slots.Of(name);
            // A slot that covers others marks its parts as a full body kit; the rest get no
            // category at all.
            const char* category = slot.Covers.empty() ? nullptr : "FullBodyKit";
            TemplateObject mod(name);
            std::vector<std::string> shown;
            for (const auto& part : parts) {
                if (_parts.at(part).meshes[0].faces.empty()) continue;  // the factory leaves the slot open
                mod.Add(Show({part, &_parts.at(part), Paint, slot.LiverySize, category}));
                shown.push_back(part);
            }
            // Takes just the parts that were added above. A mod whose parts are all empty still
            // gets its template, but with no part in it.
            AddLevels(mod, shown);
            _job.Add(_job.Key() + "/" + name, "template", mod.Text());
        }
    }

    // Of the factory's part in a slot. Where there is none, of all that players fit there.
    Bounds BoundsOf(const std::string& slot) const {
        // An empty factory mesh is a legal case, not an error: it means the slot is bare when the
        // car leaves the factory.
        auto bounds = _parts.at(BodySlots::FactoryPart(slot)).meshes[0].GetBounds();
        if (!bounds.IsEmpty()) return bounds;
        // Compares addresses, not contents: this works as long as Of returns the very entry that
        // All holds. The mod's name must also be that of a part, or at() throws.
        for (const auto& [name, parts] : _mods)
            if (&_slots.Of(name) == &_slots.All().at(slot)) bounds.Add(_parts.at(name).meshes[0].GetBounds());
        return bounds;
    }

    // The label is read from where it faces; what lies on a side has one on the other, too.
    TemplateObject SlotAnchor(const std::string& name, const SlotLabel& label) const {
        const std::string slot = "slot_" + name;
        const auto part = BoundsOf(name);
        // At runs from 0 at the low edge of the part's bounds to 1 at the high one: for a part
        // from z 1.0 to 1.8 in the side view, 0.5 gives 1.4. Seen then lifts that point onto the
        // skin.
        const Vec3 place =
            _shape.skin.Seen(label.On, glm::mix(InView(label.On, part.min), InView(label.On, part.max), label.At));
        TemplateObject anchor(slot);
        anchor.With("SlotDefinitionAnchor", {{"SlotDefinition", slot}});
        for (const float side : {1.0f, -1.0f}) {
            // A label that faces straight ahead, back or up has no sideways part and needs no
            // twin. The test is exact, so any slight turn to the side makes one.
            if (side < 0 && label.Facing.x == 0) break;
            const Vec3 mirror{side, 1, 1};
            anchor.Add(TemplateObject(side > 0 ? "Label" : "OppositeLabel")
                           .At(place * mirror, ToEuler(LookRotation(label.Facing * mirror)))
                           .With("SlotLabelAnchor"));
        }
        // One camera is enough for both labels; it stays at the place that was not mirrored.
        anchor.Add(TemplateObject("Camera").At(place).With("SlotCameraAnchor"));
        return anchor;
    }

    // ------------------------------------------------------------------ the car

    Vec3 WheelCentre(float facing) const {
        // The height of the arch's top: the axle stands one tyre radius up and the arch rises by
        // radius plus gap above it. With 0.32 and 0.035 that is 0.675.
        const float z = facing * _car.Wheelbase / 2, arch = 2 * _car.TyreRadius + _car.ArchGap;
        const float out = _shape.skin.Seen(View::Side, {z, arch}).x;
        // Sets the tyre's outer side 12 mm inside the skin at the top of the arch. A tyre 0.22
        // wide with radius 0.32 is 0.213 wide once scaled, so its centre lies about 0.119 further
        // in than the skin.
        return {out - _car.TyreWidth * _car.TyreRadius / 0.33f / 2 - 0.012f, _car.TyreRadius, z};
    }

    // Until the tyre meets the wing above it.
    float TravelAt(Vec3 wheel) const {
        // Tries nine points on the tyre's upper side and keeps the least room, so the lowest spot
        // of the wing decides. The start value caps the result at 0.1.
        float room = MostTravel;
        for (const float x : {-0.5f, 0.0f, 0.4f}) {
            for (const float z : {-0.35f, 0.0f, 0.35f}) {
                const Vec3 wing = _shape.skin.Seen(
                    View::Top, {wheel.x + x * _car.TyreWidth * _car.TyreRadius / 0.33f, wheel.z + z * _car.TyreRadius});
                // The tyre's circle falls away in front of and behind the axle: at 0.35 of the
                // radius its top is about 0.94 of the radius above the centre.
                const float top = wheel.y + std::sqrt(1 - z * z) * _car.TyreRadius;
                // Keeps 3.5 cm clear of the wing. With the wing at 0.72 and the tyre's top at
                // 0.64, 0.045 of travel is left.
                room = std::min(room, wing.y - top - 0.035f);
            }
        }
        // Some travel remains even where the wing leaves less room than this, or none.
        return std::max(room, 0.02f);
    }

    TemplateObject WheelMount(const char* name, bool isFront, bool isLeft) const {
        Vec3 mount = WheelCentre(isFront ? 1.0f : -1.0f);
        // The mount sits at the upper end of the travel, not where the wheel rests: radius 0.32
        // and travel 0.045 put it 0.365 above the road, thus 0.185 above the origin.
        mount.y += TravelAt(mount) - ChassisHeight;
        if (isLeft) mount.x = -mount.x;
        const float scale = _car.TyreRadius / 0.33f;
        TemplateObject wheel(name);
        // The paths in here must match the names that CarTemplate gives the skid marks and the
        // sprays. WheelCentre and the skin speak of the right side, so the left wheel is flipped.
        object visualiser{
            {"FrontWheel", isFront},          {"WheelVisualFlip", isLeft},
            {"FlipSteerDirection", isLeft},   {"WheelVisualScale", scale},
            {"WheelRadius", _car.TyreRadius}, {"SkidMarkRenderer", std::string("Visuals/SkidMarks/") + name}};
        if (!isFront) visualiser["Spray"] = isLeft ? "Visuals/LeftSpray" : "Visuals/RightSpray";
        wheel.At(mount).With("WheelVisualiser", std::move(visualiser));
        // Wheels are cooked for tyres 0.22 wide.
        wheel.Add(TemplateObject("Root").Add(TemplateObject("Anchor")
                                                 .At(Vec3{0}, Vec3{0}, {_car.TyreWidth / 0.22f, 1, 1})
                                                 .With("WheelAnchor", {{"IsFrontWheel", isFront}})));
        return wheel;
    }

    std::string AddMesh(const std::string& name, const MeshData& mesh) {
        _job.Add(MeshKey(name, 0), "mesh", Mesh::Write(mesh));
        return MeshKey(name, 0);
    }

    TemplateObject Road(const std::string& name, RoadPiece piece, Vec3 turn, const std::string& position) {
        const auto mesh = AddMesh("ground_" + name, MakeRoadPiece(_car, piece));
        TemplateObject road(name);
        // Shadow and neon lie on the same piece of road and share its mesh, which is written once.
        for (const char* use : {"Shadow", "Neon"}) {
            TemplateObject shown(use);
            shown.With("CarGroundQuad", {{"Position", position}});
            shown.Add(TemplateObject("Surface").At(Vec3{0}, -turn).With("MeshRenderer", {{"Shape", mesh}}));
            road.Add(std::move(shown));
        }
        return road;
    }

    // Taken from the finest body with the stock bumpers, so parts named "front_stock" and
    // "rear_stock" must exist for every car.
    std::string Glare() {
        return AddMesh("glare", MakeGlare(std::array<const CarMesh*, 3>{&_parts.at("body").meshes[0],
                                                                        &_parts.at("front_stock").meshes[0],
                                                                        &_parts.at("rear_stock").meshes[0]}));
    }

    // The place has to lie on the skin already, as what Seen returns does; the badge is turned to
    // look along the normal there.
    TemplateObject Badge(const std::string& name, Vec3 place) const {
        const Vec3 normal = _shape.skin.Normal(place);
        TemplateObject badge(name);
        badge.At(place, ToEuler(LookRotation(normal)));
        badge.With("CarBadgeAnchor")
            .With("MeshRenderer",
                  {{"Shape", "cars/badges/" + _car.Badges.Shape}, {"Materials", {Paint}}, {"Reach", 30}});
        return badge;
    }

    void AddPlanes(TemplateObject& shell) const {
        const float width = _car.Width, length = _car.Length, height = _car.Height;
        struct Plane {
            const char* name;
            Vec3 position, rotation, scale;
            const char *top, *bottom, *left, *right;
        };
        // Builds one group of planes that refer to each other by full path. The path repeats the
        // nesting in CarTemplate, so a renamed object there has to be renamed here too.
        const auto container = [&](const char* name, const std::vector<Plane>& planes) {
            TemplateObject group(name);
            array list;
            for (const auto& plane : planes) {
                const auto path = [&](const char* other) {
                    return std::string("Visuals/Body/Lean/Shell/") + name + "/" + other;
                };
                object fields;
                for (const auto& [field, other] :
                     {std::pair{"TopConnection", plane.top}, std::pair{"BottomConnection", plane.bottom},
                      std::pair{"LeftConnection", plane.left}, std::pair{"RightConnection", plane.right}})
                    if (*other) fields[field] = path(other);
                group.Add(TemplateObject(plane.name)
                              .At(plane.position, plane.rotation, plane.scale)
                              .With("DecalPlacementPlane", fields));
                list.emplace_back(path(plane.name));
            }
            group.With("DecalPlacementPlanesContainer", {{"Planes", list}});
            shell.Add(std::move(group));
        };
        // Each faces the car; left and right are those of who looks at it.
        const float out = width / 2 + 0.25f, end = length / 2 + 0.25f, top = height + 0.25f;
        // Centre and height are chosen so that the upright planes start at 0: on a car 1.3 high
        // the sides are centred at 0.585 and 1.17 tall. None lies underneath, hence the empty
        // lower neighbours.
        const std::vector<Plane> planes{
            {"Right", {out, height * 0.45f, 0}, {0, -90, 0}, {length, height * 0.9f, 1}, "Top", "", "Rear", "Front"},
            {"Front", {0, height * 0.4f, end}, {0, 180, 0}, {width, height * 0.8f, 1}, "Top", "", "Right", "Left"},
            {"Left", {-out, height * 0.45f, 0}, {0, 90, 0}, {length, height * 0.9f, 1}, "Top", "", "Front", "Rear"},
            {"Rear", {0, height * 0.4f, -end}, {0, 0, 0}, {width, height * 0.8f, 1}, "Top", "", "Left", "Right"},
            {"Top", {0, top, 0}, {90, 0, 0}, {width, length, 1}, "Front", "Rear", "Left", "Right"}};
        container("Planes", planes);
        container("WindowPlanes", planes);
    }

    // Cameras are authored for a car 4.3 long and 1.3 high.
    object OrbitOffset() const {
        // Shifts from those cameras rather than absolute values: a car 1.5 high and 4.8 long
        // raises the pivot by 0.1 and moves the camera 0.6 further off; a smaller one gets
        // negative values.
        return {
            {"Placement",
             {{"LocalPivotPosition", {0, (_car.Height - 1.3f) / 2, 0}}, {"Distance", (_car.Length - 4.3f) * 1.2f}}}};
    }

    // What knocks props over: a box as large as the car, from its floor up.
    std::string Hull() {
        // The loops fix each corner's index: 1 for the right, 2 for the top and 4 for the front,
        // added up. Corner 5 is thus right, bottom, front. The faces below rely on it.
        std::vector<Vec3> corners;
        for (const float z : {-0.5f, 0.5f})
            for (const float y : {0.0f, _car.Height - ChassisHeight})
                for (const float x : {-0.5f, 0.5f}) corners.push_back({x * _car.Width, y, z * _car.Length});
        std::vector<std::uint32_t> triangles;
        constexpr std::uint32_t Sides[][4] = {{0, 2, 3, 1}, {5, 7, 6, 4}, {1, 3, 7, 5},
                                              {4, 6, 2, 0}, {2, 6, 7, 3}, {1, 5, 4, 0}};
        // Splits each four-cornered side into two triangles along a to c. All six sides run the
        // same way round seen from outside, and a changed one must keep to that.
        for (const auto& [a, b, c, d] : Sides) triangles.insert(triangles.end(), {a, b, c, a, c, d});
        _job.Add(MeshKey("hull", 0), "collision", CollisionMesh::Write(corners, triangles));
        return MeshKey("hull", 0);
    }

    // Puts together the car's object tree and, on the way, adds the meshes that belong to it
    // alone. Many components find each other by path, so the names and the nesting here are part
    // of what they rely on.
    TemplateObject CarTemplate() {
        TemplateObject shell("Shell");
        shell.Add(Show({"body", &_parts.at("body"), Paint, 2048}));
        shell.Add(Show({"inside", &_parts.at("inside")}));
        const std::string place = "Visuals/Body/Lean/Shell/";
        // Paths of the renderers that the far mesh stands in for. They are handed to AddLevels at
        // the end, so a new renderer in the shell belongs in here too if it has levels.
        std::vector<std::string> renderers{place + "body", place + "inside"};
        for (int window = 0; window < 3; ++window) {
            shell.Add(
                Show({WindowNames[window], &_parts.at(WindowNames[window]), Glass, 512, WindowCategories[window]}));
            renderers.push_back(place + WindowNames[window]);
        }
        shell.Add(TemplateObject("Glare").With("MeshRenderer",
                                               {{"Shape", Glare()}, {"Materials", {"cars/materials/Glare"}}}));
        shell.Add(
            TemplateObject("far")
                .With("MeshRenderer", {{"Shape", MeshKey("far", 0)},
                                       {"CoarserShapes", {MeshKey("far", 0), MeshKey("far", 0), MeshKey("far", 1)}},
                                       {"Materials", {Paint}}})
                .With("DecalReceiver", {{"Width", 256}, {"Height", 256}, {"MeshRenderer", "./"}}));
        // Packed with an empty atlas, as the cage has no receiver and takes no livery.
        const auto cage = MeshKey("roll_cage", 0);
        const auto& cageMesh = _parts.at("roll_cage").meshes[0];
        _job.Add(cage, "mesh", Mesh::Write(Pack(cageMesh, _occlusion[0].Of(cageMesh), {}, Paint)));
        shell.Add(TemplateObject("RollCage")
                      .With("MeshRenderer", {{"Shape", cage}, {"Materials", {Paint}}, {"Reach", Reaches[0]}}));
        AddPlanes(shell);

        // Slots without a label get no anchor on the car.
        for (const auto& [name, slot] : _slots.All())
            if (slot.Label) shell.Add(SlotAnchor(name, *slot.Label));
        AddBadges(shell);
        AddExhaustEffects(shell);

        TemplateObject wheels("Wheels"), marks("SkidMarks"), ground("Ground");
        for (const auto& [name, isFront, isLeft] :
             {std::tuple{"FrontLeft", true, true}, std::tuple{"FrontRight", true, false},
              std::tuple{"RearLeft", false, true}, std::tuple{"RearRight", false, false}}) {
            wheels.Add(WheelMount(name, isFront, isLeft));
            marks.Add(
                TemplateObject(name)
                    .With("MeshRenderer", {{"Materials", {"cars/materials/SkidMark"}}})
                    .With("SkidMarkRenderer", {{"Width", _car.TyreWidth}, {"WidthSideways", _car.TyreWidth * 1.5f}}));
        }
        ground.Add(Road("Front", RoadPiece::Front, {0, 0, 0}, "Front"))
            .Add(Road("Rear", RoadPiece::Rear, {0, 180, 0}, "Rear"))
            .Add(Road("Left", RoadPiece::Left, {0, -90, 0}, "Sides"))
            .Add(Road("Right", RoadPiece::Right, {0, 90, 0}, "Sides"));
        TemplateObject lights("Lights");
        // Offset is sideways and forward from the middle: 0.648 and 2.15 for a car 1.8 wide and
        // 4.3 long.
        lights.With("CarLights", {{"Offset", {_car.Width * 0.36f, _car.Length / 2}}});
        lights.Add(TemplateObject("Beams").With("MeshRenderer", {{"Shape", AddMesh("beams", MakeBeams(_car))}}));

        TemplateObject visuals("Visuals");
        // Behind the bumper: puffs that stand in it are cut by it, each frame elsewhere.
        for (const auto& [name, side] : {std::pair{"LeftSpray", -1.0f}, std::pair{"RightSpray", 1.0f}})
            visuals.Add(TemplateObject(name, "cars/TyreSpray").At({side * 0.75f, -0.05f, -_car.Length / 2}));
        // The shell is moved away here, so whatever belongs in it has to be added before.
        visuals.Add(TemplateObject("Body").Add(TemplateObject("Lean").Add(std::move(shell))));
        visuals.Add(TemplateObject("Road").Add(std::move(lights)));
        visuals.Add(std::move(wheels)).Add(std::move(marks)).Add(std::move(ground));
        TemplateObject root(_car.Name, "cars/Car");
        AddLevels(root, renderers, place + "far");
        // The probe's box takes half sizes around a centre at half the height, so it starts at 0
        // and encloses the car's measured size.
        const Vec3 half{_car.Width / 2, _car.Height / 2, _car.Length / 2};
        root.With("QvrReflectionProbeManager", {{"BoundsCenter", TemplateObject::List({0, half.y, 0})},
                                                {"BoundExtents", TemplateObject::List(half)}});
        root.With("CarDestroyerCollider", {{"MeshCollider", Hull()}, {"CarManager", ""}});
        root.With("CarCameraOverrides", {{"OrbitCameraOffset", OrbitOffset()}});
        root.Add(std::move(visuals)).Add(Sound());
        return root;
    }

    // The engine's own loops; all else sounds alike.
    TemplateObject Sound() const {
        const std::string document = "sounds/engines.engines.json";
        const auto engines = _job.Document<std::map<std::string, EngineVoice>>(document);
        // The last piece of the job's key, "nibbet" for "cars/nibbet", is also the engine's name
        // in the sound document, so a new car needs an entry there.
        const auto name = std::filesystem::path(_job.Key()).filename().string();
        const auto& engine = Named(engines, name, "engine in " + document);
        TemplateObject sound("Sound");
        for (const bool isOn : {true, false}) {
            sound.Add(TemplateObject(isOn ? "Onload" : "Offload")
                          .With("BlendedAudioSource", {{"Entries", EngineBlend(name, isOn, engine)}}));
        }
        return sound;
    }

    void AddBadges(TemplateObject& shell) const {
        const auto& badges = _car.Badges;
        if (badges.Front > 0) shell.Add(Badge("BadgeFront", _shape.skin.Seen(View::Front, {0, badges.Front})));
        if (badges.Rear > 0) shell.Add(Badge("BadgeRear", _shape.skin.Seen(View::Rear, {0, badges.Rear})));
        // Leaves early when there is no side badge; anything added to this method for other badges
        // belongs above this line.
        if (badges.Side == Vec2{0}) return;
        const Vec3 side = _shape.skin.Seen(View::Side, badges.Side);
        shell.Add(Badge("BadgeRight", side)).Add(Badge("BadgeLeft", side * Vec3{-1, 1, 1}));
    }

    // Nitro burns and backfires bang at every pipe.
    void AddExhaustEffects(TemplateObject& shell) const {
        // Counts across all pipes so that names stay unique: the second exhaust in the document
        // gets numbers 3 and 4, right before left.
        int index = 0;
        for (const auto& exhaust : _car.Exhausts) {
            for (const float side : {1.0f, -1.0f}) {
                const Vec3 end = PipeEnd(_shape.skin, _car, exhaust) * Vec3{side, 1, 1};
                const auto number = std::to_string(++index);
                shell.Add(TemplateObject("Nitro" + number, "cars/NitroFlame").At(end, {0, 180, 0}));
                shell.Add(TemplateObject("Backfire" + number, "cars/BackfireFlame").At(end, {0, 180, 0}));
            }
        }
    }

    Job& _job;
    const CarDocument& _car;
    CarShape _shape;
    Occlusion _occlusion[Levels];
    const BodySlots _slots;
    std::map<std::string, Part> _parts;
    Mods _mods;
};

// Registers the generator while this constant is initialised, so no other code has to call it. The
// car is a local that outlives the cook, which only refers to it.
const bool KnowsCars = AddGenerator({"cars", "cars/*.car.json", [](Job& job) {
                                         const auto car = ReadCar(job);
                                         CarCook(job, car).Run();
                                     }});

}  // namespace
}  // namespace cook
