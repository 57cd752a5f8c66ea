/*
 * Turns a server's error id and parameters into text for the player, taken from the first database
 * element that knows the id, or else from a general English message.
 */
#include "gamedata/texts/QvrRestApiErrorTypes.h"

#include "foundation/TextFormat.h"
#include "gamedata/GameDatabase.h"

std::string QvrRestApiErrorTypes::MessageOf(std::string_view errorId, const std::vector<std::string>& params) {
    const QvrRestApiError* known = nullptr;
    const bool isLoaded = GameDatabase::IsDatabaseLoaded();
    if (isLoaded)
        for (const auto& types : GameDatabase::GetAllElementsNonAlloc<QvrRestApiErrorTypes>())
            if (!known) known = types->WithErrorIdOrDefault(errorId);
    // "Unknown " appears only when a loaded database lacks the id.
    const auto pattern =
        known ? TextOf(known->ErrorText)
              : fmt::format("Something went wrong.\n\n{}Error Id: {}", isLoaded ? "Unknown " : "", errorId);
    return FormatText(pattern, std::vector<TextArgument>(params.begin(), params.end()));
}
