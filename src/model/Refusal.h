// Why the rules of the game refuse what a player asks for.
//
// One function decides each such thing: the button asks it, the dialog explains by it, and the server decides by it. It
// takes the definitions, the player's progress and the server's time, and answers with nothing where the player may:
//
//     const auto refusal = CarPurchase::WhyNot(car, gameData, QvrTime::UtcNow());
//     button->SetInteractable(!Refusal::BesidesMoney(refusal));
//
// `CarPurchase` is the pattern for all others.
#pragma once
#include "gamedata/texts/QvrRestApiErrorTypes.h"

struct Refusal {
    std::string_view ErrorId;  // what the server answers with; content/definitions/texts/errors.json has the texts
    std::vector<std::string> Params;  // for the places of its text

    std::string Text() const { return QvrRestApiErrorTypes::MessageOf(ErrorId, Params); }

    // What keeps a button shut. Money can be had: whoever lacks nothing else may press, and is offered what is missing.
    static std::optional<Refusal> BesidesMoney(std::optional<Refusal> refusal) {
        if (refusal && refusal->ErrorId == InsufficientFunds) refusal.reset();
        return refusal;
    }
    // Who presses for it again has paid, and missed the answer: there is nothing more to pay.
    static bool IsOwned(const std::optional<Refusal>& refusal) { return refusal && refusal->ErrorId == AlreadyOwned; }

    static constexpr std::string_view InsufficientFunds = "insufficient_funds";
    static constexpr std::string_view RequirementsNotMet = "requirements_not_met";
    static constexpr std::string_view AlreadyOwned = "already_owned";
    static constexpr std::string_view PaidBefore = "paid_before";
    static constexpr std::string_view SlotsFull = "slots_full";
    static constexpr std::string_view LiveryTooComplex = "livery_too_complex";
    static constexpr std::string_view ContractExpired = "contract_expired";
    static constexpr std::string_view InvalidCode = "invalid_code";
    static constexpr std::string_view TooManyCodes = "too_many_codes";
    static constexpr std::string_view NoLongerThere = "no_longer_there";  // a mission of yesterday, a shared build
    static constexpr std::string_view ShareUnknown = "share_unknown";  // each server knows only what was shared on it
    static constexpr std::string_view UsernameTaken = "username_taken";
    static constexpr std::string_view UsernameInvalid = "username_invalid";
    static constexpr std::string_view SignedInElsewhere = "signed_in_elsewhere";
    static constexpr std::string_view PackOutdated = "pack_outdated";
    static constexpr std::string_view StorageFull = "storage_full";
    static constexpr std::string_view ServerStorageFull = "server_storage_full";  // which others have to mend
    static constexpr std::string_view NoAccess = "no_access";                     // to a folder
};
