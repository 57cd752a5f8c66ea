/*
 * Sets up a spawned car for driving and reports what a recording takes up. The camera and the
 * input are attached in any case, the display only where a function for it was filled in.
 */
#include "app/testers/TestDriveKit.h"

#include "app/TempCarProvider.h"
#include "cars/input/GlobalInputSystemInputSource.h"
#include "engine/assets/Template.h"
#include "foundation/D.h"
#include "foundation/StringUtility.h"
#include "world/cameras/DrivingCamera.h"

void TestDriveKit::GiveToPlayer(CarManager& car) {
    InstantiateAsset<GameplayCamera>("cameras/GameplayCamera").SetCarProvider(std::make_shared<TempCarProvider>(car));
    if (const auto& show = Features::All().ShowDrivingDisplay) show(car);
    car.InputGeneratorManager().AddInputGenerator(std::make_shared<GlobalInputSystemInputSource>());
}

void TestDriveKit::LogReplaySize(std::string_view serialiser, std::size_t bytes, double seconds) {
    // Scales the average size per second to a span. 3000 bytes in 60 seconds give 50 per second,
    // 3000 per minute and 180000 per hour. The length must be above zero, as it is the divisor.
    const auto rate = [&](double span) {
        return StringUtility::BytesToString(std::int64_t(double(bytes) / seconds * span));
    };
    D::Log("[{0}] - {1}s length\n{2} total size\n{3}~ per second\n{4}~ per minute\n{5}~ per hour", serialiser, seconds,
           StringUtility::BytesToString(std::int64_t(bytes)), rate(1), rate(60), rate(3600));
}
