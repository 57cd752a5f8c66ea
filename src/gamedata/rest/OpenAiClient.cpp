/*
 * Turns a prompt into a chat request and the service's JSON back into text, by two paths that
 * share RequestOf and Send. The whole answer is read from the response body. For the streamed one,
 * a handler joins the network's pieces into lines, reads the JSON of each event and gives the new
 * text to the caller's parser. That parser is begun before the request goes out and ended only
 * after Send has succeeded.
 */
#include "gamedata/rest/OpenAiClient.h"

#include <fmt/format.h>

#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "foundation/StringUtility.h"

namespace {

// The service's own shapes, with its own names.
struct OpenAiApiMessage {
    std::string role, content;
    FIELDS(OpenAiApiMessage, role, content)
};
struct OpenAiApiRequest {
    std::string model;
    std::vector<OpenAiApiMessage> messages;
    float temperature = 0;
    bool stream = false;
    FIELDS(OpenAiApiRequest, model, messages, temperature, stream)
};
struct OpenAiApiResponse {
    struct Choice {
        OpenAiApiMessage message;
        FIELDS(Choice, message)
    };
    struct Usage {
        int prompt_tokens = 0, completion_tokens = 0, total_tokens = 0;
        FIELDS(Usage, prompt_tokens, completion_tokens, total_tokens)
    };
    std::vector<Choice> choices;
    Usage usage;
    FIELDS(OpenAiApiResponse, choices, usage)
};
struct OpenAiApiSseChatCompletionChunk {
    struct Delta {
        std::optional<std::string> content, role;
        FIELDS(Delta, content, role)
    };
    struct Choice {
        Delta delta;
        std::optional<std::string> finish_reason;
        double index = 0;
        FIELDS(Choice, delta, finish_reason, index)
    };
    std::vector<Choice> choices;
    FIELDS(OpenAiApiSseChatCompletionChunk, choices)
};

class PlainStyle final : public JsonStyle {
public:
    PlainStyle() { skipsNulls = true; }
};
const JsonStyle& Plain() {
    // Made once and never deleted, so the reference stays good even while other static objects are
    // being destroyed.
    static const auto& style = *new PlainStyle;
    return style;
}

}  // namespace

void SseDownloadHandlerBase::ReceiveData(std::string_view data) {
    for (const char c : data) {
        // The buffer outlives the call, so "da" and then "ta: {...}" with its newline give one
        // line. The exchange empties it before the handler runs, and the view given to the handler
        // lasts only for that call.
        if (c == '\n')
            OnNewLineReceived(std::exchange(_currentLine, {}));
        else
            _currentLine += c;
    }
}

void SseDownloadHandlerBase::CompleteContent() {
    // A last line without a newline would otherwise stay in the buffer unseen.
    if (!_currentLine.empty()) OnNewLineReceived(std::exchange(_currentLine, {}));
}

class OpenAiClient::OpenAiApiSseDownloadHandler final : public SseDownloadHandlerBase {
public:
    explicit OpenAiApiSseDownloadHandler(std::shared_ptr<ChatCompletionStreamParserBase> parser)
        : _parser(std::move(parser)) {
        _parser->BeginParsing();
    }
    void CompleteContent() override {
        // The rest of the buffer goes first, since it may still hold text that the parser must get
        // before its end.
        SseDownloadHandlerBase::CompleteContent();
        _parser->EndParsing();
    }

protected:
    void OnNewLineReceived(std::string_view line) override {
        constexpr std::string_view start = "data: ";
        if (!line.starts_with(start)) return;
        line.remove_prefix(start.size());
        if (!line.starts_with('{')) return;  // the mark of the end
        const auto chunk = FromJson<OpenAiApiSseChatCompletionChunk>(line, Plain());
        // An event {"choices":[{"delta":{"content":"Hi"}}]} hands on "Hi". Only the first choice
        // counts; events with no choices or no content are passed over.
        if (!chunk.choices.empty() && chunk.choices[0].delta.content)
            _parser->ParseChunk(*chunk.choices[0].delta.content);
    }

private:
    std::shared_ptr<ChatCompletionStreamParserBase> _parser;
};

HttpRequest OpenAiClient::RequestOf(const std::string& prompt, const std::string& model, float temperature,
                                    bool stream) const {
    // ConfiguredTemperature is the lowest finite float, so in practice just that value selects the
    // default; an explicit 0 is sent as 0.
    const OpenAiApiRequest body{model.empty() ? _config.DefaultModel : model,
                                {{"user", prompt}},
                                temperature <= ConfiguredTemperature ? _config.DefaultTemperature : temperature,
                                stream};
    return {.method = "POST",
            .url = _config.Endpoint,
            .headers = {{"authorization", "Bearer " + _config.ApiKey},
                        {"accept", stream ? "text/event-stream" : "application/json"}},
            .body = HttpBody::Of(ToJson(body, Plain()), "application/json"),
            .timeout = 120};
}

Task<HttpResponse> OpenAiClient::Send(HttpRequest request, CancelToken ct) {
    const auto fail = [](const std::string& text) {
        Log::Error(text);
        throw std::runtime_error(text);
    };
    const auto sending = _httpClient.Send(std::move(request), std::move(ct));
    // Ended waits without throwing, so the failure can be looked at first. A cancellation skips
    // the branch below and comes out of the later co_await as it is.
    co_await sending.Ended();
    if (sending.HasFailed() && !sending.WasCancelled()) {
        sending.MarkObserved();
        fail(MessageOf(sending.Failure()));
    }
    const auto response = co_await sending;
    if (int(response.status) >= 400)
        fail(fmt::format("HTTP error {} ({})", int(response.status), ToString(response.status)));
    // Only 200 passes: a 404 fails above with its name, a 204 here with its number alone.
    if (response.status != HttpStatusCode::OK) fail(fmt::format("Response code: {}", int(response.status)));
    co_return response;
}

Task<OpenAiClient::Response> OpenAiClient::SendPrompt(std::string prompt, CancelToken ct, std::string model,
                                                      float temperature) {
    const auto response = co_await Send(RequestOf(prompt, model, temperature, false), std::move(ct));
    const auto answer = FromJson<OpenAiApiResponse>(response.body, Plain());
    if (answer.choices.empty()) throw std::runtime_error("The answer holds no completion");
    co_return Response{answer.choices[0].message.content, answer.usage.prompt_tokens, answer.usage.completion_tokens};
}

Task<> OpenAiClient::SendPromptAndStreamResponse(std::string prompt,
                                                 std::shared_ptr<ChatCompletionStreamParserBase> parser,
                                                 std::string model, float temperature) {
    const auto handler = std::make_shared<OpenAiApiSseDownloadHandler>(std::move(parser));
    auto request = RequestOf(prompt, model, temperature, true);
    // The lambda shares ownership, so the handler lives as long as the request may call it, and
    // this coroutine keeps its own hold for CompleteContent.
    request.onData = [handler](std::string_view data) { handler->ReceiveData(data); };
    co_await Send(std::move(request), DestroyToken());
    handler->CompleteContent();
}
