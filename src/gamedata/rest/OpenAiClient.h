// Asks a hosted chat service for completions, whole or as they are written. A tool for developers: the game has no use
// for it.
#pragma once
#include <limits>

#include "engine/core/Object.h"
#include "engine/net/HttpClient.h"
#include "gamedata/rest/ChatCompletionStreamParser.h"

// Server-sent events come line by line, wherever the network cuts them.
class SseDownloadHandlerBase {
public:
    virtual ~SseDownloadHandlerBase() = default;
    void ReceiveData(std::string_view data);
    virtual void CompleteContent();

protected:
    virtual void OnNewLineReceived(std::string_view line) = 0;

private:
    std::string _currentLine;
};

class OpenAiClient final : public Object {
public:
    struct Config {
        std::string Endpoint;
        std::string ApiKey;
        std::string DefaultModel;
        float DefaultTemperature = 0;
    };
    struct Response {
        std::string Text;
        int InputTokens = 0;
        int OutputTokens = 0;
    };
    static constexpr float ConfiguredTemperature = std::numeric_limits<float>::lowest();

    explicit OpenAiClient(Config config) : _config(std::move(config)) {}

    // Without a model it is the configured one.
    Task<Response> SendPrompt(std::string prompt, CancelToken ct = {}, std::string model = {},
                              float temperature = ConfiguredTemperature);
    Task<> SendPromptAndStreamResponse(std::string prompt, std::shared_ptr<ChatCompletionStreamParserBase> parser,
                                       std::string model = {}, float temperature = ConfiguredTemperature);

private:
    class OpenAiApiSseDownloadHandler;
    HttpRequest RequestOf(const std::string& prompt, const std::string& model, float temperature, bool stream) const;
    Task<HttpResponse> Send(HttpRequest request, CancelToken ct);

    Config _config;
    HttpClient _httpClient;
};
