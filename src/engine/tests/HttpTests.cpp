#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/frame/App.h"
#include "engine/net/HttpClient.h"
#include "engine/net/PinnedKeys.h"
#include "engine/net/ThisMachine.h"
#include "engine/net/UploadPace.h"
#include "engine/services/Files.h"
#include "engine/tests/PumpUntil.h"
#include "engine/tests/TestServer.h"

namespace {

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::HasSubstr;

class HttpTests : public testing::Test {
protected:
    HttpTests() : folder(fs::temp_directory_path() / ("http-" + std::to_string(getpid()))) {
        fs::create_directories(folder);
    }
    ~HttpTests() override { fs::remove_all(folder); }
    template<class T>
    T Wait(const Task<T>& task) {
        PumpUntil([&] { return task.IsDone(); });
        return task.Result();
    }
    std::optional<HttpError::Kind> FailureOf(HttpRequest request) {
        try {
            Wait(client.Send(std::move(request)));
            return std::nullopt;
        } catch (const HttpError& error) {
            return error.kind;
        }
    }
    HttpClient client;
    fs::path folder;
};

TEST_F(HttpTests, SendsMethodsHeadersAndBodies) {
    TestServer server([](const TestServer::Request& request) -> TestServer::Reply {
        if (request.path == "/moved") return {302, "", {{"Location", "/here"}, {"X-Old", "1"}}};
        return {request.path == "/no" ? 404 : 200,
                request.method + " " + request.body,
                {{"Set-Cookie", "a=1"}, {"set-cookie", "b=2"}, {"X-Empty", ""}}};
    });
    Files::Save(folder / "file.txt", "from the disk");
    client.DefaultHeaders = {{"Accept", "application/json"}, {"X-Both", "client"}};
    struct Case {
        const char* method;
        std::optional<HttpBody> body;
        const char* answer;
        const char* type;
    };
    for (const auto& [method, body, answer, type] : {
             Case{"GET", {}, "GET ", ""},
             Case{"GET", HttpBody::Of("{}", "application/json"), "GET {}", "application/json"},
             Case{"POST", {}, "POST ", ""},
             Case{"POST", HttpBody::Of("{}", "application/json"), "POST {}", "application/json"},
             Case{"PUT", HttpBody::File(folder / "file.txt", "text/plain"), "PUT from the disk", "text/plain"},
             Case{"POST", HttpBody::File(folder / "file.txt", "text/plain"), "POST from the disk", "text/plain"},
             Case{"DELETE", HttpBody::Of("x", ""), "DELETE x", ""},
         }) {
        const auto response = Wait(
            client.Send({.method = method, .url = server.Url("/a"), .headers = {{"X-Both", "request"}}, .body = body}));
        EXPECT_EQ(response.status, HttpStatusCode::OK);
        EXPECT_EQ(response.body, answer);
        EXPECT_THAT(response.headers.GetAll("SET-COOKIE"), ElementsAre("a=1", "b=2"));
        EXPECT_TRUE(response.headers.Has("x-empty"));
        const auto sent = server.Requests().back().headers;
        EXPECT_EQ(sent.Get("content-type"), type);
        EXPECT_THAT(sent.GetAll("Accept"), ElementsAre("application/json"));
        EXPECT_THAT(sent.GetAll("X-Both"), ElementsAre("request"));
    }
    const auto form = Wait(client.Send(
        {.method = "POST", .url = server.Url("/a"), .body = HttpBody::FormFile(folder / "file.txt", "file")}));
    EXPECT_THAT(form.body,
                testing::AllOf(HasSubstr("name=\"file\"; filename=\"file.txt\""), HasSubstr("from the disk")));

    const auto missing = Wait(client.Send({.url = server.Url("/no")}));
    EXPECT_EQ(ToString(missing.status), "NotFound");
    const auto moved = Wait(client.Send({.method = "POST", .url = server.Url("/moved")}));
    EXPECT_EQ(moved.body, "GET ");
    EXPECT_FALSE(moved.headers.Has("X-Old"));
    EXPECT_THROW(HttpHeaders({{"X", "a\r\nY: b"}}), std::invalid_argument);
}

TEST_F(HttpTests, ToldApartByHowTheyFail) {
    using Kind = HttpError::Kind;
    std::string closed;
    {
        TestServer server([](const auto&) { return TestServer::Reply{}; });
        closed = server.Url();
    }
    TestServer server([](const TestServer::Request& request) -> TestServer::Reply {
        if (request.path == "/slow") return {.delay = 5};
        if (request.path == "/cut") return {.body = std::string(1000, 'x'), .isCutOff = true};
        if (request.path == "/cut-sooner") return {.raw = "HTTP/1.1 200 X\r\nContent-Ty"};
        if (request.path == "/large") return {.body = std::string(1000, 'x')};
        if (request.path == "/thief") return {302, "", {{"Location", "file:///etc/passwd"}}};
        if (request.path == "/circle") return {302, "", {{"Location", "/circle"}}};
        return {.raw = "what is this\r\n\r\n"};
    });
    EXPECT_EQ(FailureOf({.url = closed}), Kind::NotConnected);
    EXPECT_EQ(FailureOf({.url = "http://no-such-host.invalid/"}), Kind::NotConnected);
    EXPECT_EQ(FailureOf({.url = server.Url("/slow"), .timeout = 0.05}), Kind::TimedOut);
    EXPECT_EQ(FailureOf({.url = server.Url("/cut")}), Kind::Failed);
    EXPECT_EQ(FailureOf({.url = server.Url("/large"), .largestAnswer = 999}), Kind::Failed);
    for (const char* path : {"/cut-sooner", "/nonsense", "/thief", "/circle"})
        EXPECT_EQ(FailureOf({.url = server.Url(path)}), Kind::Failed) << path;
    EXPECT_EQ(FailureOf({.url = "file:///etc/passwd"}), Kind::Failed);
    EXPECT_THROW(Wait(client.Send({.method = "PUT", .url = server.Url(), .body = HttpBody::File(folder / "none", "")})),
                 std::system_error);
}

TEST_F(HttpTests, ProxiesLeadOutOfTheNetworkAlone) {
    for (const char* near : {"127.0.0.1:7700", "localhost", "[::1]:1", "192.168.1.20:7700", "10.0.0.1", "172.31.0.1",
                             "169.254.1.1", "100.100.1.1", "[fe80::1]:7700", "[fd00::1]"})
        EXPECT_TRUE(IsInThisNetwork(WebAddress(near))) << near;
    for (const char* far : {"198.51.100.2:7700", "172.32.0.1", "192.169.0.1", "[2001:db8::1]", "localhost.example", ""})
        EXPECT_FALSE(IsInThisNetwork(WebAddress(far))) << far;

    TestServer proxy([](const TestServer::Request& request) { return TestServer::Reply{.body = request.path}; });
    setenv("http_proxy", proxy.Url().c_str(), 1);
    const auto far = Wait(client.Send({.url = "http://duskline.example/far"}));
    const auto near = Wait(client.Send({.url = proxy.Url("/near")}));
    unsetenv("http_proxy");
    EXPECT_EQ(far.body, "http://duskline.example/far");
    EXPECT_EQ(near.body, "/near");
}

// What a server says of itself comes back as the library writes it.
TEST_F(HttpTests, AServerIsKnownHoweverItsAddressIsWritten) {
    for (const auto& [typed, told] :
         {std::pair<std::string, std::string>{"https://quay.example:443", "https://quay.example/photos"},
          {"https://pier.example", "https://pier.example:443"},
          {"https://[FE80::0001]:7700/live", "https://[fe80::1]:7700"}}) {
        EXPECT_EQ(PinnedKeys::Trust(typed + "#sha256//k="), typed);
        EXPECT_EQ(PinnedKeys::Of(WebAddress(told)), "sha256//k=") << told;
    }
    EXPECT_EQ(PinnedKeys::Of(WebAddress("https://quay.example:7700")), "");
}

TEST_F(HttpTests, WhatAServerHeardBeforeItEndedHasLeft) {
    auto server = std::make_unique<TestServer>([](const TestServer::Request& request) {
        return TestServer::Reply{.delay = request.path == "/last" ? 60.0 : 0};
    });
    Wait(client.Send({.url = server->Url("/first")}));  // its connection stays
    const auto last = client.Send({.method = "POST", .url = server->Url("/last")});
    PumpUntil([&] { return server->Paths().size() == 2; });
    server.reset();
    PumpUntil([&] { return last.IsDone(); });
    try {
        last.Result();
        ADD_FAILURE();
    } catch (const HttpError& error) {
        EXPECT_EQ(error.kind, HttpError::Kind::Failed);
    }
}

TEST_F(HttpTests, WhatIsSentAgainTakesANewConnection) {
    std::atomic<int> lost = 0;
    TestServer server([&](const TestServer::Request& request) -> TestServer::Reply {
        static thread_local bool isOld = false;  // this connection
        if (!std::exchange(isOld, true)) return {.body = "new", .delay = request.path == "/last" ? 0 : 0.1};
        if (++lost == 1) return {.isLost = true};
        return {.delay = 60};  // the line has gone, and nobody has noticed yet
    });
    const auto one = client.Send({.url = server.Url("/one")}), other = client.Send({.url = server.Url("/other")});
    Wait(one), Wait(other);
    EXPECT_EQ(Wait(client.Send({.url = server.Url("/last"), .timeout = 5})).body, "new");
}

// Where nothing gets through, the rest stays at home: in a router it would hold up all else.
TEST_F(HttpTests, UploadsSendLittleAhead) {
    const int door = socket(AF_INET, SOCK_STREAM, 0), sender = socket(AF_INET, SOCK_STREAM, 0), small = 4 << 10;
    setsockopt(door, SOL_SOCKET, SO_RCVBUF, &small, sizeof small);  // and nobody reads
    sockaddr_in address{};
    socklen_t size = sizeof address;
    address.sin_family = AF_INET, address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    auto* const place = reinterpret_cast<sockaddr*>(&address);
    ASSERT_EQ(bind(door, place, size) + listen(door, 1) + getsockname(door, place, &size), 0);
    ASSERT_EQ(connect(sender, place, size), 0);
    UploadPace pace;
    pace.Follow(sender);
    const std::string photo(1 << 20, 'x');
    std::size_t sent = 0;
    for (ssize_t taken = 0; taken >= 0 && sent < photo.size(); sent += std::size_t(std::max<ssize_t>(taken, 0)))
        pace.Adjust(), taken = send(sender, photo.data(), UploadPace::Piece, MSG_DONTWAIT);
    EXPECT_LT(sent, 32 << 10);
    close(sender), close(door);
}

TEST_F(HttpTests, AFileAppearsWhenItIsComplete) {
    const std::string content(300000, 'y');
    TestServer server([&](const TestServer::Request& request) -> TestServer::Reply {
        return {request.path == "/no" ? 500 : 200,
                request.path == "/empty" ? "" : content,
                {},
                0,
                "",
                request.path == "/cut"};
    });
    const auto target = folder / "got";
    const auto progress = std::make_shared<HttpProgress>();
    Wait(client.Send({.url = server.Url("/whole"), .toFile = target, .progress = progress}));
    EXPECT_EQ(Files::Read(target), content);
    EXPECT_EQ(progress->received, 300000);
    EXPECT_EQ(progress->total, 300000);

    EXPECT_EQ(FailureOf({.url = server.Url("/cut"), .toFile = target}), HttpError::Kind::Failed);
    EXPECT_EQ(Wait(client.Send({.url = server.Url("/no"), .toFile = target})).body, content);
    EXPECT_EQ(Files::Read(target), content);
    Wait(client.Send({.url = server.Url("/empty"), .toFile = target}));
    EXPECT_EQ(Files::Read(target), "");
    EXPECT_THROW(Wait(client.Send({.url = server.Url("/whole"), .toFile = folder / "no/folder"})), std::system_error);
    EXPECT_EQ(std::distance(fs::directory_iterator(folder), {}), 1);
}

TEST_F(HttpTests, CancelledOnesEndAtOnceAndLeaveNothing) {
    TestServer server(
        [](const auto&) { return TestServer::Reply{.body = std::string(1000, 'z'), .pauseBetween = 0.01}; });
    CancelSource source;
    std::string got;
    const auto pieces =
        client.Send({.url = server.Url(), .onData = [&](auto piece) { got += piece; }}, source.get_token());
    const auto file = client.Send({.url = server.Url(), .toFile = folder / "got"}, source.get_token());
    PumpUntil([&] { return got.size() >= 3; });
    source.request_stop();
    EXPECT_TRUE(pieces.WasCancelled());
    EXPECT_TRUE(file.WasCancelled());
    const auto size = got.size();
    auto other = std::make_unique<HttpClient>();
    const auto orphan = other->Send({.url = server.Url()});
    other.reset();
    EXPECT_TRUE(orphan.WasCancelled());
    for (int i = 0; i < 50; ++i) App::Pump(), std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_EQ(got.size(), size);
    EXPECT_TRUE(fs::is_empty(folder));
}

}  // namespace
