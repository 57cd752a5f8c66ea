// Where the templates of the app's own views lie. Code asks for a group and takes a field by name. All that opens
// screens reads this: a new screen is better off with a TemplateReference in its own source.
#pragma once
#include "ui/TemplateReference.h"

// Declarations are enough for naming a view as a template argument, so whoever includes this
// header is spared the headers of the views. A source that calls into a view includes that view's
// own header. A class has to be declared here before a field below can name it.
class AccessMethodSelectScreen;
class AccessProcess;
class ActiveContractsScreen;
class AprilFoolsCarEnterPortalScreen;
class BeautyCameraController;
class BlackmarketHomeScreen;
class BlackmarketProcess;
class BlackoutScreen;
class BrowsePremiumItemsScreen;
class BuildViewScreen;
class CaliperColorScreen;
class CamberSelectScreen;
class CarBadgesScreen;
class CarDealerHomeScreen;
class CarDealerProcess;
class CarDealerPurchaseScreen;
class CarItemPackPurchasesScreen;
class CarPurchaseCelebrationCamera;
class ChallengeContractProgressScreen;
class ChallengeHudScreen;
class ChallengeIntroScreen;
class ChallengePortalScreen;
class ChangeCarScreen;
class ChatBubbleScreen;
class ChatHub;
class CheckoutButton;
class CheckoutScreen;
class ContractsProcess;
class CopyBuildScreen;
class CountdownScreen;
class CruisePhotoModeProcess;
class CruiseProcess;
class CurrencyContractListScreen;
class CurrencyContractScreen;
class CustomisationProcess;
class CustomiseHomeScreen;
class DecalLayerEditScreen;
class DecalLayerListScreen;
class DecalPlacementCamera;
class Dialog;
class DistrictKeyContractScreen;
class DriftZoneAttemptScreen;
class EditCruiseLobbyCodeDialog;
class EditNeonDualColorStyleScreen;
class EditNeonLayoutsScreen;
class EditNeonPulseStyleScreen;
class EmailCheckDialog;
class EmailRegisterDialog;
class EnterEmailDialog;
class EnterUsernameDialog;
class GameplayCamera;
class GameplayHudScreen;
class GameplayLoopProcess;
class GarageHomeScreen;
class GaragePhotoModeProcess;
class GarageProcess;
class HeaderBar;
class HypeCamSequence;
class LevelRoadScreen;
class LoadingIndicator;
class LocationIntroScreen;
class MailboxScreen;
class MilestoneAndMissionsButton;
class MissionsAndMilestonesScreen;
class ModSelectScreen;
class MusicPlayerScreen;
class NeonsHomeScreen;
class NewsFeedScreen;
class NotificationsEnabledDialog;
class OfferScreen;
class PaintScreen;
class PanelBackdropScreen;
class PhotoShareScreen;
class PlayerNameOverlay;
class PlayerNameOverlaySystem;
class PopupSystem;
class QuickSettingsScreen;
class RaceFaceOffProcess;
class RaceFaceOffScreen;
class RaceFinishedScreen;
class RaceHudScreen;
class RaceIntroCutscene;
class RaceIntroScreen;
class RacePassExplainerScreen;
class RacePortalScreen;
class RaceResultsBackdropScreen;
class RaceResultsContractProgressScreen;
class RaceResultsScreen;
class RegularContractListScreen;
class RegularContractScreen;
class RewardPresenterScreen;
class RimsScreen;
class SelectContractTypeScreen;
class SelectCruiseLobbyTypeScreen;
class SettingsAccountScreen;
class SettingsBackdropScreen;
class SettingsCreditsScreen;
class SettingsProcess;
class SettingsScreen;
class ShowItemListScreen;
class SlotSelectScreen;
class SprintTrialAttemptScreen;
class StanceHomeScreen;
class StoreScreen;
class SuspensionSelectScreen;
class TimeoutWarningScreen;
class TiresScreen;
class TutorialHudScreen;
class TutorialSkipScreen;
class UnlockAllItemsConfirmationScreen;
class UnlockAllItemsScreen;
class UpgradeScreen;
class VerificationCodeDialog;
class VideoScreen;
class ViewPhotoShareScreen;
class WheelsHomeScreen;
class WheelsPaintHomeScreen;
class WorldMapScreen;

// Where a field is called like its class, the name hides the class inside the struct, and the
// leading :: still reaches it. Dialog does without, since no field has that name. Give a new field
// its path in braces right here: the groups are const, so nothing can fill it in later. The
// compiler knows the class of a field, but nothing here ties the path to that class.
struct UiTemplates {
    // BlackoutScreen::Instance() hands over this field itself, not the template: AppOverlay()
    // calls Get() only when it has to make the view, so later requests for the instance leave the
    // template alone.
    TemplateReference<::BlackoutScreen> BlackoutScreen{"ui/overlays/BlackoutScreen"};
    TemplateReference<::LoadingIndicator> LoadingIndicator{"ui/overlays/LoadingIndicator"};
    TemplateReference<::PopupSystem> PopupSystem{"ui/overlays/PopupSystem"};
    // The path drops the suffix Screen, while the one of BlackoutScreen keeps it. No single rule
    // covers all paths, so copy them instead of deriving them from the class.
    TemplateReference<::PanelBackdropScreen> PanelBackdropScreen{"ui/overlays/PanelBackdrop"};
    TemplateReference<::HeaderBar> HeaderBar{"ui/shell/HeaderBar"};
    // Dialog::Show() copies this one unless the builder brings its own template.
    TemplateReference<Dialog> GenericDialog{"ui/dialogs/GenericDialog"};
    // The same class as GenericDialog, so a mix-up compiles. Dialog::Show() does not choose it by
    // itself: it has to be passed, through WithTemplate() or CreateBuilderUsingTemplate().
    TemplateReference<Dialog> ErrorDialog{"ui/dialogs/ErrorDialog"};
    // Of the six dialogs from here on, only EmailCheckDialog has its class name as the last part
    // of the path. The others are shortened: EnterUsernameDialog lies at NameDialog,
    // VerificationCodeDialog at CodeDialog.
    TemplateReference<::EmailRegisterDialog> EmailRegisterDialog{"ui/flows/RegisterDialog"};
    TemplateReference<::EnterUsernameDialog> EnterUsernameDialog{"ui/flows/NameDialog"};
    TemplateReference<::EmailCheckDialog> EmailCheckDialog{"ui/flows/EmailCheckDialog"};
    TemplateReference<::EnterEmailDialog> EnterEmailDialog{"ui/flows/EmailDialog"};
    TemplateReference<::VerificationCodeDialog> VerificationCodeDialog{"ui/flows/CodeDialog"};
    TemplateReference<::NotificationsEnabledDialog> NotificationsEnabledDialog{"ui/flows/NotificationsDialog"};
    // AccessMethods is this screen; the shorter ui/flows/Access belongs to AccessProcess.
    TemplateReference<::AccessMethodSelectScreen> AccessMethodSelectScreen{"ui/flows/AccessMethods"};
    TemplateReference<::VideoScreen> VideoScreen{"ui/flows/Video"};
    // This screen holds the short path, so SettingsProcess, in the same folder, has to keep its
    // suffix.
    TemplateReference<::SettingsScreen> SettingsScreen{"ui/flows/Settings"};
    TemplateReference<::SettingsBackdropScreen> SettingsBackdropScreen{"ui/flows/SettingsBackdrop"};
    TemplateReference<::SettingsCreditsScreen> SettingsCreditsScreen{"ui/flows/Credits"};
    TemplateReference<::SettingsAccountScreen> SettingsAccountScreen{"ui/flows/Account"};
    TemplateReference<::QuickSettingsScreen> QuickSettingsScreen{"ui/flows/QuickSettings"};
    TemplateReference<::LocationIntroScreen> LocationIntroScreen{"ui/start/LocationIntro"};
    TemplateReference<::OfferScreen> OfferScreen{"ui/store/Offer"};
    TemplateReference<::RewardPresenterScreen> RewardPresenterScreen{"ui/store/RewardPresenter"};
    TemplateReference<::ShowItemListScreen> ShowItemListScreen{"ui/store/ItemList"};
    // The button lies under ui/store, but CheckoutScreen under ui/customisation.
    TemplateReference<::CheckoutButton> CheckoutButton{"ui/store/CheckoutButton"};
    TemplateReference<::StoreScreen> StoreScreen{"ui/store/Store"};
    // Leads into ui/contracts although its neighbours lie in ui/store: the order of the fields
    // says nothing about the folder.
    TemplateReference<::RacePassExplainerScreen> RacePassExplainerScreen{"ui/contracts/RacePasses"};
    // UnlockAll and UnlockedAll differ by two letters and lead to different classes, the screen
    // and its confirmation.
    TemplateReference<::UnlockAllItemsScreen> UnlockAllItemsScreen{"ui/store/UnlockAll"};
    TemplateReference<::UnlockAllItemsConfirmationScreen> UnlockAllItemsConfirmationScreen{"ui/store/UnlockedAll"};
    TemplateReference<::MailboxScreen> MailboxScreen{"ui/store/Mailbox"};
    TemplateReference<::NewsFeedScreen> NewsFeedScreen{"ui/store/News"};
    TemplateReference<::MusicPlayerScreen> MusicPlayerScreen{"ui/store/NowPlaying"};
    TemplateReference<::ActiveContractsScreen> ActiveContractsScreen{"ui/contracts/ActiveContracts"};
    // A list and a single contract are separate templates, for currency contracts as for regular
    // ones: CurrencyList beside CurrencyContract, RegularList beside RegularContract.
    TemplateReference<::CurrencyContractListScreen> CurrencyContractListScreen{"ui/contracts/CurrencyList"};
    TemplateReference<::CurrencyContractScreen> CurrencyContractScreen{"ui/contracts/CurrencyContract"};
    TemplateReference<::DistrictKeyContractScreen> DistrictKeyContractScreen{"ui/contracts/DistrictKeyContract"};
    // The words swap places between MilestoneAndMissionsButton and MissionsAndMilestonesScreen.
    // Their paths differ by the suffix alone, MissionsButton and Missions.
    TemplateReference<::MilestoneAndMissionsButton> MilestoneAndMissionsButton{"ui/contracts/MissionsButton"};
    TemplateReference<::MissionsAndMilestonesScreen> MissionsAndMilestonesScreen{"ui/contracts/Missions"};
    TemplateReference<::RegularContractListScreen> RegularContractListScreen{"ui/contracts/RegularList"};
    TemplateReference<::RegularContractScreen> RegularContractScreen{"ui/contracts/RegularContract"};
    TemplateReference<::SelectContractTypeScreen> SelectContractTypeScreen{"ui/contracts/SelectType"};

    // From here to ChallengeContractProgressScreen each path is ui/hud and the class name without
    // Screen: RaceHudScreen gives ui/hud/RaceHud. That is a habit and not a mechanism, as only the
    // string leads to the template: renaming a class does not move it.
    TemplateReference<::GameplayHudScreen> GameplayHudScreen{"ui/hud/GameplayHud"};
    TemplateReference<::RaceHudScreen> RaceHudScreen{"ui/hud/RaceHud"};
    TemplateReference<::CountdownScreen> CountdownScreen{"ui/hud/Countdown"};
    TemplateReference<::RaceIntroScreen> RaceIntroScreen{"ui/hud/RaceIntro"};
    TemplateReference<::RaceFaceOffScreen> RaceFaceOffScreen{"ui/hud/RaceFaceOff"};
    TemplateReference<::RaceFinishedScreen> RaceFinishedScreen{"ui/hud/RaceFinished"};
    // A path that begins like another is still a template of its own: RaceResults,
    // RaceResultsBackdrop and RaceResultsContractProgress are three.
    TemplateReference<::RaceResultsBackdropScreen> RaceResultsBackdropScreen{"ui/hud/RaceResultsBackdrop"};
    TemplateReference<::RaceResultsScreen> RaceResultsScreen{"ui/hud/RaceResults"};
    TemplateReference<::RaceResultsContractProgressScreen> RaceResultsContractProgressScreen{
        "ui/hud/RaceResultsContractProgress"};
    TemplateReference<::RacePortalScreen> RacePortalScreen{"ui/hud/RacePortal"};
    TemplateReference<::ChallengePortalScreen> ChallengePortalScreen{"ui/hud/ChallengePortal"};
    TemplateReference<::AprilFoolsCarEnterPortalScreen> AprilFoolsCarEnterPortalScreen{
        "ui/hud/AprilFoolsCarEnterPortal"};
    TemplateReference<::ChallengeHudScreen> ChallengeHudScreen{"ui/hud/ChallengeHud"};
    TemplateReference<::ChallengeIntroScreen> ChallengeIntroScreen{"ui/hud/ChallengeIntro"};
    TemplateReference<::SprintTrialAttemptScreen> SprintTrialAttemptScreen{"ui/hud/SprintTrialAttempt"};
    TemplateReference<::DriftZoneAttemptScreen> DriftZoneAttemptScreen{"ui/hud/DriftZoneAttempt"};
    TemplateReference<::TimeoutWarningScreen> TimeoutWarningScreen{"ui/hud/TimeoutWarning"};
    TemplateReference<::TutorialHudScreen> TutorialHudScreen{"ui/hud/TutorialHud"};
    TemplateReference<::TutorialSkipScreen> TutorialSkipScreen{"ui/hud/TutorialSkip"};
    TemplateReference<::ChallengeContractProgressScreen> ChallengeContractProgressScreen{
        "ui/hud/ChallengeContractProgress"};

    // Only the map drops its suffix in this folder. PlayerNameOverlaySystem and PlayerNameOverlay
    // keep their whole names, and one begins with the other; their classes differ, so the type
    // tells them apart.
    TemplateReference<::WorldMapScreen> WorldMapScreen{"ui/map/WorldMap"};
    TemplateReference<::PlayerNameOverlaySystem> PlayerNameOverlaySystem{"ui/map/PlayerNameOverlaySystem"};
    TemplateReference<::PlayerNameOverlay> PlayerNameOverlay{"ui/map/PlayerNameOverlay"};

    // The garage paths are the class name without Screen, or without Dialog for the last one:
    // EditCruiseLobbyCodeDialog gives EditCruiseLobbyCode.
    TemplateReference<::GarageHomeScreen> GarageHomeScreen{"ui/garage/GarageHome"};
    TemplateReference<::ChangeCarScreen> ChangeCarScreen{"ui/garage/ChangeCar"};
    TemplateReference<::CopyBuildScreen> CopyBuildScreen{"ui/garage/CopyBuild"};
    TemplateReference<::BuildViewScreen> BuildViewScreen{"ui/garage/BuildView"};
    TemplateReference<::LevelRoadScreen> LevelRoadScreen{"ui/garage/LevelRoad"};
    TemplateReference<::CarDealerHomeScreen> CarDealerHomeScreen{"ui/garage/CarDealerHome"};
    TemplateReference<::CarDealerPurchaseScreen> CarDealerPurchaseScreen{"ui/garage/CarDealerPurchase"};
    TemplateReference<::BlackmarketHomeScreen> BlackmarketHomeScreen{"ui/garage/BlackmarketHome"};
    TemplateReference<::BrowsePremiumItemsScreen> BrowsePremiumItemsScreen{"ui/garage/BrowsePremiumItems"};
    TemplateReference<::CarItemPackPurchasesScreen> CarItemPackPurchasesScreen{"ui/garage/CarItemPackPurchases"};
    TemplateReference<::PhotoShareScreen> PhotoShareScreen{"ui/garage/PhotoShare"};
    TemplateReference<::ViewPhotoShareScreen> ViewPhotoShareScreen{"ui/garage/ViewPhotoShare"};
    TemplateReference<::SelectCruiseLobbyTypeScreen> SelectCruiseLobbyTypeScreen{"ui/garage/SelectCruiseLobbyType"};
    TemplateReference<::EditCruiseLobbyCodeDialog> EditCruiseLobbyCodeDialog{"ui/garage/EditCruiseLobbyCode"};

    TemplateReference<::PaintScreen> PaintScreen{"ui/customisation/Paint"};
    // The class says Customise, the field and the path say Customisation. Callers ask for
    // CustomisationHomeScreen, and as that name hides no class, the type needs no leading :: here.
    TemplateReference<CustomiseHomeScreen> CustomisationHomeScreen{"ui/customisation/CustomisationHome"};
    TemplateReference<::CheckoutScreen> CheckoutScreen{"ui/customisation/Checkout"};
    TemplateReference<::SlotSelectScreen> SlotSelectScreen{"ui/customisation/SlotSelect"};
    TemplateReference<::ModSelectScreen> ModSelectScreen{"ui/customisation/ModSelect"};
    TemplateReference<::UpgradeScreen> UpgradeScreen{"ui/customisation/Upgrade"};
    TemplateReference<::RimsScreen> RimsScreen{"ui/customisation/Rims"};
    TemplateReference<::TiresScreen> TiresScreen{"ui/customisation/Tires"};
    TemplateReference<::WheelsHomeScreen> WheelsHomeScreen{"ui/customisation/WheelsHome"};
    TemplateReference<::WheelsPaintHomeScreen> WheelsPaintHomeScreen{"ui/customisation/WheelsPaintHome"};
    TemplateReference<::CaliperColorScreen> CaliperColorScreen{"ui/customisation/CaliperColor"};
    TemplateReference<::StanceHomeScreen> StanceHomeScreen{"ui/customisation/StanceHome"};
    TemplateReference<::SuspensionSelectScreen> SuspensionSelectScreen{"ui/customisation/SuspensionSelect"};
    TemplateReference<::CamberSelectScreen> CamberSelectScreen{"ui/customisation/CamberSelect"};
    TemplateReference<::NeonsHomeScreen> NeonsHomeScreen{"ui/customisation/NeonsHome"};
    TemplateReference<::EditNeonLayoutsScreen> EditNeonLayoutsScreen{"ui/customisation/EditNeonLayouts"};
    TemplateReference<::EditNeonPulseStyleScreen> EditNeonPulseStyleScreen{"ui/customisation/EditNeonPulseStyle"};
    TemplateReference<::EditNeonDualColorStyleScreen> EditNeonDualColorStyleScreen{
        "ui/customisation/EditNeonDualColorStyle"};
    TemplateReference<::CarBadgesScreen> CarBadgesScreen{"ui/customisation/CarBadges"};
    TemplateReference<::DecalLayerListScreen> DecalLayerListScreen{"ui/customisation/DecalLayerList"};
    TemplateReference<::DecalLayerEditScreen> DecalLayerEditScreen{"ui/customisation/DecalLayerEdit"};

    TemplateReference<::ChatHub> ChatHub{"ui/realtime/ChatHub"};
    // The path ends in Overlay where the class ends in Screen.
    TemplateReference<::ChatBubbleScreen> ChatBubbleScreen{"ui/realtime/ChatBubbleOverlay"};
};

// Processes lie in the same folders as views, where the suffix Process sets them apart. Only
// Access, GameplayLoop and Cruise do without it. Keep the full name where a view already has the
// short one, as Settings does in ui/flows.
struct ProcessTemplates {
    TemplateReference<::AccessProcess> AccessProcess{"ui/flows/Access"};
    TemplateReference<::GameplayLoopProcess> GameplayLoopProcess{"ui/start/GameplayLoop"};
    TemplateReference<::CruiseProcess> CruiseProcess{"ui/start/Cruise"};
    TemplateReference<::SettingsProcess> SettingsProcess{"ui/flows/SettingsProcess"};
    TemplateReference<::ContractsProcess> ContractsProcess{"ui/contracts/ContractsProcess"};
    TemplateReference<::GarageProcess> GarageProcess{"ui/garage/GarageProcess"};
    TemplateReference<::CarDealerProcess> CarDealerProcess{"ui/garage/CarDealerProcess"};
    TemplateReference<::BlackmarketProcess> BlackmarketProcess{"ui/garage/BlackmarketProcess"};
    TemplateReference<::GaragePhotoModeProcess> GaragePhotoModeProcess{"ui/garage/GaragePhotoModeProcess"};
    // The name RaceFaceOff occurs in all three groups: the process here, the screen in UiTemplates
    // under ui/hud, and a camera controller in CameraTemplates.
    TemplateReference<::RaceFaceOffProcess> RaceFaceOffProcess{"ui/start/RaceFaceOffProcess"};
    TemplateReference<::CruisePhotoModeProcess> CruisePhotoModeProcess{"ui/start/CruisePhotoModeProcess"};
    TemplateReference<::CustomisationProcess> CustomisationProcess{"ui/customisation/CustomisationProcess"};
};

// In this group the last part of each path is the name of the field, not of the class, so a second
// template of one class still gets a path that can be told from the first.
struct CameraTemplates {
    TemplateReference<::GameplayCamera> GameplayCamera{"cameras/GameplayCamera"};
    TemplateReference<::RaceIntroCutscene> RaceIntroCutscene{"cameras/RaceIntroCutscene"};
    // This field and the next hold the same class, so the compiler cannot notice when one is taken
    // for the other. The field name is what a caller has to get right.
    TemplateReference<BeautyCameraController> GarageCameraController{"cameras/GarageCameraController"};
    TemplateReference<BeautyCameraController> RaceFaceOffCameraController{"cameras/RaceFaceOffCameraController"};
    TemplateReference<HypeCamSequence> GarageHypeCamSequence{"cameras/GarageHypeCamSequence"};
    TemplateReference<::CarPurchaseCelebrationCamera> CarPurchaseCelebrationCamera{
        "cameras/CarPurchaseCelebrationCamera"};
    TemplateReference<::DecalPlacementCamera> DecalPlacementCamera{"cameras/DecalPlacementCamera"};
};

// Gives out the three groups by const reference. Their objects exist once for the whole program,
// however many sources include this header, and live until it ends, so a caller may pass on a
// reference to a group or a field, as BlackoutScreen::Instance() does.
class CommonTemplates {
public:
    static const UiTemplates& Ui() { return _ui; }
    static const ProcessTemplates& Processes() { return _processes; }
    static const CameraTemplates& Cameras() { return _cameras; }

private:
    // Inline static members are defined right in the header and need no source file of their own.
    // A source that includes it has them initialised ahead of its own static variables that
    // follow.
    static inline const UiTemplates _ui;
    static inline const ProcessTemplates _processes;
    static inline const CameraTemplates _cameras;
};
