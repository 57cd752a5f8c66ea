#include "cooker/city/CitySounds.h"

#include <algorithm>

namespace cook {
namespace {

constexpr float Spacing = 40;  // along a road
constexpr float GullSpacing = 200, WindSpacing = 120;
constexpr float FullOfShops = 0.9f;

class Placer {
public:
    explicit Placer(const GroundShape& shape) : _shape(shape), _plan(shape.Roads().Plan()) {}

    std::vector<CitySound> Place() {
        for (const auto& road : _shape.Roads().Roads()) {
            const int count = int(road.length / Spacing);
            for (int i = 0; i < count; ++i) LineRoad(road, i);
        }
        for (const auto& yard : _shape.Yards()) FillYard(yard);
        for (const auto& landmark : _plan.Landmarks) AddLandmark(landmark);
        // Ships wait far out.
        if (!_plan.Coast.empty()) Add("Horn", {0, _shape.Roads().Low().y - 700}, _plan.WaterHeight + 10);
        return std::move(_sounds);
    }

private:
    void Add(const char* kind, Vec2 place, float height) { _sounds.push_back({kind, {place.x, height, place.y}}); }
    void AddAbove(const char* kind, Vec2 place, float above) { Add(kind, place, _shape.Height(place) + above); }

    void LineRoad(const Road& road, int number) {
        const float along = (float(number) + 0.5f) * Spacing, half = road.HalfWidth();
        const auto& plan = *road.plan;
        if (_shape.Kerb(road.Beside(along, half + 1)) < 0.5f) return;  // the middle of a junction, or a yard
        if (plan.Kind == RoadKind::Quay) LineQuay(road, number);
        if (plan.Kind == RoadKind::Mountain && number % int(WindSpacing / Spacing) == 0)
            AddAbove("Wind", road.Beside(along, half + 20), 10);
        if (plan.Kind != RoadKind::Quay && plan.Kind != RoadKind::Lane &&
            GroundShape::SideOf(plan, true).kind == EdgeKind::HouseFront) {
            const Vec2 front = road.Beside(along, (half + 6) * (number % 2 ? 1.0f : -1.0f));
            const bool isFullOfShops = plan.Frontage.Shops >= FullOfShops;
            if (isFullOfShops || number % 2 == 0)
                AddAbove(!isFullOfShops || number % 4 == 1 ? "Bar" : "Neon", front, 3);
        }
        if (plan.Over == Overhead::Pipes || plan.Over == Overhead::Sails)
            AddAbove("Drips", road.At(along).position, 0.5f);
    }

    // Where it leads round the town, away from the water, cold stores hum and behind some doors there is life.
    void LineQuay(const Road& road, int number) {
        const float along = (float(number) + 0.5f) * Spacing, half = road.HalfWidth();
        const Vec2 foot = road.Beside(along, half + 4);
        const bool isAtSea = _shape.Sea(foot) > 0;
        if (isAtSea)
            Add("Water", foot, _plan.WaterHeight);
        else if (number % 4 == 0)
            AddAbove("Cooler", road.Beside(along, half + 45), 3);  // in the yards behind the halls
        else if (number % 4 == 2)
            AddAbove("Bar", road.Beside(along, -half - 6), 3);  // the shops are on the town's side
        if (number % int(GullSpacing / Spacing) != 0) return;
        const Vec2 sky = road.Beside(along, half + 25);
        isAtSea ? Add("Gulls", sky, _plan.WaterHeight + 12) : AddAbove("Gulls", sky, 16);
    }

    void FillYard(const GroundShape::Yard& yard) {
        const auto& plan = *yard.plan;
        if (plan.Sides == YardSides::Rails) return;
        // The corners that are furthest from the street.
        std::vector<Vec2> corners;
        for (const Vec2& way : {Vec2(-1, -1), {-1, 1}, {1, -1}, {1, 1}})
            corners.push_back(plan.Centre + plan.Size * way * 0.44f);
        std::ranges::stable_sort(corners, std::greater(),
                                 [&](Vec2 corner) { return _shape.Roads().FindOn(yard.road, corner).distance; });
        if (plan.Sides == YardSides::Houses) {
            AddAbove("Crowd", plan.Centre, 1.6f);
            AddAbove("Generator", corners[0], 0.5f);
        } else {
            for (const int k : {0, 2, 3}) AddAbove("Cooler", corners[std::size_t(k)], 2);
        }
    }

    void AddLandmark(const LandmarkPlan& landmark) {
        switch (landmark.Kind) {
            case LandmarkKind::ColdStore:
                AddAbove("Cooler", landmark.Centre, 4);
                break;
            case LandmarkKind::BellTower:
                AddAbove("Bells", landmark.Centre, landmark.Height * 0.8f);
                break;
            case LandmarkKind::Sluice:
                Add("Weir", landmark.Centre, _plan.WaterHeight);
                break;
            case LandmarkKind::Gantry:
                Add("Winch", landmark.Centre, landmark.Height / 2);
                break;
            default:
                break;
        }
    }

    const GroundShape& _shape;
    const DistrictPlan& _plan;
    std::vector<CitySound> _sounds;
};

}  // namespace

std::vector<CitySound> PlaceCitySounds(const GroundShape& shape) { return Placer(shape).Place(); }

std::vector<EchoingPlace> PlaceEchoes(const GroundShape& shape) {
    constexpr float height = 24;
    std::vector<EchoingPlace> places;
    for (const auto& yard : shape.Yards()) {
        if (yard.plan->Sides == YardSides::Rails) continue;  // open to the sky and the valley
        const Vec2 centre = (yard.low + yard.high) * 0.5f, size = yard.high - yard.low;
        places.push_back({yard.plan->Sides == YardSides::Containers ? "Containers" : "Square",
                          {centre.x, shape.Height(centre) + height / 2 - 2, centre.y},
                          {size.x, height, size.y}});
    }
    return places;
}

}  // namespace cook
