#include "start/StandIns.h"

#include "gamedata/GameDatabase.h"
#include "model/CarPurchase.h"
#include "world/sound/MusicPlayer.h"

Task<QvrNavigationRequestRef> GarageProcess::Run(Ref<GameServerClient> client, bool, std::string, std::string,
                                                 CancelToken) {
    MusicPlayer::Instance()->StartMusicIfNeeded();
    const auto& car = client->GameData().ActiveCar();
    for (const auto& district : GameDatabase::GetAllElements<DistrictDefinition>())
        if (car->IsDistrictUnlocked(district)) co_return CruiseNavReq::InDistrict(district);
    throw std::runtime_error("The car may drive nowhere");
}

Task<QvrNavigationRequestRef> CarDealerProcess::Run(Ref<SessionClients> sessionClients, Ref<CarDealerDefinition> dealer,
                                                    Ref<CarDefinition>, CancelToken ct) {
    auto& client = sessionClients->GameServerClient();
    const auto toGarage = std::make_shared<const GarageNavReq>();
    if (!client.GameData().Cars().empty()) co_return toGarage;
    const auto canBuy = [&](const Ref<CarDefinition>& car) {
        return !CarPurchase::WhyNot(*car, client.GameData(), QvrTime::UtcNow());
    };
    const auto car = std::ranges::find_if(dealer->SoldCars, canBuy);
    if (car == dealer->SoldCars.end()) throw std::runtime_error("There is no car for a new player");
    const auto& colours = (*car)->StockColorOptions;
    const auto bought =
        co_await client.PurchaseCar(*car, *std::ranges::find(colours, true, &StockColorOption::IsDefault), ct);
    co_await client.SetCarAsActive(bought, ct);
    co_return toGarage;
}

Task<QvrNavigationRequestRef> BlackmarketProcess::Run(Ref<SessionClients>, CancelToken) {
    co_return std::make_shared<const GarageNavReq>();
}
