// What players read when the game server refuses something.
#pragma once
#include "foundation/LocalizedString.h"
#include "gamedata/GameDatabaseElement.h"

struct QvrRestApiError {
    std::string ErrorId;
    Ref<LocalizedString> ErrorText;  // its places take what the server sends with the error, in order
    FIELDS(QvrRestApiError, ErrorId, ErrorText)
};

class QvrRestApiErrorTypes : public GameDatabaseElement {
public:
    std::vector<QvrRestApiError> ErrorTypes;

    const QvrRestApiError* WithErrorIdOrDefault(std::string_view errorId) const {
        const auto found = std::ranges::find(ErrorTypes, errorId, &QvrRestApiError::ErrorId);
        return found == ErrorTypes.end() ? nullptr : &*found;
    }
    // In the player's language, as far as the database is there and knows the error.
    static std::string MessageOf(std::string_view errorId, const std::vector<std::string>& params);

    FIELDS_OF_DERIVED(QvrRestApiErrorTypes, GameDatabaseElement, ErrorTypes)
};
