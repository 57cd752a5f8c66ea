#include "cars/tests/TestDefinitions.h"

#include <fstream>
#include <sstream>

#include "cars/simulation/CarTuning.h"
#include "engine/data/Content.h"
#include "gamedata/tricks/TrickTypes.h"

namespace {

JsonValue ReadDocument(const std::string& path) {
    std::ifstream file(path);
    std::stringstream text;
    text << file.rdbuf();
    auto json = ParseJson(text.str(), true);
    json.as_object().erase("type");
    return json;
}

class Maker {
public:
    std::vector<GameDatabaseElement*> all;

    // Of any type that content can name.
    template<class T = GameDatabaseElement>
    T& Make(std::string_view type, const std::string& id, const JsonValue& json = boost::json::object()) {
        const auto& table = *TypeRegistry::Find(type);
        auto* element = dynamic_cast<T*>(table.makeObject());
        ContentInput().Read(table, table.fromObject(element), json);
        ContentInput().Read(table, table.fromObject(element), boost::json::object{{"Id", id}});
        element->SetAssetName(id);
        all.push_back(element);
        return *element;
    }
    template<class T = GameDatabaseElement>
    T& Make(std::string_view type, const std::string& id, const char* json) {
        return Make<T>(type, id, ParseJson(json));
    }
};

}  // namespace

Owned<GameDatabase> MakeTestDatabase() {
    Maker maker;
    maker.Make("MetagameData", "metagame", R"({"PerformanceRankRangeStart": 150, "PerformanceRankRangeEnd": 600})");
    auto& suspensions = maker.Make<SuspensionTypes>("SuspensionTypes", "suspensions");
    suspensions.Stock = &maker.Make<SuspensionDefinition>("SuspensionDefinition", "susp_stock");
    suspensions.Lowered = &maker.Make<SuspensionDefinition>("SuspensionDefinition", "susp_low");
    suspensions.Slammed = &maker.Make<SuspensionDefinition>("SuspensionDefinition", "susp_slam");
    maker.Make("UpgradeDefinition", "upgrade", R"({"GrantedPerformanceRank": 1})");

    auto& tier = maker.Make<TierDefinition>("TierDefinition", "tier_street", R"({"BasePerformanceRank": 150})");
    maker.Make("DrivingDefinition", "driving", ReadDocument("content/definitions/cars/driving.json"));
    const auto cars = ReadDocument("content/definitions/cars/factors.json");
    for (const auto& [model, factors] : cars.as_object()) {
        auto& car = maker.Make<CarDefinition>("CarDefinition", model);
        car.TierDefinition = &tier;
        maker.Make<CarDrivingDefinition>("CarDrivingDefinition", std::string(model) + "_driving", factors).Car = &car;
    }

    auto* walls = Object::New<TrickCollisionCancellationSettings>();
    walls->Layers = MaskOf(Layer::Wall);
    walls->CooldownAfterCollision = 0.5f;
    const auto ended = [walls](auto& trick) { trick.CollisionCancellationSettings = walls; };
    ended(maker.Make<DriftTrickDefinition>(
        "DriftTrickDefinition", "trick_drift",
        R"({"DriftFactorToExit": 0.2, "SpeedMultiplierPow": 1, "SpeedMultiplierMaxSpeed": 200,
            "LowScoringConditions": {"PointsPerSecond": 80, "DriftAngle": 8, "Speed": 40},
            "HighScoringConditions": {"PointsPerSecond": 300, "DriftAngle": 26, "Speed": 120},
            "SpeedMultiplier": 0.0125, "LowPerformanceRankMultiplier": 1, "HighPerformanceRankMultiplier": 1})"));
    maker.Make("BigDriftTrickDefinition", "trick_bigdrift", R"({"DriftScoreToTrigger": 800, "Score": 150})");
    maker.Make("DriftSwitchTrickDefinition", "trick_switch",
               R"({"OppositeDriftAngleForSwitchTrigger": 12, "ScoreOnTrigger": 120})");
    ended(maker.Make<CleanDrivingTrickDefinition>("CleanDrivingTrickDefinition", "trick_clean",
                                                  R"({"CleanDrivingTime": 15, "SpeedRequirement": 60, "Score": 100})"));
    ended(maker.Make<DonutTrickDefinition>(
        "DonutTrickDefinition", "trick_donut",
        R"({"MinTimePerDonutToEnter": 3, "MinTimePerDonutToMaintain": 4, "CompletedDonutsToTrigger": 1,
            "LowScoringConditions": {"PointsPerSecond": 60, "TimePerDonut": 4},
            "HighScoringConditions": {"PointsPerSecond": 180, "TimePerDonut": 1.5}, "SpeedMultiplier": 0.03})"));
    maker.Make("HandbrakeTurnTrickDefinition", "trick_handbrake",
               R"({"MaxPermittedTimeInDriftMode": 2.5, "MinDonutCountToCompleteTrackingPhase": 0.25, "Score": 150})");
    ended(
        maker.Make<HighSpeedTrickDefinition>("HighSpeedTrickDefinition", "trick_highspeed",
                                             R"({"SpeedRequiredToActivate": 125, "SpeedRequiredForMinimumQuality": 120,
            "SpeedRequiredForMaximumQuality": 220, "PointsPerSecondMinimumQuality": 20,
            "PointsPerSecondMaximumQuality": 60})"));
    ended(maker.Make<JumpTrickDefinition>("JumpTrickDefinition", "trick_jump",
                                          R"({"AirborneTimeForActivation": 0.4, "PointsPerSecond": 120})"));
    maker.Make("LandIntoDriftTrickDefinition", "trick_landing", R"({"Score": 100})");
    ended(maker.Make<NearMissTrickDefinition>(
        "NearMissTrickDefinition", "trick_nearmiss",
        R"({"SpeedRequirement": 80, "Score": 75, "MinTimeBetween": 1, "DetectionSteps": 3, "DetectionStepSize": 1.4,
            "DetectionRotation": 10, "DetectionDistance": 2.5, "DetectionDistanceBackBias": 0.5})"));

    std::vector<Owned<Asset>> others;
    others.emplace_back(walls);
    auto database = MakeOwned<GameDatabase>(std::move(maker.all), std::move(others));
    GameDatabase::SetCurrent(database.get());
    return database;
}

CarBuild TestBuild(const std::string& model, int rank) {
    CarBuild build;
    build.CarDefinition = GameDatabase::Lookup<CarDefinition>(model);
    build.Stance.SuspensionDefinition = GameDatabase::First<SuspensionTypes>().Stock;
    build.InstalledUpgradeDefinitions.assign(std::size_t(rank - 150),
                                             GameDatabase::Lookup<UpgradeDefinition>("upgrade"));
    return build;
}
