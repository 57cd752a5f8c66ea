/*
 * Turns an HTTP answer into a filled response or an exception. The headers are read first, so
 * refusals and broken answers also update the maintenance state and server details. A failed
 * status with the error header becomes a refusal; other answers go to the JSON parser of the base
 * class. What is to be applied is handed on last, when the result is complete.
 */
#include "backend/remote/RemoteRestApiResponseParser.h"

#include "backend/QvrRestApiException.h"
#include "backend/remote/QvrHttpHeaders.h"
#include "foundation/D.h"
#include "foundation/TextFormat.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/json/JsonSerialisation.h"
#include "gamedata/texts/QvrRestApiErrorTypes.h"

// Before the game database is loaded there are no texts, so the bare id is shown. Afterwards the
// first set that knows the id gives the text, and an id found in none is named as unknown.
static std::string TextOfError(const std::string& errorId) {
    constexpr const char* start = "Something went wrong.\n\n";
    if (!GameDatabase::IsDatabaseLoaded()) return start + ("Error Id: " + errorId);
    for (const auto& types : GameDatabase::GetAllElementsNonAlloc<QvrRestApiErrorTypes>())
        if (const auto* error = types->WithErrorIdOrDefault(errorId)) return TextOf(error->ErrorText);
    return start + ("Unknown Error Id: " + errorId);
}

static QvrRestApiException RefusalOf(const QvrErrorMetadata& error, HttpStatusCode status) {
    const std::vector<TextArgument> places(error.Params.begin(), error.Params.end());
    return {error.ErrorId, error.Params, error.RequireClientReboot, FormatText(TextOfError(error.ErrorId), places),
            status};
}

Task<> RemoteRestApiResponseParser::Parse(HttpResponse response, const TypeTable& type, RestApiResponse& result) {
    HeaderEncodedMaintenanceState.SyncFromResponseHeader(response);
    HeaderEncodedGameServerDetails.SyncFromResponseHeader(response);
    const auto status = response.status;
    const bool isRefusal = !response.IsSuccess() && response.headers.Has(QvrHttpHeaders::ErrorHeader);
    try {
        if (isRefusal) throw RefusalOf(JsonSerialisation::Deserialize<QvrErrorMetadata>(response.body), status);
        co_await RestApiJsonResponseParser::Parse(std::move(response), type, result);
    } catch (const RestApiException&) {
        // Has to be caught ahead of std::exception, or it would end as a mere HttpError and lose
        // what it says.
        throw;
    } catch (const std::exception& error) {  // somebody on the way answers in the server's place
        D::Error("An answer that is none of the game server's: {}", error.what());
        throw HttpError(HttpError::Kind::Failed, "The game server did not answer");
    }
    // Stands outside the try, so an exception of the handler is not taken for a broken answer.
    // Without a handler the result just goes to the caller.
    if (const auto* dto = dynamic_cast<const IAutoApplyDto*>(&result); dto && AutoApplyDtoHandler)
        AutoApplyDtoHandler(*dto);
}
