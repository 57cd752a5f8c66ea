// Stands in for the way to a game server: for pictures, which get a sample player with some mail, and for tests, which
// answer the calls themselves.
#pragma once
#include "backend/GameServerClient.h"
#include "backend/StandInTransport.h"

class SampleServer : public StandInTransport {
protected:
    Task<> SendCall(ServerCall<RestApiResponse> call, const TypeTable& type, RestApiResponse& response,
                    CancelToken ct) override;
};
