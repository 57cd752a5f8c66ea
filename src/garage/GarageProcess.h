// The player's own cars: to look at, to change, to leave for the street. It ends with a request for the next place.
//
// Within, one screen follows the other, until one of them leads out, or something from outside does: a link,
// maintenance, a long absence. What leads into the garage itself begins anew with its first screen; the room and the
// cars stay.
#pragma once
#include <variant>

#include "app/navigation/QvrNavigationRequest.h"
#include "contracts/ContractsProcess.h"
#include "foundation/DestroyOnDispose.h"
#include "garage/GarageState.h"

class GarageProcess final : public Component, public IRuntimeDestroyOnDispose {
public:
    static Task<QvrNavigationRequestRef> Run(Ref<GameServerClient> client, bool firstLocation,
                                             std::string buildShareIdToLoad, std::string lobbyCodeToJoin,
                                             CancelToken ct);

    struct Localizations {
        Ref<LocalizedString> Entering, TravelingTo;  // {0} the garage
        Ref<LocalizedString> ChangingCars;
        Ref<LocalizedString> ResumeCustomisationTitle, ResumeCustomisationBody, ResumeCustomisationButton,
            DiscardCustomisationButton, ReplaceCustomisationBody, ReplaceCustomisationButton;
        Ref<LocalizedString> PhotoModeDisabled;
        FIELDS(Localizations, Entering, TravelingTo, ChangingCars, ResumeCustomisationTitle, ResumeCustomisationBody,
               ResumeCustomisationButton, DiscardCustomisationButton, ReplaceCustomisationBody,
               ReplaceCustomisationButton, PhotoModeDisabled)
    };
    FIELDS(GarageProcess, _localizations)

private:
    struct HomeNavReq {
        bool IsInitialEntry = false;
        std::optional<int> RankBefore = {};  // of a car that was worked on
    };
    struct LoadBuildShareNavReq {
        std::string ShareId;
    };
    struct ViewBuildShareNavReq {
        BuildShareDto BuildShare;
    };
    struct CopyBuildNavReq {
        BuildShareDto BuildShare;
    };
    struct CustomiseNavReq {};
    struct SettingsNavReq {};
    struct DebugNavReq {};
    struct PlayNavReq {};
    struct ChangeCarNavReq {};
    struct PhotoModeNavReq {};
    struct RunContractsProcessNavReq {
        ContractProcessMode Mode;
    };
    struct ExitNavReq {
        QvrNavigationRequestRef QvrNavigationRequest;
    };
    using BaseNavReq = std::variant<HomeNavReq, LoadBuildShareNavReq, ViewBuildShareNavReq, CopyBuildNavReq,
                                    CustomiseNavReq, SettingsNavReq, DebugNavReq, PlayNavReq, ChangeCarNavReq,
                                    PhotoModeNavReq, RunContractsProcessNavReq, ExitNavReq>;

    Task<QvrNavigationRequestRef> DoRun(bool firstLocation, std::string buildShareIdToLoad, std::string lobbyCodeToJoin,
                                        CancelToken ct);
    Task<QvrNavigationRequestRef> Stay(std::string buildShareIdToLoad, std::string lobbyCodeToJoin, CancelToken ct);
    Task<QvrNavigationRequestRef> HandleNavLoop(std::string buildShareIdToLoad, std::string lobbyCodeToJoin,
                                                CancelToken ct);

    // A step each, which yields the next request.
    Task<BaseNavReq> Do(HomeNavReq request, CancelToken ct);
    Task<BaseNavReq> Do(LoadBuildShareNavReq request, CancelToken ct);
    Task<BaseNavReq> Do(ViewBuildShareNavReq request, CancelToken ct);
    Task<BaseNavReq> Do(CopyBuildNavReq request, CancelToken ct);
    Task<BaseNavReq> Do(CustomiseNavReq, CancelToken ct);
    Task<BaseNavReq> Do(SettingsNavReq, CancelToken ct);
    Task<BaseNavReq> Do(DebugNavReq, CancelToken ct);
    Task<BaseNavReq> Do(PlayNavReq, CancelToken ct);
    Task<BaseNavReq> Do(ChangeCarNavReq, CancelToken ct);
    Task<BaseNavReq> Do(PhotoModeNavReq, CancelToken ct);
    Task<BaseNavReq> Do(RunContractsProcessNavReq request, CancelToken ct);

    Task<bool> ResumesCustomisation(CancelToken ct);
    bool NeedsFirstLessons() const;
    Task<BaseNavReq> DoTutorialHomeScreen(CancelToken ct);
    Task<> SetAsActiveCar(Ref<CarDefinition> car, Completion<> done, CancelToken ct);
    Task<bool> MayReplaceWork(CancelToken ct);
    Task<> CustomiseWith(CarBuild build, Completion<BaseNavReq> answer, CancelToken ct);

    const GameData& Player() const { return _gameServerClient->GameData(); }
    const CarBuild& ActiveBuild() const { return Player().ActiveCar()->Build(); }

    Localizations _localizations;
    Ref<GameServerClient> _gameServerClient;
    Ref<GarageState> _state;
    std::string _lobbyCodeToTryJoin;  // out of a link: for the next home screen, whatever comes before it
};
