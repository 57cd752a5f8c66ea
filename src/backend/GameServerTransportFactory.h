// What the app's configuration says about its servers. Every run makes its transports anew.
#pragma once
#include "app/QvrBootstrapperPreferences.h"
#include "backend/GameServerDetailsTransport.h"
#include "backend/GameServerTransport.h"

class GameServerTransportFactory {
public:
    virtual ~GameServerTransportFactory() = default;
    virtual std::shared_ptr<GameServerTransport> Create(
        const QvrBootstrapperPreferences& bootstrapperPreferences) const = 0;
};

class GameServerDetailsTransportFactory {
public:
    virtual ~GameServerDetailsTransportFactory() = default;
    virtual std::shared_ptr<GameServerDetailsTransport> Create(
        const QvrBootstrapperPreferences& bootstrapperPreferences) const = 0;
};
