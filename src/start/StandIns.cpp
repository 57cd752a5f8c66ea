#include "start/StandIns.h"

#include "gamedata/GameDatabase.h"
#include "world/sound/MusicPlayer.h"

Task<QvrNavigationRequestRef> GarageProcess::Run(Ref<GameServerClient> client, bool, std::string, std::string,
                                                 CancelToken) {
    MusicPlayer::Instance()->StartMusicIfNeeded();
    const auto& car = client->GameData().ActiveCar();
    for (const auto& district : GameDatabase::GetAllElements<DistrictDefinition>())
        if (car->IsDistrictUnlocked(district)) co_return CruiseNavReq::InDistrict(district);
    throw std::runtime_error("The car may drive nowhere");
}
