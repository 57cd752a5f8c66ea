// What the game server answers, call by call. Each record holds the members that its call promises; the calls
// themselves are listed in Operations.h.
#pragma once
#include "backend/wire/ServerState.h"
#include "foundation/VersionCompareResult.h"
#include "gamedata/rest/RestApiResponse.h"
#include "model/player/RaceOpponent.h"
#include "model/wire/AccountDto.h"
#include "model/wire/GameDataDto.h"
#include "model/wire/MailDto.h"

// The answer of a call that changes progress is applied to the player's data before the caller goes on.
struct IAutoApplyDto {
    // Being virtual, it makes every such answer polymorphic, so code that holds some response can
    // find out with dynamic_cast whether it has something to apply.
    virtual ~IAutoApplyDto() = default;
};
// Update returns a reference into the answer, so it must not outlive it. An empty optional means
// that the answer brought no change, and has to be checked before use.
struct IAutoApplyGameDataUpdate : IAutoApplyDto {
    virtual const std::optional<::GameDataUpdate>& Update() const = 0;
};

// Adds no fields to RestApiResponse but is a type of its own, which separates the game server's
// answers from those that derive from RestApiResponse directly.
struct GameServerResponse : RestApiResponse {
    FIELDS_OF_DERIVED(GameServerResponse, RestApiResponse)
};

// Joins two lines of descent: the response with its fields, and the interface through which the
// update is applied without knowing the concrete answer. Records derived from this one inherit
// both.
struct GameDataUpdateResponse : GameServerResponse, IAutoApplyGameDataUpdate {
    std::optional<::GameDataUpdate> GameDataUpdate;
    const std::optional<::GameDataUpdate>& Update() const override { return GameDataUpdate; }
    FIELDS_OF_DERIVED(GameDataUpdateResponse, GameServerResponse, GameDataUpdate)
};

// The session and the account

struct GameServerDetailsResponse : GameServerResponse {
    ::GameServerDetails GameServerDetails;
    FIELDS_OF_DERIVED(GameServerDetailsResponse, GameServerResponse, GameServerDetails)
};

// Holds the same records that GetAccount, GetGameData and GetCredentials answer with one by one.
// Of the mailbox it brings the counts, not the mails.
struct StartNewSessionResponse : GameServerResponse {
    std::string SessionId;
    AccountDto Account;
    GameDataDto GameData;
    CredentialsDto Credentials;
    MailboxStatsDto MailboxStats;
    FIELDS_OF_DERIVED(StartNewSessionResponse, GameServerResponse, SessionId, Account, GameData, Credentials,
                      MailboxStats)
};

struct GetGameDataResponse : GameServerResponse {
    GameDataDto GameData;
    FIELDS_OF_DERIVED(GetGameDataResponse, GameServerResponse, GameData)
};

// Answers both GetAccount and UpdateLanguage, so a field added here is promised by both calls.
struct GetAccountResponse : GameServerResponse {
    AccountDto Account;
    FIELDS_OF_DERIVED(GetAccountResponse, GameServerResponse, Account)
};

struct GetCredentialsResponse : GameServerResponse {
    CredentialsDto Credentials;
    FIELDS_OF_DERIVED(GetCredentialsResponse, GameServerResponse, Credentials)
};

struct ValidateLoginTokenResponse : GameServerResponse {
    bool Valid = false;
    // Ask ReplacementTokenProvided before storing this, as a blank text must not overwrite the
    // token in use.
    std::string ReplacementToken;
    bool ReplacementTokenProvided() const;
    FIELDS_OF_DERIVED(ValidateLoginTokenResponse, GameServerResponse, Valid, ReplacementToken)
};

struct RegisterLoginResponse : GameServerResponse {
    std::string Token;  // the new login token
    FIELDS_OF_DERIVED(RegisterLoginResponse, GameServerResponse, Token)
};

struct InitiateLoginWithEmailResponse : GameServerResponse {
    // Tells an unknown address from a known one without failing the call, so the caller has to
    // look at it before asking the player for a code.
    bool AccountFound = false;
    FIELDS_OF_DERIVED(InitiateLoginWithEmailResponse, GameServerResponse, AccountFound)
};

// Same fields as DisconnectEmailResponse. Both replace token and credentials together, so a caller
// should take over the pair and not one of them.
struct CompleteConnectEmailResponse : GameServerResponse {
    std::string Token;
    CredentialsDto Credentials;
    FIELDS_OF_DERIVED(CompleteConnectEmailResponse, GameServerResponse, Token, Credentials)
};

struct DisconnectEmailResponse : GameServerResponse {
    std::string Token;
    CredentialsDto Credentials;
    FIELDS_OF_DERIVED(DisconnectEmailResponse, GameServerResponse, Token, Credentials)
};

// Update hands out the game data alone, so whoever applies updates through the interface does not
// see Account; the caller has to read it from here.
struct ChangeUsernameResponse : GameDataUpdateResponse {
    AccountDto Account;
    FIELDS_OF_DERIVED(ChangeUsernameResponse, GameDataUpdateResponse, Account)
};

// One value for the whole check, so a name with several faults is reported with a single one of
// them.
enum class UsernameValidationResult {
    Valid,
    TooShort,
    TooLong,
    ContainsInvalidCharacters,
    ContainsDisallowedPhrase,
    NotUnique
};
ENUM_NAMES(UsernameValidationResult, Valid, TooShort, TooLong, ContainsInvalidCharacters, ContainsDisallowedPhrase,
           NotUnique)
TRAVELS_BY_NAME(UsernameValidationResult)

struct ValidateUsernameResponse : GameServerResponse {
    UsernameValidationResult ValidationResult = UsernameValidationResult::Valid;
    FIELDS_OF_DERIVED(ValidateUsernameResponse, GameServerResponse, ValidationResult)
};

// The flags are independent of each other: an address can have a valid format and still be in use
// or bouncing, so look at all three.
struct EmailValidationResult {
    bool ValidFormat = false, InUse = false, Bouncing = false;
    std::vector<std::string> BounceTypes;
    FIELDS(EmailValidationResult, ValidFormat, InUse, Bouncing, BounceTypes)
};

struct ValidateEmailResponse : GameServerResponse {
    EmailValidationResult ValidationResult;
    FIELDS_OF_DERIVED(ValidateEmailResponse, GameServerResponse, ValidationResult)
};

// Races, advertisements, shares and mail

struct StartTopUpRacePassesRewardedAdResponse : GameServerResponse {
    // Has to be sent back in Requests::WatchKey when the advertisement ends.
    std::string WatchKey;
    FIELDS_OF_DERIVED(StartTopUpRacePassesRewardedAdResponse, GameServerResponse, WatchKey)
};

// The id names the file in the later calls, the address is where its bytes go. Neither can stand
// in for the other.
struct BeginReplayUploadResponse : GameServerResponse {
    Uuid ReplayFileId;
    std::string UploadUri;
    FIELDS_OF_DERIVED(BeginReplayUploadResponse, GameServerResponse, ReplayFileId, UploadUri)
};

struct GetRaceReplayResponse : GameServerResponse {
    // Look at this first: a call can succeed without finding an opponent, and then the members
    // below hold nothing of use.
    bool Found = false;
    Uuid Id;
    AccountDto SubmittedBy;
    ::CarBuild CarBuild;
    // The counterpart of SerializerVersion in Requests::ReplayFormat. Compare it with what the
    // reader understands before downloading the file.
    std::int32_t ReplaySerializerVersion = 0;
    std::string ReplayDownloadUri;
    float FinishLineCrossedAt = 0;  // seconds since the start
    float ScoringValue = 0;
    ::StartLinePosition StartLinePosition = ::StartLinePosition::Left;
    FIELDS_OF_DERIVED(GetRaceReplayResponse, GameServerResponse, Found, Id, SubmittedBy, CarBuild,
                      ReplaySerializerVersion, ReplayDownloadUri, FinishLineCrossedAt, ScoringValue, StartLinePosition)
};

// What a visitor sees of a shared build. CreatedAt starts as NoDate, so a missing date can be told
// from a real one.
struct BuildShareDto {
    AccountDto SharedBy;
    ::CarBuild CarBuild;
    std::int32_t ViewCount = 0;
    DateTime CreatedAt = NoDate;
    FIELDS(BuildShareDto, SharedBy, CarBuild, ViewCount, CreatedAt)
};

struct PhotoShareDto {
    AccountDto SharedBy;
    std::string PhotoUrl;
    std::int32_t ViewCount = 0;
    DateTime CreatedAt = NoDate;
    FIELDS(PhotoShareDto, SharedBy, PhotoUrl, ViewCount, CreatedAt)
};

struct BeginBuildShareResponse : GameServerResponse {
    // The image goes to the uri, and the id returns to the server in CompleteBuildShare.
    std::string ImageUploadId, ImageUploadUri;
    FIELDS_OF_DERIVED(BeginBuildShareResponse, GameServerResponse, ImageUploadId, ImageUploadUri)
};

struct CompleteBuildShareResponse : GameServerResponse {
    // Exists once the share is complete; the answer to BeginBuildShare has no address to pass on
    // to other players.
    std::string BuildShareUri;
    FIELDS_OF_DERIVED(CompleteBuildShareResponse, GameServerResponse, BuildShareUri)
};

// Wraps the share in a member instead of spreading its fields, so the JSON has an object named
// BuildShare.
struct GetBuildShareResponse : GameServerResponse {
    BuildShareDto BuildShare;
    FIELDS_OF_DERIVED(GetBuildShareResponse, GameServerResponse, BuildShare)
};

// Same fields as for a build share but a separate type, so the two kinds of upload are not mixed
// up by accident.
struct BeginPhotoShareResponse : GameServerResponse {
    std::string ImageUploadId, ImageUploadUri;
    FIELDS_OF_DERIVED(BeginPhotoShareResponse, GameServerResponse, ImageUploadId, ImageUploadUri)
};

struct CompletePhotoShareResponse : GameServerResponse {
    std::string PhotoShareUri;
    FIELDS_OF_DERIVED(CompletePhotoShareResponse, GameServerResponse, PhotoShareUri)
};

// A photo share brings the picture's address, where a build share brings the build itself.
struct GetPhotoShareResponse : GameServerResponse {
    PhotoShareDto PhotoShare;
    FIELDS_OF_DERIVED(GetPhotoShareResponse, GameServerResponse, PhotoShare)
};

struct LobbyCodeShareResponse : GameServerResponse {
    std::string LobbyCodeShareUri;
    FIELDS_OF_DERIVED(LobbyCodeShareResponse, GameServerResponse, LobbyCodeShareUri)
};

// Enabled and the address belong together: check the first before connecting to the second.
struct RealtimeInfoResponse : GameServerResponse {
    bool Enabled = false;     // for this player
    std::string SocketIoUrl;  // where the realtime channel is
    FIELDS_OF_DERIVED(RealtimeInfoResponse, GameServerResponse, Enabled, SocketIoUrl)
};

// Brings the mails without the counts, the reverse of what StartNewSession does.
struct GetMailResponse : GameServerResponse {
    std::vector<MailDto> Mails;
    FIELDS_OF_DERIVED(GetMailResponse, GameServerResponse, Mails)
};

// Mail is the state after the change and replaces the caller's copy; Stats counts the whole
// mailbox and not this mail.
struct MailModifiedResponse : GameServerResponse {
    MailDto Mail;
    MailboxStatsDto Stats;
    FIELDS_OF_DERIVED(MailModifiedResponse, GameServerResponse, Mail, Stats)
};

// Has the fields of MailModifiedResponse but derives from GameDataUpdateResponse, so the rewards
// are applied through Update while mail and counts are left to the caller.
struct MailCollectRewardResponse : GameDataUpdateResponse {
    MailDto Mail;
    MailboxStatsDto Stats;
    FIELDS_OF_DERIVED(MailCollectRewardResponse, GameDataUpdateResponse, Mail, Stats)
};

// Does not repeat the mail, so the caller has to remember which id it asked to delete.
struct MailDeletedResponse : GameServerResponse {
    MailboxStatsDto Stats;
    FIELDS_OF_DERIVED(MailDeletedResponse, GameServerResponse, Stats)
};

// The service that is asked before anybody signs in

struct GameServerDetailsForBuildResponse : RestApiResponse {
    // This record derives from RestApiResponse and not from GameServerResponse, like the answers
    // about versions and the time below.
    std::string GameServerName;
    ::EnvironmentType EnvironmentType = ::EnvironmentType::Development;
    std::vector<PlatformDownload> PlatformDownloads;
    ::MaintenanceState MaintenanceState;
    FIELDS_OF_DERIVED(GameServerDetailsForBuildResponse, RestApiResponse, GameServerName, EnvironmentType,
                      PlatformDownloads, MaintenanceState)
};

struct FirebaseConfigDto {
    // Four texts in a row, which the compiler cannot tell apart: fill them by name or keep to this
    // order.
    std::string AppId, ApiKey, ProjectId, MessageSenderId;
    bool Analytics = false;
    FIELDS(FirebaseConfigDto, AppId, ApiKey, ProjectId, MessageSenderId, Analytics)
};

struct FirebaseConfigResponse : GameServerResponse {
    // False is a regular answer and not an error, so check it before using AppConfig, whose texts
    // start empty.
    bool Available = false;  // for this build and platform
    FirebaseConfigDto AppConfig;
    FIELDS_OF_DERIVED(FirebaseConfigResponse, GameServerResponse, Available, AppConfig)
};

// Answers the checks of build and pack alike. Both results start as Invalid, so a record that
// nobody filled does not pass for a compatible version. Compatibility and Freshness are separate,
// so a version can be judged on each by itself.
struct ValidateResponse : RestApiResponse {
    VersionCompatibility Compatibility = VersionCompatibility::Invalid;
    VersionFreshness Freshness = VersionFreshness::Invalid;
    SemVer LatestVersion;
    FIELDS_OF_DERIVED(ValidateResponse, RestApiResponse, Compatibility, Freshness, LatestVersion)
};

struct GetServerUtcNowResponse : RestApiResponse {
    // NoDate until it is filled, so check for it before working out a difference to the local
    // clock.
    DateTime UtcNow = NoDate;
    FIELDS_OF_DERIVED(GetServerUtcNowResponse, RestApiResponse, UtcNow)
};

// A refusal of the game server, marked by the header QVR-Error. Any other failure is a RestApiErrorResponse.
struct QvrErrorMetadata {
    std::string ErrorId;  // names a text of the content
    // Off by default, so a refusal that does not mention it asks for no restart.
    bool RequireClientReboot = false;
    // Belongs to ErrorId: the values go into that text's places, so their order matters and must
    // fit the text.
    std::vector<std::string> Params;  // for the text's places
    FIELDS(QvrErrorMetadata, ErrorId, RequireClientReboot, Params)
};
