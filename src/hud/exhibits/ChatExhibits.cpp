// The chat over a drive for tools/picture: "chat/drive", and "chat/portal" beside the header bar. They look best in a
// place: in=brinehook.
#include "cars/spawning/CarFactory.h"
#include "engine/core/Waits.h"
#include "engine/input/Devices.h"
#include "gamedata/GameDatabase.h"
#include "hud/GameplayHudScreen.h"
#include "realtime/SampleChat.h"
#include "shell/HeaderBarShowRequestBuilder.h"

namespace {

// Spawns the car first, because the HUD is built around it, then plays a short conversation into a
// local channel. The pose is taken by value, so it stays valid across the waits.
Task<> ShowDrive(Pose spot, bool isAtPortal) {
    const auto build = [](const char* car) { return CarBuild::Stock(GameDatabase::Lookup<CarDefinition>(car)); };
    const auto car = co_await CarFactory::Spawn(build("rasuno"), true, spot.position, spot.rotation);
    // Lives on the heap and is not deleted here, so the pointer given to the HUD does not depend
    // on this coroutine's frame.
    auto& local = *Object::New<SampleChannel>("Brinehook", ChatChannelScope::Local, 12);
    GameplayHudScreenBuilder::Create(car)
        .WithDistrict(GameDatabase::Lookup<DistrictDefinition>("brinehook"))
        .WithChat(&local)
        .WithPhotoButton()
        .WithQuickSettingsButton()
        .Instantiate();
    Devices::Write("<Keyboard>/w", 1);
    if (isAtPortal) HeaderBarShowRequestBuilder::Create().WithStoreButton().ShowScope().Release();
    local.Say("Saffi_9", "Anyone on Summit Road?");
    // Separates the first message from the next two, so that they do not all arrive at once.
    co_await Delay(0.5);
    local.Say("Tarnhook", "Meet at Bell Square, no nitro");
    local.Add<UserContextSystemMessage>(PlayerMetadata{false, Uuid("Hexabel"), "Hexabel", {}},
                                        SystemMessageType::UserJoined);
    // Keeps the task open after the last message, which gives the chat time to show it.
    co_await Delay(0.9);
}

// Initialising this constant does the registering. The second exhibit is added only if adding the
// first returned true.
const bool AreShown = AddChatExhibit("chat/drive", [](auto, Pose spot) { return ShowDrive(spot, false); }) &&
                      AddChatExhibit("chat/portal", [](auto, Pose spot) { return ShowDrive(spot, true); });

}  // namespace
