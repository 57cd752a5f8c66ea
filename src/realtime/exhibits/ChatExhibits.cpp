// The chat for tools/picture: "chat/hub", and "chat/bubble" with one of its places ("chat/bubble/top_right"). They look
// best in a place: in=brinehook.
#include "app/GameplaySettings.h"
#include "engine/core/Waits.h"
#include "engine/scene/Scenes.h"
#include "engine/services/Folders.h"
#include "engine/ui/RectTransform.h"
#include "gamedata/GameDatabase.h"
#include "realtime/ChatHub.h"
#include "realtime/SampleChat.h"
#include "realtime/chat/ChatBubbleScreen.h"
#include "realtime/chat/ChatDisplays.h"
#include "realtime/chat/ChatHubControls.h"
#include "shell/exhibits/SampleClient.h"
#include "world/sound/SoundController.h"

bool AddChatExhibit(std::string name, Showcase::Exhibit show) {
    return Showcase::Add(std::move(name), [show = std::move(show)](this auto, std::string rest, Pose spot) -> Task<> {
        co_await GameDatabase::LoadDatabaseFromContentPacks({});
        GameplaySettings::Setup(LocalJsonStorage(Folders::TemporaryCache()));
        SoundController::Setup(LocalJsonStorage(Folders::TemporaryCache()));
        static const auto session =
            MakeOwned<SessionClients>(*SampleClient(), std::shared_ptr(MakeOwned<SilentTransport>()));
        ChatHub::InstantiateScope(session.get()).Release();
        co_await show(std::move(rest), spot);
    });
}

namespace {

using enum SystemMessageType;

PlayerMetadata Player(const char* name) { return {false, Uuid(name), name, {}}; }

SampleChannel& Channel(const char* name, ChatChannelScope scope, int users) {
    return *Object::New<SampleChannel>(name, scope, users);
}

Task<> ShowHub() {
    auto& global = Channel("Harbour Radio", ChatChannelScope::Global, 1284);
    auto& local = Channel("Brinehook", ChatChannelScope::Local, 12);
    ChatHub::AddChannelScope(&global, true, true).Release();
    ChatHub::AddChannelScope(&local, true, false).Release();
    ChatHub::Instance()->Open();
    local.Add<LobbyJoinResultTypeMessage>(ConnectWithLobbyCode{"brinehook", "K7-DRIFT"}, LobbyJoinResultType::Success);
    local.Say("Quillan", "Tidewall, two laps, no nitro");
    local.Add<UserContextSystemMessage>(Player("Hexabel"), UserJoined);
    local.Say("Hexabel", "My line for it: https://gulls.example/tidewall");
    local.Say("nightowl_ada", "Looks wet. I like wet", true);
    local.Say("Saffi_9", "سباق الليلة في Brinehook؟ لفتان!");
    local.Say("Tarnhook", "Nobody beats me on Ropewalk. Nobody");
    auto& held = *Scenes::FindAll<ChatMessageDisplay>().back();
    local.Say("Bilge_Rat", "%*!")->SetDisplayState(ChatMessageDisplayState::Reported);
    local.Add<SendErrorSystemMessage>(SendErrorRateLimited);
    local.Add<UserContextSystemMessage>(Player("Tarnhook"), UserLeft);
    held.OnWantsToChangeExpandState(true);
    Scenes::FindFirst<ChatHubInputField>()->SetText("Fishmarket in five minutes?");
    co_await Delay(1.2, Clock::Unscaled);
}

Task<> ShowBubble(std::string place) {
    auto& local = Channel("Brinehook", ChatChannelScope::Local, 12);
    auto& button = Scenes::FindFirst<DraggableBubble>(true)->Rectangle();
    const bool isRight = place.ends_with("right"), isTop = place.starts_with("top");
    if (isRight) button.SetInset(RectEdge::Right, 0, 96);
    if (isTop) button.SetInset(RectEdge::Top, 156, 96);
    ChatHub::AddChannelScope(&local, true, false).Release();
    ChatHub::ShowBubbleScope().Release();
    co_await Delay(0.4, Clock::Unscaled);
    local.Say("Quillan", isTop ? "Tidewall, two laps, no nitro" : "Nobody beats me on Ropewalk. Nobody at all, I say");
    co_await Delay(1.2, Clock::Unscaled);
}

const bool AreShown = AddChatExhibit("chat/hub", [](auto, Pose) { return ShowHub(); }) &&
                      AddChatExhibit("chat/bubble", [](auto, Pose) { return ShowBubble(""); }) &&
                      AddChatExhibit("chat/bubble/", [](std::string place, Pose) { return ShowBubble(place); });

}  // namespace
