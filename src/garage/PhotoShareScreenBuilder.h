// A photo that was just taken: the player keeps it or shares it.
#pragma once
#include "backend/GameServerClient.h"
#include "engine/graphics/Texture.h"

class PhotoShareScreenBuilder {
public:
    Ref<Texture> Photo;  // the caller's, until the screen has closed
    std::optional<::CarBuild> CarBuild;
    Ref<::GameServerClient> GameServerClient;

    static PhotoShareScreenBuilder Create(const Ref<::GameServerClient>& gameServerClient, const Ref<Texture>& photo) {
        return {photo, std::nullopt, gameServerClient};
    }
    PhotoShareScreenBuilder& WithCarBuild(::CarBuild carBuild) { return CarBuild = std::move(carBuild), *this; }
    Task<> Show(CancelToken ct) const;
};
