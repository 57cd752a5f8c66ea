#include "localserver/LocalServer.h"

#include "backend/remote/QvrHttpHeaders.h"
#include "engine/net/ThisMachine.h"
#include "localserver/Housekeeping.h"
#include "localserver/calls/Calls.h"
#include "localserver/http/OwnAddress.h"
#include "localserver/http/ServerKey.h"
#include "localserver/races/HouseGhosts.h"
#include "localserver/realtime/RealtimeServer.h"

using Headers = QvrHttpHeaders;

// Every answer says who gave it and when the server will close.
static void AddServerState(HttpHeaders& headers, const Service& service) {
    const auto details = service.Details();
    headers.Add(Headers::GameServerNameHeader, details.Name);
    headers.Add(Headers::GameServerEnvironmentHeader, std::string(EnumUtility::NameOf(details.EnvironmentType)));
    headers.Add(Headers::BuildVersionHeader, details.BuildVersion.ToString());
    headers.Add(Headers::PackVersionHeader, details.PackVersion.ToString());
    const auto maintenance = service.Maintenance();
    headers.Add(Headers::MaintenanceAllowedHeader, maintenance.Allowed ? "true" : "false");
    headers.Add(Headers::MaintenanceStartDateHeader, ToIso8601(maintenance.StartDate));
}

// As links write it.
static std::string AddressForOthers(const boost::asio::ip::address& address) {
    const auto known = address.is_unspecified() ? OwnAddress::BestOf(OwnAddress::All()) : address;
    return known.is_v6() ? '[' + known.to_string() + ']' : known.to_string();
}

// Pages in a player's browser reach the server within the game, too. They say whence they are, or by which name they
// have found it.
static bool IsFromWebPage(const HttpCall& call) {
    const auto host = call.headers.Get("Host");
    return call.headers.Has("Origin") || (!call.isEncrypted && !host.empty() && !IsThisMachine(WebAddress(host)));
}

LocalServer::LocalServer(Options options) {
    std::promise<std::string> ready;
    auto uri = ready.get_future();
    _thread =
        std::thread([this, options = std::move(options), ready = std::move(ready)] mutable { Run(options, ready); });
    try {
        _uri = uri.get();
    } catch (...) {
        _thread.join();
        throw;
    }
}

LocalServer::~LocalServer() {
    {
        const std::scoped_lock lock(_mutex);
        if (_server) _server->Stop();
    }
    _thread.join();
}

void LocalServer::Run(const Options& options, std::promise<std::string>& ready) {
    try {
        Service service(options);
        const GameDatabase::OfThisThread definitions(service.packs.Definitions());
        CallTable table(service);
        AddAllCalls(table, options.allowsDeveloperCalls);
        WelcomeHouseGhosts(service);
        RealtimeServer realtime(service);

        const auto answer = [&](HttpCall& call) {
            if (IsFromWebPage(call)) return HttpAnswer::Failure(HttpStatusCode::Forbidden, "This is for games.");
            if (FileStore::IsOne(call.path)) return service.files.Answer(call, service.Now());
            if (const auto file = service.packs.FileAt(call.path); call.method == "GET" && !file.empty())
                return HttpAnswer{.type = "application/octet-stream", .file = file};
            auto answered = table.Answer(call);
            AddServerState(answered.headers, service);
            return answered;
        };
        // Only players have much to say.
        const auto roomFor = [&](const HttpCall& call) -> HttpServer::Handler::Room {
            if (FileStore::IsOne(call.path)) return service.files.RoomFor(call, service.Now());
            const bool isPlayer = service.accounts.FindByToken(Visitor{service, call, {}}.Token()).has_value();
            return {std::size_t(isPlayer ? 1 << 20 : 16 << 10)};
        };
        const auto admit = [&](const HttpCall& call) -> std::variant<HttpServer::WebSocketTaker, HttpAnswer> {
            if (IsFromWebPage(call)) return HttpAnswer::Failure(HttpStatusCode::Forbidden, "This is for games.");
            return realtime.Admit(call);
        };
        Housekeeping housekeeping(service);
        const auto tick = [&] {
            realtime.Tick();
            housekeeping.Tick();
        };
        const auto address = boost::asio::ip::make_address(options.address);
        const auto key = address.is_loopback() ? ServerKey{} : ServerKey::In(options.dataFolder);
        HttpServer server({.address = options.address,
                           .port = options.port,
                           .mostOfMachine = options.mostOfMachine,
                           .keyFile = key.file},
                          {answer, roomFor, admit, tick});
        {
            const std::scoped_lock lock(_mutex);
            _server = &server;
        }
        ready.set_value(fmt::format("{}://{}:{}{}{}", key.file.empty() ? "http" : "https", AddressForOthers(address),
                                    server.Port(), key.file.empty() ? "" : "#", key.fingerprint));
        server.Run();
        const std::scoped_lock lock(_mutex);
        _server = nullptr;
    } catch (...) {
        ready.set_exception(std::current_exception());
    }
}
