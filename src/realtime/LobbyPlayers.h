// The other members of a lobby, each as long as that player stays.
#pragma once
#include "cars/CarDriver.h"
#include "gamedata/carbuild/CarBuild.h"
#include "model/PlayerMetadata.h"
#include "realtime/StreamedRecordingChunk.h"

struct LobbyPlayer {
    LobbyPlayer(PlayerMetadata player, Uuid connectionId, ::CarBuild carBuild)
        : Player(std::move(player)),
          ConnectionId(std::move(connectionId)),
          CarBuild(std::move(carBuild)),
          CarDriver(::CarDriver::Create(Player.AccountId, Player.Username, Player.Flair, false)) {}

    const PlayerMetadata Player;
    const Uuid ConnectionId;  // who comes back has another one
    ::CarBuild CarBuild;
    const std::shared_ptr<::CarDriver> CarDriver;  // tells by Connected whether the player is still there
};

struct OnlineCruisePlayer final : LobbyPlayer {
    using LobbyPlayer::LobbyPlayer;
    Event<const StreamedRecordingChunk&> ChunkReceived;  // not always in their order
};
using OnlineCruisePlayerRef = std::shared_ptr<OnlineCruisePlayer>;

struct CarMeetPlayer final : LobbyPlayer {
    using LobbyPlayer::LobbyPlayer;
    Event<> OnBuildChange;
};
using CarMeetPlayerRef = std::shared_ptr<CarMeetPlayer>;
