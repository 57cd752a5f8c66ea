// The part of the game's loop that is spent in one district: the car that was spawned for it stays until the player
// leaves.
#include "app/TempCarProvider.h"
#include "app/navigation/SceneFactory.h"
#include "cars/CarTrackablesTicker.h"
#include "cars/spawning/CarFactory.h"
#include "engine/core/DynamicTypeName.h"
#include "engine/frame/App.h"
#include "engine/scene/Scenes.h"
#include "foundation/D.h"
#include "foundation/TextFormat.h"
#include "map/WorldMapScreen.h"
#include "model/DistrictUtilities.h"
#include "start/loop/CruisePhotoModeProcess.h"
#include "start/loop/CruiseProcess.h"
#include "start/loop/DistrictIntro.h"
#include "start/loop/GameplayLoopProcess.h"
#include "start/loop/PlaceOfArrival.h"
#include "start/loop/RaceProcess.h"
#include "start/loop/ScreenView.h"
#include "ui/CommonTemplates.h"
#include "ui/LoadingIndicator.h"

static std::shared_ptr<CarDriver> DriverOf(const Account& account) {
    return CarDriver::Create(account.Id, account.Username(), account.Flair(), true);
}

// The pose in which the player comes, where the request or the event's car says so.
static std::optional<PosAndRot> WantedPlace(const std::shared_ptr<const CruiseNavReq>& request) {
    // The spawn is good for one arrival: the exchange clears the flag, so a later journey does not
    // end there again. It goes before a fast travel target.
    if (std::exchange(AprilFools::HasSpawn, false)) return AprilFools::Spawn;
    return request ? DistrictUtilities::TryGetPosAndRotForFastTravel(request->FastTravelTarget.Get()) : std::nullopt;
}

static Task<> Arrive(std::shared_ptr<const CruiseNavReq> request, Ref<DistrictDefinition> district,
                     std::shared_ptr<const ICarProvider> carProvider, CancelToken ct) {
    const auto wanted = WantedPlace(request);
    // Only a cruise opens with the cutscene. A player who comes for a race or a photo is put
    // straight in place.
    const Ref cutscene = request ? Scenes::FindFirst<DistrictIntroCutscene>() : nullptr;
    PosAndRot place = wanted.value_or(PlaceOfArrival(*district));
    if (cutscene) {
        // Moves the whole cutscene to the wanted pose, so that its drive ends there and not at its
        // usual spot.
        if (wanted) cutscene->Owner().SetPose(*wanted);
        co_await PlayDistrictIntro(cutscene, district, carProvider, ct);
        // The car takes over where the cutscene's drive ends, so the cut between them does not
        // show a jump.
        place = *cutscene->DriveTargetPosition();
    }
    carProvider->ActiveCar().ResetToLocation(place.Position, place.Rotation);
    co_await CarSettling::WaitForCarsToSettle(false, ct);
}

// Ahead of the frame that shows it: other threads unpack its pictures.
static Task<> LoadDisplay(CancelToken ct) {
    const std::string& key = CommonTemplates::Ui().GameplayHudScreen.Key;
    const auto content = co_await Assets::Load<Template>(key, std::move(ct));
    TemplatesByName::Get(key);  // which keeps it
    // Gives up this function's own hold, and only after Get has taken another. The other way
    // round, nothing would hold the content in between.
    Assets::Release(content.Get());
}

Task<QvrNavigationRequestRef> GameplayLoopProcess::PerformDistrictLoop(QvrNavigationRequestRef navReq,
                                                                       Ref<DistrictDefinition> districtDefinition,
                                                                       CancelToken ct) {
    // Declared outside the block, which ends the loading indicator as soon as the district, the
    // car and the HUD's template are there.
    Ref<CarManager> car;
    {
        // A lent car gets a random build, and otherwise the player's active car is spawned as it
        // was built.
        const auto build = AprilFools::HasCar() ? *AprilFools::GenerateRandomBuild() : GameData().ActiveCar()->Build();
        const auto text = FormatText(TextOf(TravelingToLocation), districtDefinition->Name.ToString());
        const auto loading = LoadingIndicator::Instance()->ShowScope(text);
        const auto world = SceneFactory::Instance()->LoadAndSetActive(districtDefinition, ct);
        // The district, the car and the display are all under way before the first is awaited, so
        // their loading times overlap. The car starts at the origin, and Arrive puts it in its
        // place later.
        const auto spawning =
            CarFactory::SpawnWithDriver(DriverOf(GameServerClient().Account()), build, true, Vec3(0), NoRotation, ct);
        const auto display = LoadDisplay(ct);
        co_await world;
        car = co_await spawning;
        co_await display;
    }
    const auto carProvider = std::make_shared<TempCarProvider>(*car);
    // Despawns the car however this function is left. The ticker is declared later and so ends
    // first, while the car it follows still exists.
    const auto carEnds = CarFactory::DespawnOnDispose(car);
    auto& map = *WorldMapScreen::Instance();
    CarTrackablesTicker ticker(GameServerClient(), *carProvider, map.OnOpen, ct);
    const auto quits = App::OnQuit.Subscribe([&] { ticker.Dispose(); });  // nothing waits for the way out of here
    map.EnteredDistrict(*districtDefinition);
    // Done once for each stay. Requests that the loop below answers keep the same car and the
    // loaded district.
    co_await Arrive(RequestAs<CruiseNavReq>(navReq), districtDefinition, carProvider, ct);

    // Each activity returns the next request, which is tested afresh. Driving in district A, a
    // request for A or for the active district goes on here, while one for B breaks out, and the
    // outer loop then loads B.
    while (const auto request = RequestAs<BaseDistrictNavReq>(navReq)) {
        const auto* target = std::get_if<SpecificDistrict>(&request->TargetDistrict);
        if (target && target->DistrictDefinition != districtDefinition) {
            D::Log("DistrictLoop: Change of district detected. Terminating DistrictLoop to load into new district.");
            break;
        }
        if (const auto cruise = RequestAs<CruiseNavReq>(navReq)) {
            if (cruise->FastTravelTarget)
                co_await DistrictUtilities::MoveCarToFastTravelPosition(*car, cruise->FastTravelTarget, ct);
            LogScreenView("Cruise");
            navReq = co_await CruiseProcess::Run(_sessionClients, carProvider, districtDefinition, ct);
        } else if (RequestAs<PhotoModeNavReq>(navReq)) {
            LogScreenView("PhotoMode");
            co_await CruisePhotoModeProcess::Run(car, &GameServerClient(), ct);
            navReq = CruiseNavReq::InActiveDistrict();
        } else if (const auto race = RequestAs<RaceNavReq>(navReq)) {
            LogScreenView("Race");
            // A race needs no new car or scene either, and its result may lead back to a cruise in
            // the next pass.
            navReq = co_await RaceProcess::Execute(race->ContractRace, &GameServerClient(), carProvider, ct);
        } else {
            D::Log("DistrictLoop: Unable to handle {0} of type '{1}', bubbling up {2}...", "QvrNavigationRequest",
                   DynamicTypeNameOf(*navReq), "QvrNavigationRequest");
            break;
        }
    }
    // Whatever ended the loop goes back unchanged to DoRun, which visits it next.
    co_return navReq;
}
