// The service that is asked before anybody signs in: which game server serves this build, whether build and content are
// current, what time it is. It knows no players.
#pragma once
#include "backend/wire/Operations.h"

class GameServerDetailsTransport : public Object {
public:
    virtual void SetPreferredEnvironment(EnvironmentType environmentType) = 0;

    virtual Task<GameServerDetailsForBuildResponse> GetGameServerDetailsForBuild(SemVer buildVersion,
                                                                                 CancelToken ct) = 0;
    virtual Task<FirebaseConfigResponse> GetFirebaseConfig(SemVer buildVersion, CancelToken ct) = 0;
    virtual Task<ValidateResponse> ValidateBuildVersion(SemVer buildVersion, CancelToken ct) = 0;
    virtual Task<ValidateResponse> ValidatePackVersion(SemVer buildVersion, SemVer packVersion, CancelToken ct) = 0;
    virtual Task<GetServerUtcNowResponse> GetServerUtcNow(CancelToken ct) = 0;
};
