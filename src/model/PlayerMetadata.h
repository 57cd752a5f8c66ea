// Who a player is to others: a name and its badges.
#pragma once
#include "foundation/Uuid.h"

// Describes a player by account, name and badges. Equality and hash of a Flair both rest on its
// one flag, so equal ones hash alike.
struct Flair {
    bool DeveloperBadge = false;

    static const Flair None;
    friend bool operator==(const Flair&, const Flair&) = default;
    std::size_t GetHashCode() const { return DeveloperBadge; }
    std::string ToString() const { return DeveloperBadge ? "[Dev]" : ""; }
    FIELDS(Flair, DeveloperBadge)
};
// Defined out here because the type is still incomplete inside its own body.
inline constexpr Flair Flair::None;

struct PlayerMetadata {
    bool LocalPlayer = false;
    Uuid AccountId;
    std::string Username;
    ::Flair Flair;

    // Leaves out the flair and whether the player is the local one.
    std::string ToString() const {
        return fmt::format("PlayerMetadata(AccountId={}, Username={})", AccountId, Username);
    }
    FIELDS(PlayerMetadata, LocalPlayer, AccountId, Username, Flair)
};
