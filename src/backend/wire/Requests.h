// What calls of the game server carry as their body, beside what stands in their path.
#pragma once
#include "backend/wire/ServerState.h"
#include "foundation/Language.h"
#include "gamedata/progression/NotificationCategoryDefinition.h"
#include "gamedata/progression/TrackableDefinition.h"
#include "model/metagame/CurrencyOffer.h"
#include "model/player/RaceOpponent.h"

// Says which kind of thing the ContextId of a CheatReport belongs to.
enum class CheatReportContext { Cruise, Race };
ENUM_NAMES(CheatReportContext, Cruise, Race)
TRAVELS_BY_NAME(CheatReportContext)

namespace Requests {

// The default body of an Operation. Its type makes HasBody false, which picks the call operator
// without a body argument and sends std::nullopt instead of an empty record.
struct Nothing {
    FIELDS(Nothing)
};

struct ChangeLanguage {
    ::Language Language = ::Language::English;
    FIELDS(ChangeLanguage, Language)
};
struct SubscribePushToken {
    std::string PushToken;
    std::vector<Ref<NotificationCategoryDefinition>> SubscribedNotificationCategoryDefinitions;
    FIELDS(SubscribePushToken, PushToken, SubscribedNotificationCategoryDefinitions)
};
struct PushToken {
    std::string PushToken;
    // Qualified because the member hides the struct's name inside it. The other records here whose
    // member bears their own name do the same.
    FIELDS(::Requests::PushToken, PushToken)
};
struct LoginToken {
    std::string Token;
    FIELDS(LoginToken, Token)
};
struct Guest {
    std::string Username;
    ::Language Language = ::Language::English;
    FIELDS(Guest, Username, Language)
};
struct EmailAddress {
    std::string Email;
    FIELDS(EmailAddress, Email)
};
// Shared by the login and the connecting of an address. Both members are texts, so {email, code}
// must be given in this order.
struct EmailCode {
    std::string Email, Code;
    FIELDS(EmailCode, Email, Code)
};
struct EmailRegistration {
    std::string Email, Code, Username;
    ::Language Language = ::Language::English;
    FIELDS(EmailRegistration, Email, Code, Username, Language)
};
struct Username {
    std::string Username;
    FIELDS(::Requests::Username, Username)
};

struct Build {
    ::CarBuild CarBuild;
    FIELDS(Build, CarBuild)
};
// Names the earnables one by one; ClearAllCarNewAlerts is the call for clearing them without a
// list.
struct NewAlerts {
    std::vector<Ref<EarnableDefinition>> EarnableDefinitions;
    FIELDS(NewAlerts, EarnableDefinitions)
};
struct Trackables {
    std::vector<TrackableProgress> Entries;
    FIELDS(Trackables, Entries)
};
// AutoInstall is off unless the caller asks for it, so a purchase sent with {} leaves installing
// to a later step.
struct BlackmarketPurchase {
    bool AutoInstall = false;
    FIELDS(BlackmarketPurchase, AutoInstall)
};
struct CarPurchase {
    std::int32_t StockColorOptionIndex = 0;
    FIELDS(CarPurchase, StockColorOptionIndex)
};

// The parts of an offer are sent as three separate references, each of its own type, so they
// cannot be swapped unnoticed.
struct CurrencyOfferPurchase {
    Ref<OfferCashPortion> CashPortionDefinition;
    Ref<OfferRacePassPortion> RacePassPortionDefinition;
    Ref<OfferContractTokenPortion> ContractTokenPortionDefinition;
    ::Platform Platform = ::Platform::iOS;
    FIELDS(CurrencyOfferPurchase, CashPortionDefinition, RacePassPortionDefinition, ContractTokenPortionDefinition,
           Platform)
};

struct ChallengeAttempt {
    Ref<::CarDefinition> CarDefinition;
    float Score = 0;
    FIELDS(ChallengeAttempt, CarDefinition, Score)
};
// Won and GaveUp are separate: both false means a race that was finished and lost. ScoringValue is
// optional so that giving up is not reported as a score of 0.
struct RaceResult {
    std::string EntryCode;
    bool Won = false, GaveUp = false;
    std::optional<float> ScoringValue;  // seconds or points; none of who gave up
    FIELDS(RaceResult, EntryCode, Won, GaveUp, ScoringValue)
};
struct ChallengeResult {
    bool Successful = false;
    FIELDS(ChallengeResult, Successful)
};

// Carries back the key from StartTopUpRacePassesRewardedAdResponse.
struct WatchKey {
    std::string WatchKey;
    FIELDS(::Requests::WatchKey, WatchKey)
};
struct ReplayFormat {
    std::int32_t SerializerVersion = 0;
    FIELDS(ReplayFormat, SerializerVersion)
};
struct ReplayFile {
    Uuid ReplayFileId;
    FIELDS(ReplayFile, ReplayFileId)
};
// ScoringValue is a plain float here, not optional as in RaceResult, so a run without a score has
// no way to say so and should not be sent as a replay.
struct RaceReplay {
    std::string EntryCode;
    Uuid ReplayFileId;
    float ScoringValue = 0, FinishLineCrossedAt = 0;
    ::StartLinePosition StartLinePosition = ::StartLinePosition::Left;
    FIELDS(RaceReplay, EntryCode, ReplayFileId, ScoringValue, FinishLineCrossedAt, StartLinePosition)
};
struct BuildShare {
    // The id that BeginBuildShare answered with, not the address that the image is uploaded to.
    std::string ImageUploadId;
    ::CarBuild CarBuild;
    FIELDS(BuildShare, ImageUploadId, CarBuild)
};
struct PhotoShare {
    std::string ImageUploadId;
    FIELDS(PhotoShare, ImageUploadId)
};
// ContextId is text and means nothing without Context, so set both together.
struct CheatReport {
    Uuid AccountId;
    bool AutomaticReport = false;
    CheatReportContext Context = CheatReportContext::Cruise;
    std::string ContextId;
    FIELDS(CheatReport, AccountId, AutomaticReport, Context, ContextId)
};

struct Currency {
    ::CurrencyBundle CurrencyBundle;
    FIELDS(Currency, CurrencyBundle)
};
// A count of levels for DebugLevelUpCar; with the default of 0 it asks for none.
struct Levels {
    std::int32_t Levels = 0;
    FIELDS(::Requests::Levels, Levels)
};

}  // namespace Requests
