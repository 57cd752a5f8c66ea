/*
 * Runs the HTTP clients against a local test server and checks both what the server received and
 * what the caller gets back. The fixture sets up temporary folders, gathers log messages and waits
 * for tasks by pumping frames, since requests are sent and finished as frames go by. The tests go
 * from the order and number of requests in flight, through answers of several kinds, to uploads
 * that are retried over game time. The last one reads chat answers, whole and as a stream.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/core/Time.h"
#include "engine/frame/App.h"
#include "engine/services/Files.h"
#include "engine/services/Folders.h"
#include "engine/tests/PumpUntil.h"
#include "engine/tests/TestServer.h"
#include "gamedata/rest/HttpLog.h"
#include "gamedata/rest/OpenAiClient.h"
#include "gamedata/rest/RestApiClient.h"
#include "gamedata/storage/S3Client.h"

namespace {

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct NumberRequest {
    int Number = 0;
    FIELDS(NumberRequest, Number)
};
struct NumberResponse : RestApiResponse {
    // Not 0, so an answer that held no number can be told from one that held a zero.
    int Number = -1;
    FIELDS_OF_DERIVED(NumberResponse, RestApiResponse, Number)
};

class NetTests : public testing::Test {
protected:
    NetTests() : folder(fs::temp_directory_path() / ("net-" + std::to_string(getpid()))) {
        fs::create_directories(folder / "cache");
        Folders::Set(folder, folder / "cache", folder);
        App::Reset();
        Log::SetConsole(false);
        _sink = Log::AddSink([this](const LogEntry& entry) { lines.emplace_back(entry.message); });
    }
    ~NetTests() override {
        Log::RemoveSink(_sink);
        Log::SetConsole(true);
        fs::remove_all(folder);
    }
    // Frames of a tenth of a second of game time, as quick as the network allows.
    template<class T>
    T Wait(const Task<T>& task) {
        PumpUntil([&] { return task.IsDone(); }, 0.1);
        return task.Result();
    }
    // Gives the message of the error the task ended with, or an empty text when it succeeded, so
    // tests can compare failures as plain values.
    template<class T>
    std::string FailureOf(const Task<T>& task) {
        try {
            Wait(task);
            return "";
        } catch (const std::exception& error) {
            return error.what();
        }
    }
    fs::path folder;
    std::vector<std::string> lines;

private:
    int _sink;
};

TEST_F(NetTests, ASerialClientSendsOneAfterTheOtherWhateverHappens) {
    std::atomic<int> open = 0, mostOpen = 0;
    TestServer server([&](const TestServer::Request& request) -> TestServer::Reply {
        // Counts the requests being handled and keeps the highest count. The pause that follows
        // leaves time for a second request to overlap, if the client were to send one.
        mostOpen = std::max(mostOpen.load(), ++open);
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        --open;
        // The message of a failure is taken from this body: the caller gets "No".
        if (request.path == "/api/fail") return {500, R"({"statusCode":400,"error":"Bad Request","message":"No"})"};
        // Sends the request back, so the number in the response shows what was really sent.
        return {200, request.body};
    });
    const auto client = MakeOwned<RestApiClient>(server.Url("/api"), nullptr, false);
    client->SetHeader("X-Version", "1");
    // Header names ignore case, so this replaces the value set before, and the server sees only
    // "2".
    client->SetHeader("x-version", "2");
    client->SetAuthorization("Bearer", "abc");
    int started = 0, ended = 0;
    client->OnRequestStarted = [&] { ++started; };
    client->OnRequestEnded = [&] {
        // A request still counts as in flight while its end is being reported.
        EXPECT_TRUE(client->HasRequestsInFlight());
        // The cancelled request ends first and a second, so the error thrown here is the one that
        // a fails with. The requests behind it must still go out.
        if (++ended == 2) throw std::runtime_error("a handler's mistake");
    };

    NumberRequest data{7};
    CancelSource source;
    const auto a = client->PostAsync<NumberResponse>("/a", data);
    const auto b = client->GetAsync<NumberResponse>("fail");
    const auto c = client->GetAsync<NumberResponse>("never", nullptr, source.get_token());
    const auto d = client->PutAsync<NumberResponse>("d", data);
    int posted = 0;
    client->Post<NumberResponse>("e", data, [&](NumberResponse response) { posted = response.Number; });
    // Changed after the calls but before anything is sent. The requests must still carry 7, so the
    // body is fixed when the call is made.
    data.Number = 8;
    EXPECT_EQ(started, 5);
    // Waiting requests count as well, though none has been sent yet.
    EXPECT_EQ(client->GetNumberOfRequestInFlight(), 5);
    // Gives a request that was sent too early the time to arrive.
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_THAT(server.Requests(), IsEmpty());  // not before the next frame
    source.request_stop();
    // The cancellation takes effect at once, without another frame.
    EXPECT_TRUE(c.WasCancelled());

    EXPECT_EQ(FailureOf(a), "a handler's mistake");
    EXPECT_EQ(FailureOf(b), "No");
    EXPECT_EQ(Wait(d).Number, 7);
    // Post hands back no task, so the only way to wait for its callback is to watch the client.
    PumpUntil([&] { return !client->HasRequestsInFlight(); });
    EXPECT_EQ(posted, 7);
    EXPECT_EQ(mostOpen, 1);
    // The cancelled request never reaches the server. A path may begin with a slash or not; either
    // way one slash joins it to the address.
    EXPECT_THAT(server.Paths(), ElementsAre("/api/a", "/api/fail", "/api/d", "/api/e"));
    const auto requests = server.Requests();
    EXPECT_THAT(requests[0].headers.GetAll("X-Version"), ElementsAre("2"));
    EXPECT_EQ(requests[0].headers.Get("Authorization"), "Bearer abc");
    EXPECT_EQ(requests[0].headers.Get("Accept"), "application/json");
    EXPECT_EQ(requests[0].headers.Get("Content-Type"), "application/json");
    EXPECT_EQ(requests[0].body, R"({"number":7})");
    EXPECT_FALSE(requests[1].headers.Has("Content-Type"));
}

TEST_F(NetTests, AConcurrentClientSendsAllAtOnceAndEndsWithItsOwner) {
    std::atomic<int> open = 0;
    TestServer server([&](const TestServer::Request& request) -> TestServer::Reply {
        // The replies to a and b are held until three requests have come in. A client that sent
        // them one by one would leave the first of them waiting at a count of two.
        ++open;
        while (request.path != "/slow" && open < 3) std::this_thread::yield();
        return {200, "{}", {}, request.path == "/slow" ? 5.0 : 0.0};
    });
    auto client = MakeOwned<RestApiClient>(server.Url(), nullptr, true);
    const auto slow = client->GetAsync<NumberResponse>("slow");
    const auto a = client->GetAsync<NumberResponse>("a"), b = client->DeleteAsync<NumberResponse>("b");
    EXPECT_EQ(Wait(a).Number, -1);
    Wait(b);
    client.reset();
    // Destroying the client ends the task that is still open, so nobody goes on waiting for it.
    EXPECT_TRUE(slow.WasCancelled());
}

TEST_F(NetTests, AnswersOfAllKinds) {
    Files::Save(folder / "photo.png", "PNG");
    TestServer server([&](const TestServer::Request& request) -> TestServer::Reply {
        if (request.path == "/empty") return {204};
        if (request.path == "/page") return {502, "<html>Bad gateway</html>"};
        if (request.path == "/silent") return {503};
        if (request.path == "/nonsense") return {200, "<html>"};
        return {request.path == "/refuse" ? 400 : 200,
                request.body.contains("filename=\"photo.png\"") ? R"({"number":3})" : ""};
    });
    const auto client = MakeOwned<RestApiClient>(server.Url(), nullptr, false);
    // A success without a body gives the response as it was constructed.
    EXPECT_EQ(Wait(client->GetAsync<NumberResponse>("empty")).Number, -1);
    // Neither reply has a JSON body to describe the error, so the status must come from the HTTP
    // reply itself.
    for (const auto& [path, status] :
         {std::pair{"page", HttpStatusCode::BadGateway}, std::pair{"silent", HttpStatusCode::ServiceUnavailable}}) {
        try {
            Wait(client->GetAsync<NumberResponse>(path));
            ADD_FAILURE();
        } catch (const RestApiException& error) {
            EXPECT_EQ(error.StatusCode, status);
        }
    }
    EXPECT_THAT(FailureOf(client->GetAsync<NumberResponse>("nonsense")), HasSubstr("Not JSON"));
    // Uploads take a full address, while the other calls take a path below the client's own.
    EXPECT_EQ(Wait(client->UploadAsync<NumberResponse>(server.Url("/up"), folder / "photo.png")).Number, 3);
    EXPECT_EQ(FailureOf(client->UploadAsync<NumberResponse>(server.Url("/refuse"), folder / "photo.png")),
              "There was a problem uploading a file.");
    EXPECT_EQ(RestApiException("Bad Request", "No", HttpStatusCode::BadRequest).ToString(),
              "Error: Bad Request, StatusCode: BadRequest\nMessage: No");
    HttpLog::Request(LogLevel::Info, "POST", "http://x", "");
    EXPECT_EQ(lines.back(), "[Request] → [POST http://x] <No Content>");
}

TEST_F(NetTests, UploadsAreTriedAgain) {
    // Counted down by each request: 2 and 1 are refused, and the third request finds 0 and
    // succeeds.
    std::atomic<int> refusals = 2;
    TestServer server([&](const auto&) { return TestServer::Reply{refusals-- > 0 ? 503 : 200, "data"}; });
    const auto client = MakeOwned<S3Client>();
    int started = 0;
    client->OnRequestStarted = [&] { ++started; };
    const double from = Time::Now();
    EXPECT_TRUE(Wait(client->Upload(server.Url("/a?Signature=x"), std::vector<std::uint8_t>{1, 2})).Success);
    // Three requests reach the server but only two starts are reported, so this count is not the
    // number of requests sent.
    EXPECT_EQ(started, 2);
    // Measured in game time, which the frames move on: the two retries together wait for at least
    // two seconds.
    EXPECT_GE(Time::Now() - from, 2);
    EXPECT_EQ(server.Requests().size(), 3u);
    // The last attempt must carry the full data again, not what an earlier one left over.
    EXPECT_EQ(server.Requests()[2].body, "\1\2");
    EXPECT_EQ(server.Requests()[2].headers.Get("Content-Type"), "application/octet-stream");
    EXPECT_TRUE(fs::is_empty(folder / "cache/S3Uploads"));

    const auto picture = MakeOwned<Texture>(TextureShape{.width = 8, .height = 8});
    Wait(client->UploadJpg(server.Url("/picture"), *picture));
    EXPECT_EQ(started, 3);
    EXPECT_EQ(server.Requests().back().headers.Get("Content-Type"), "image/jpeg");
    // The bytes with which a JPEG begins.
    EXPECT_EQ(server.Requests().back().body.substr(0, 3), "\xFF\xD8\xFF");

    Files::Save(folder / "replay.json", "{}");
    refusals = 100;
    EXPECT_EQ(FailureOf(client->Upload(server.Url("/b"), (folder / "replay.json").string())),
              "There was a problem upload a file.");
    // Four requests came before, three for the data and one for the picture, so this upload gives
    // up after seven.
    EXPECT_EQ(server.Requests().size(), 11u);
    EXPECT_EQ(server.Requests().back().headers.Get("Content-Type"), "application/json");

    CancelSource source;
    const auto cancelled = client->Upload(server.Url("/c"), std::vector<std::uint8_t>{1}, source.get_token());
    // The small step lets hardly any game time pass: the twenty frames after it add 0.02 seconds,
    // so the cancellation falls into the wait before the next attempt.
    PumpUntil([&] { return server.Requests().size() >= 12; }, 0.001);
    App::Pump(20, 0.001);
    source.request_stop();
    EXPECT_TRUE(cancelled.WasCancelled());
    EXPECT_TRUE(fs::is_empty(folder / "cache/S3Uploads"));

    // A failed download does not throw, unlike an upload, but says so in its result. The same
    // holds below for a token that was stopped beforehand.
    EXPECT_FALSE(Wait(client->Download(server.Url("/none"))).Success);
    refusals = 0;
    EXPECT_EQ(Wait(client->Download(server.Url("/some"))).Data.size(), 4u);
    EXPECT_FALSE(Wait(client->Download(server.Url("/some"), source.get_token())).Success);
    // The query of an upload address can hold its signature, so it must not show up in the log.
    for (const auto& line : lines) EXPECT_THAT(line, testing::Not(HasSubstr("Signature")));
}

class Lines final : public PerLineChatCompletionStreamParserBase {
public:
    std::vector<std::string> lines;

protected:
    // The view is copied into a string, since it need not outlive the call.
    void OnNewLine(std::string_view line) override { lines.emplace_back(line); }
};

TEST_F(NetTests, ChatCompletions) {
    TestServer server([&](const TestServer::Request& request) -> TestServer::Reply {
        if (request.path == "/created") return {201, "{}"};
        // The Accept header tells the two kinds of request apart: only a streaming one asks for an
        // event stream.
        if (request.headers.Get("Accept") != "text/event-stream")
            return {
                200,
                R"({"id":"x","choices":[{"message":{"content":"Hi"}}],"usage":{"prompt_tokens":3,"completion_tokens":4}})"};
        return {.body =
                    "event: x\n"
                    "data: {\"choices\":[{\"delta\":{\"role\":\"assistant\"},\"finish_reason\":null}]}\n\n"
                    "data: {\"choices\":[{\"delta\":{\"content\":\"Caf\u00e9\\n\\nsec\"}}]}\n\n"
                    "data: {\"choices\":[{\"delta\":{\"content\":\"ond\"}}]}\n\ndata: [DONE]",
                .pauseBetween = 0.0001};
    });
    const auto client = MakeOwned<OpenAiClient>(OpenAiClient::Config{server.Url("/chat"), "key", "small", 0.5f});
    const auto answer = Wait(client->SendPrompt("Hello"));
    EXPECT_EQ(answer.Text, "Hi");
    EXPECT_EQ(answer.OutputTokens, 4);
    EXPECT_EQ(server.Requests()[0].headers.Get("authorization"), "Bearer key");
    EXPECT_EQ(server.Requests()[0].body,
              R"({"model":"small","messages":[{"role":"user","content":"Hello"}],"temperature":0.5,"stream":false})");
    const auto parser = std::make_shared<Lines>();
    Wait(client->SendPromptAndStreamResponse("Hello", parser));
    // The pieces join to "Café", an empty line and "sec" + "ond". The empty line is not reported,
    // and the last line counts although no line break follows it.
    EXPECT_THAT(parser->lines, ElementsAre("Caf\u00e9", "second"));
    EXPECT_EQ(parser->CompleteOutputAsText(), "Caf\u00e9\nsecond\n");
    const auto other = MakeOwned<OpenAiClient>(OpenAiClient::Config{server.Url("/created"), "", "", 0});
    // Although 201 is a success in HTTP, the client treats it as a failure, and the log gets the
    // same text.
    EXPECT_EQ(FailureOf(other->SendPrompt("Hello")), "Response code: 201");
    EXPECT_EQ(lines.back(), "Response code: 201");
}

}  // namespace
