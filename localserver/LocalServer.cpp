#include "localserver/LocalServer.h"

#include <boost/asio/ip/udp.hpp>

#include "backend/remote/QvrHttpHeaders.h"
#include "localserver/calls/Calls.h"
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
    const auto& maintenance = service.options.maintenance;
    headers.Add(Headers::MaintenanceAllowedHeader, maintenance.Allowed ? "true" : "false");
    headers.Add(Headers::MaintenanceStartDateHeader, ToIso8601(maintenance.StartDate));
}

// The address by which others reach a server that listens on all of them. Nothing is sent to find it out.
static std::string AddressForOthers(const boost::asio::ip::address& address) {
    if (!address.is_unspecified()) return address.to_string();
    using boost::asio::ip::udp;
    boost::asio::io_context context;
    udp::socket socket(context, udp::v4());
    boost::system::error_code error;
    socket.connect({boost::asio::ip::make_address("192.0.2.1"), 9}, error);
    return error ? "127.0.0.1" : socket.local_endpoint().address().to_string();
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
            if (FileStore::IsOne(call.path)) return service.files.Answer(call, service.Now());
            if (const auto file = service.packs.FileAt(call.path); call.method == "GET" && !file.empty())
                return HttpAnswer{.type = "application/octet-stream", .file = file};
            auto answered = table.Answer(call);
            AddServerState(answered.headers, service);
            return answered;
        };
        const auto largestBody = [&](const HttpCall& call) {
            return FileStore::IsOne(call.path) ? service.files.LargestBody(call) : std::size_t(1) << 20;
        };
        const auto address = boost::asio::ip::make_address(options.address);
        const auto key = address.is_loopback() ? ServerKey{} : ServerKey::In(options.dataFolder);
        HttpServer server({.address = options.address, .port = options.port, .keyFile = key.file},
                          {answer, largestBody, [&](const HttpCall& call) { return realtime.Admit(call); },
                           [&] { realtime.Tick(); }});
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
