// Every call that the game server and its details service answer.
#pragma once
#include "backend/wire/Operation.h"
#include "backend/wire/Responses.h"
#include "model/metagame/CurrencyPurchase.h"

namespace Operations {

using enum HttpVerb;
using Update = GameDataUpdateResponse;
using Done = GameServerResponse;

// What stands in paths
using Car = Ref<CarDefinition>;
using Race = Ref<RaceDefinition>;
using Challenge = Ref<ChallengeDefinition>;
using District = Ref<DistrictDefinition>;
using Item = Ref<CarEarnableDefinition>;
using Contract = Uuid;
using Text = std::string;

// Who plays
constexpr Operation<RestApiResponse()> SyncMaintenanceState{Get, "/game-server-data/maintenance-state"};
// With no place and no body this is called with empty parentheses, and the ServerCall gets
// std::nullopt for its body. Queue::Serial and Keep::Nothing come from the defaults in Operation,
// as for every entry that names neither.
constexpr Operation<GameServerDetailsResponse()> GetGameServerDetails{Get, "/game-server-data/game-server-details"};
// Goes out with the verb Ask, as the checks of token, username and email below do. Its answer
// bundles account, game data, credentials and mailbox counts, so a new session needs no separate
// call for each of them.
constexpr Operation<StartNewSessionResponse()> StartNewSession{Ask, "/access/start-new-session"};
constexpr Operation<Done()> ExpireInsecureLoginTokens{Post, "/access/expire-insecure-tokens"};
// The token travels in the body and not as a place of the path. The path is also copied unfilled
// into the ServerCall, so whatever stands in a place is part of the finished address.
constexpr Operation<ValidateLoginTokenResponse(), Requests::LoginToken> ValidateLoginToken{Ask,
                                                                                           "/access/validate-token"};
// RegisterLoginResponse is shared by the guest registration, the email registration and the email
// login, so one handler can take the new token from all three.
constexpr Operation<RegisterLoginResponse(), Requests::Guest> RegisterAsGuest{Post, "/access/register/guest"};
// First half of a pair. The answer brings no data of its own, and the second call repeats the
// address beside the code, so the caller has to keep the address until then.
constexpr Operation<Done(), Requests::EmailAddress> InitiateRegisterWithEmail{Post, "/access/register/email/initiate"};
// The username and language are sent here and not with the first half, so they can still change
// while the player looks for the code.
constexpr Operation<RegisterLoginResponse(), Requests::EmailRegistration> CompleteRegisterWithEmail{
    Post, "/access/register/email/complete"};
// Unlike the first half of the registration, this answer says something: AccountFound tells
// whether there is an account to log in to.
constexpr Operation<InitiateLoginWithEmailResponse(), Requests::EmailAddress> InitiateLoginWithEmail{
    Post, "/access/login/email/initiate"};
constexpr Operation<RegisterLoginResponse(), Requests::EmailCode> CompleteLoginWithEmail{
    Post, "/access/login/email/complete"};
// Needs no body, but the answer brings a token and fresh credentials, which the caller has to take
// over just as after connecting an address.
constexpr Operation<DisconnectEmailResponse()> DisconnectEmail{Post, "/access/disconnect/email"};
constexpr Operation<Done(), Requests::EmailAddress> InitiateConnectEmail{Post, "/access/connect/email/initiate"};
// Takes the same body as CompleteLoginWithEmail, so the two differ in path and answer: this one
// returns the credentials beside the token.
constexpr Operation<CompleteConnectEmailResponse(), Requests::EmailCode> CompleteConnectEmail{
    Post, "/access/connect/email/complete"};
constexpr Operation<Done()> LogoutAll{Post, "/access/logout-all"};

constexpr Operation<GetAccountResponse()> GetAccount{Get, "/account"};
constexpr Operation<GetCredentialsResponse()> GetCredentials{Get, "/account/credentials"};
// Answers with the whole account in the same record as GetAccount, so the caller can replace its
// copy instead of patching the language.
constexpr Operation<GetAccountResponse(), Requests::ChangeLanguage> UpdateLanguage{Post, "/account/update-language"};
// The answer is also a GameDataUpdateResponse, so a new name can bring a change of the game data
// along with the account.
constexpr Operation<ChangeUsernameResponse(), Requests::Username> ChangeUsername{Post, "/account/change-username"};
constexpr Operation<Done()> DeleteAccount{Post, "/account/delete"};
// Shares its path with DeletePushToken, and the verb alone tells them apart. This one also sends
// the notification categories that the token is subscribed to.
constexpr Operation<Done(), Requests::SubscribePushToken> AddOrUpdatePushToken{Post,
                                                                               "/account/push-notifications/token"};
// A Delete with a body: the token is not a place of the path, so it must be sent in the record.
constexpr Operation<Done(), Requests::PushToken> DeletePushToken{Delete, "/account/push-notifications/token"};
constexpr Operation<ValidateUsernameResponse(), Requests::Username> ValidateUsername{Ask, "/validation/username"};
constexpr Operation<ValidateEmailResponse(), Requests::EmailAddress> ValidateEmail{Ask, "/validation/email"};

// Cars, progress and purchases
constexpr Operation<GetGameDataResponse()> GetGameData{Get, "/game-logic/game-data"};
// The car's id replaces the braces: for an id written abc the path becomes
// "/game-logic/car/abc/set-active", while the ServerCall also keeps the text with the braces as
// its last member.
constexpr Operation<Update(Car)> SetCarAsActive{Post, "/game-logic/car/{}/set-active"};
// One place and one body, so the call takes two arguments: the car first, then a Requests::Build.
constexpr Operation<Update(Car), Requests::Build> UpdateCarBuild{Post, "/game-logic/car/{}/update-build"};
// Queue::Serial is the default, but it has to be written out here because keep follows queue in
// the aggregate and cannot be given without it.
constexpr Operation<Update(Car)> UnlockAllRegularItems{Post, "/game-logic/car/{}/unlock-all-regular-items",
                                                       Queue::Serial, Keep::IdForMinutes};
// The places are filled from left to right, so the order of the types in the signature must follow
// the order of the braces: car, then district.
constexpr Operation<Update(Car, District)> UnlockDistrict{Post, "/game-logic/car/{}/districts/{}/unlock"};
// Leaves the serial queue, unlike most calls that change a car. The body lists the earnables whose
// alerts go.
constexpr Operation<Update(Car), Requests::NewAlerts> ClearCarNewAlerts{Post, "/game-logic/car/{}/new-alerts/clear",
                                                                        Queue::Concurrent};
constexpr Operation<Update(Car)> ClearAllCarNewAlerts{Post, "/game-logic/car/{}/new-alerts/clear-all",
                                                      Queue::Concurrent};
// The one entry that joins Queue::Concurrent with Keep::Call. The body is a list, so progress on
// several trackables fits into one call.
constexpr Operation<Update(), Requests::Trackables> ReportTrackablesProgress{Post, "/game-logic/trackables/progress",
                                                                             Queue::Concurrent, Keep::Call};
constexpr Operation<Update()> RefreshRacePasses{Post, "/game-logic/refresh-race-passes"};
constexpr Operation<Update(Ref<MilestoneDefinition>)> CollectMilestone{Post, "/game-logic/milestone/{}/collect"};
constexpr Operation<Update(Ref<MissionDefinition>)> CollectMission{Post, "/game-logic/daily-missions/{}/collect"};
// Has one segment fewer than the collect path above, so "refresh" cannot be mistaken for the id of
// a mission.
constexpr Operation<Update()> RefreshDailyMissions{Post, "/game-logic/daily-missions/refresh"};
// Kept as Keep::Call like the race and challenge results below, and answered with an Update
// although its path lies outside "/game-logic".
constexpr Operation<Update(Ref<TutorialStepDefinition>)> CompleteTutorialStep{Post, "/tutorial/step/{}/complete",
                                                                              Queue::Serial, Keep::Call};

// The car is named in the path and the body adds the chosen stock colour. The purchases in this
// group all use Keep::IdForMinutes.
constexpr Operation<Update(Car), Requests::CarPurchase> PurchaseCar{Post, "/game-logic/purchase/car/{}", Queue::Serial,
                                                                    Keep::IdForMinutes};
constexpr Operation<Update(Ref<CurrencyBundlePurchase>)> PurchaseCurrencyBundle{
    Post, "/game-logic/purchase/currency-bundle/{}", Queue::Serial, Keep::IdForMinutes};
// Takes another purchase type than PurchaseCurrencyBundle. The extra segment "v2" keeps the two
// apart, as the older path ends after one place.
constexpr Operation<Update(Ref<SingleCurrencyRegularPurchase>)> PurchaseCurrency{
    Post, "/game-logic/purchase/currency-bundle/v2/{}", Queue::Serial, Keep::IdForMinutes};
// Has no place at all: the portions of the offer are named in the body, so the path is the same
// for every offer.
constexpr Operation<Update(), Requests::CurrencyOfferPurchase> ProcessCurrencyOfferPurchase{
    Post, "/game-logic/purchase/process-currency-offer", Queue::Serial, Keep::IdForMinutes};
// Two neighbouring places, car before item. Whether the item is installed at once is asked for in
// the body.
constexpr Operation<Update(Car, Item), Requests::BlackmarketPurchase> PurchaseFromBlackmarket{
    Post, "/game-logic/purchase/blackmarket/{}/{}", Queue::Serial, Keep::IdForMinutes};
// The literal "car-item-pack" between the places makes this path one segment longer than the
// purchase of a single item, so the two cannot match each other.
constexpr Operation<Update(Car, Ref<CarItemPackPurchaseDefinition>)> PurchaseCarItemPack{
    Post, "/game-logic/purchase/blackmarket/{}/car-item-pack/{}", Queue::Serial, Keep::IdForMinutes};

// Contracts
constexpr Operation<Update(Car, Ref<CurrencyDefinition>)> StartCurrencyContract{
    Post, "/game-logic/car/{}/contracts/start/currency/{}"};
// The segment after "start" says what kind of contract follows: "currency", "regular" or
// "district-key". Each kind has its own argument types, which lets the compiler catch a mix-up.
constexpr Operation<Update(Car, Item)> StartRegularContract{Post, "/game-logic/car/{}/contracts/start/regular/{}"};
// The last place is free text. It is escaped as one segment, so a key such as a/b stays a single
// place and does not lengthen the path.
constexpr Operation<Update(Car, District, Text)> StartDistrictKeyContract{
    Post, "/game-logic/car/{}/contracts/start/district-key/{}/key/{}"};
// Contract is an alias of Uuid and not a Ref, so the compiler accepts any other Uuid here, for
// example that of a mail. The caller must pass the contract's own id.
constexpr Operation<Update(Car, Contract)> CollectContract{Post, "/game-logic/car/{}/contracts/{}/collect"};
constexpr Operation<Update(Car, Contract)> ClearContract{Post, "/game-logic/car/{}/contracts/{}/clear"};
constexpr Operation<Update(Car, Contract)> RefreshContract{Post, "/game-logic/car/{}/contracts/{}/refresh"};
// The only entry with Keep::Id. The report of the result carries an EntryCode in its body, while
// this call names the race by its places alone.
constexpr Operation<Update(Car, Contract, Race)> PurchaseContractRaceEntryCode{
    Post, "/game-logic/car/{}/contracts/{}/races/{}/purchase-entry-code", Queue::Serial, Keep::Id};
// The path says which race of which contract was driven, the body how it went. Keep::Call stands
// here and at the challenge result, but not at the skip below.
constexpr Operation<Update(Car, Contract, Race), Requests::RaceResult> ReportContractRaceResult{
    Post, "/game-logic/car/{}/contracts/{}/races/{}/result", Queue::Serial, Keep::Call};
constexpr Operation<Update(Car, Contract, Challenge), Requests::ChallengeResult> ReportContractChallengeResult{
    Post, "/game-logic/car/{}/contracts/{}/challenges/{}/result", Queue::Serial, Keep::Call};
// Same places as the result above but no body: the last segment alone says that the challenge was
// skipped.
constexpr Operation<Update(Car, Contract, Challenge)> SkipContractChallenge{
    Post, "/game-logic/car/{}/contracts/{}/challenges/{}/skip"};
// Here the car goes in the body, as the path has room for the challenge alone. The answer is Done,
// so an attempt brings no change of the game data.
constexpr Operation<Done(Challenge), Requests::ChallengeAttempt> RecordChallengeDefinitionAttempt{
    Post, "/challenge/{}/attempt"};

// Replays, shares, mail and the rest
constexpr Operation<BeginReplayUploadResponse(), Requests::ReplayFormat> BeginReplayFileUpload{
    Post, "/replay-file/begin-upload"};
// Takes the ReplayFileId that the answer to BeginReplayFileUpload gave out, so the caller must
// hold on to it across the upload.
constexpr Operation<Done(), Requests::ReplayFile> EndReplayFileUpload{Post, "/replay-file/end-upload"};
// Refers to the replay file by its id instead of carrying it, so an upload has to come first.
// GetOpponentForRace has the same path with Get.
constexpr Operation<Done(Race), Requests::RaceReplay> CreateRaceReplay{Post, "/race-replay/{}"};
constexpr Operation<GetRaceReplayResponse(Race)> GetOpponentForRace{Get, "/race-replay/{}"};
// The place is a Uuid and not a race's Ref, although the path starts like the two above.
constexpr Operation<Done(Uuid)> ReportCorruptRaceReplay{Post, "/race-replay/report-corrupt/{}"};

// Hands out the ImageUploadId that CompleteBuildShare has to send back with the build. The photo
// share follows the same two steps.
constexpr Operation<BeginBuildShareResponse()> BeginBuildShare{Post, "/build-share/begin"};
constexpr Operation<CompleteBuildShareResponse(), Requests::BuildShare> CompleteBuildShare{Post,
                                                                                           "/build-share/complete"};
// The place is text and not a Uuid, so the code of a share goes into the path as one escaped
// segment.
constexpr Operation<GetBuildShareResponse(Text)> GetBuildShare{Get, "/build-share/{}"};
constexpr Operation<BeginPhotoShareResponse()> BeginPhotoShare{Post, "/photo-share/begin"};
constexpr Operation<CompletePhotoShareResponse(), Requests::PhotoShare> CompletePhotoShare{Post,
                                                                                           "/photo-share/complete"};
constexpr Operation<GetPhotoShareResponse(Text)> GetPhotoShare{Get, "/photo-share/{}"};
constexpr Operation<LobbyCodeShareResponse(Text)> GetLobbyCodeShareUri{Get, "/lobby-code-share/{}"};

constexpr Operation<GetMailResponse()> GetAllMail{Get, "/account/mailbox/mail"};
// The answer returns the changed mail together with the new counts, so the mailbox need not be
// fetched again.
constexpr Operation<MailModifiedResponse(Uuid)> MarkAsRead{Post, "/account/mailbox/mail/{}/read"};
// Its answer is a GameDataUpdateResponse too, so the rewards can reach the game data by the same
// way as any other progress.
constexpr Operation<MailCollectRewardResponse(Uuid)> CollectMailRewards{Post,
                                                                        "/account/mailbox/mail/{}/collect-rewards"};
constexpr Operation<MailDeletedResponse(Uuid)> DeleteMail{Delete, "/account/mailbox/mail/{}"};

constexpr Operation<StartTopUpRacePassesRewardedAdResponse()> StartSkipRacePassTimerAd{
    Post, "/rewarded-ads/skip-free-race-pass-timer/start"};
// Sends back the WatchKey that the start call answered with, which ties the end of an
// advertisement to its start. The change of progress comes with this answer, not with the first.
constexpr Operation<Update(), Requests::WatchKey> EndSkipRacePassTimerAd{Post,
                                                                         "/rewarded-ads/skip-free-race-pass-timer/end"};
constexpr Operation<Done(), Requests::CheatReport> ReportCheater{Post, "/moderation/report-cheater"};
constexpr Operation<RealtimeInfoResponse()> GetRealtimeInfo{Get, "/realtime/info"};

// For developers; the server decides whom it lets
constexpr Operation<Update(), Requests::Currency> DebugGiveCurrency{Post, "/debug-game-logic/wallet/give-currency"};
// The debug paths have a prefix of their own, so their tails may repeat those of the regular
// calls.
constexpr Operation<Update(Car)> DebugGiveAllCarItems{Post, "/debug-game-logic/car/{}/give-all-items"};
constexpr Operation<Update()> DebugGiveAllCars{Post, "/debug-game-logic/car/give-all-cars"};
constexpr Operation<Update(Car), Requests::Levels> DebugLevelUpCar{Post, "/debug-game-logic/car/{}/level-up"};
// Same argument types as UpdateCarBuild and a path that differs in the prefix alone, so take care
// which of the two is called.
constexpr Operation<Update(Car), Requests::Build> DebugUpdateCarBuild{Post, "/debug-game-logic/car/{}/update-build"};
// Answers with Done, as the loss below does: neither has an update of the game data to apply.
constexpr Operation<Done()> DebugDifficultyAddWin{Post, "/debug-game-logic/dynamic-difficulty/add-win"};
constexpr Operation<Done()> DebugDifficultyAddLoss{Post, "/debug-game-logic/dynamic-difficulty/add-loss"};
constexpr Operation<Update(Car, Contract)> DebugCompleteContract{Post,
                                                                 "/debug-game-logic/car/{}/contracts/{}/complete"};
// Names a district but no car, unlike the other calls that start a contract.
constexpr Operation<Update(District)> DebugStartUberContract{Post, "/debug-game-logic/start-uber-contract/{}"};

// The details service, for everybody
constexpr Operation<GameServerDetailsForBuildResponse(SemVer)> GetGameServerDetailsForBuild{
    Get, "/game-server-details/build-version/{}", Queue::Concurrent};
// Places need not be ids: version and platform are turned into text by ServerPath::TextOf, so a
// new kind of place needs a form of TextOf that accepts it.
constexpr Operation<FirebaseConfigResponse(SemVer, Platform)> GetFirebaseConfig{
    Get, "/game-server-details/firebase-app-config/build-version/{}/platform/{}", Queue::Concurrent};
constexpr Operation<ValidateResponse(SemVer)> ValidateBuildVersion{
    Get, "/game-server-details/version-validate/build/{}", Queue::Concurrent};
// Both places are SemVer, so swapped arguments compile without complaint. The build's version
// comes first, the pack's second.
constexpr Operation<ValidateResponse(SemVer, SemVer)> ValidatePackVersion{
    Get, "/game-server-details/version-validate/build/{}/pack/{}", Queue::Concurrent};
// Concurrent like the rest of this group, so the answer does not have to wait its turn in the
// serial queue.
constexpr Operation<GetServerUtcNowResponse()> GetServerUtcNow{Get, "/game-server-details/utc-now", Queue::Concurrent};

}  // namespace Operations
