#include "localserver/LocalServer.h"

#include "backend/remote/QvrHttpHeaders.h"
#include "localserver/calls/Calls.h"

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
        AddAllCalls(table);

        const auto answer = [&](HttpCall& call) {
            if (const auto file = service.packs.FileAt(call.path); call.method == "GET" && !file.empty())
                return HttpAnswer{.type = "application/octet-stream", .file = file};
            auto answered = table.Answer(call);
            AddServerState(answered.headers, service);
            return answered;
        };
        constexpr std::size_t largestBody = 1 << 20;
        HttpServer server({.address = options.address, .port = options.port},
                          {answer, [](const HttpCall&) { return largestBody; }});
        {
            const std::scoped_lock lock(_mutex);
            _server = &server;
        }
        ready.set_value(fmt::format("http://{}:{}", options.address, server.Port()));
        server.Run();
        const std::scoped_lock lock(_mutex);
        _server = nullptr;
    } catch (...) {
        ready.set_exception(std::current_exception());
    }
}
