// The game server refused: with an id, and a message for the player in the player's language.
#pragma once
#include "gamedata/rest/RestApiResponse.h"

class QvrRestApiException : public RestApiException {
public:
    QvrRestApiException(std::string error, std::vector<std::string> errorParams, bool requireReboot,
                        std::string message, HttpStatusCode statusCode)
        : RestApiException(std::move(error), std::move(message), statusCode),
          RequiresReboot(requireReboot),
          ErrorParams(std::move(errorParams)) {}

    const std::string& ErrorId() const { return Error; }
    const bool RequiresReboot;  // the run of the game cannot go on
    const std::vector<std::string> ErrorParams;
};
