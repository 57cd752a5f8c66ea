// Reads the answers of the game server: what stands in their headers first, then the response or the refusal. An answer
// that changes something is handed on before the caller gets it.
#pragma once
#include "backend/remote/HeaderEncodedState.h"
#include "backend/wire/Responses.h"
#include "gamedata/rest/RestApiResponseParser.h"

class RemoteRestApiResponseParser final : public RestApiJsonResponseParser {
public:
    using Handler = std::function<void(const IAutoApplyDto&)>;
    explicit RemoteRestApiResponseParser(Handler autoApplyDtoHandler = nullptr)
        : AutoApplyDtoHandler(std::move(autoApplyDtoHandler)) {}

    ::HeaderEncodedMaintenanceState HeaderEncodedMaintenanceState;
    ::HeaderEncodedGameServerDetails HeaderEncodedGameServerDetails;
    const Handler AutoApplyDtoHandler;

    Task<> Parse(HttpResponse response, const TypeTable& type, RestApiResponse& result) override;
};
