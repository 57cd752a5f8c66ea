// Take a completion of a chat service while it is being written.
#pragma once
#include <string>
#include <string_view>

class ChatCompletionStreamParserBase {
public:
    virtual ~ChatCompletionStreamParserBase() = default;
    virtual void BeginParsing() = 0;
    virtual void ParseChunk(std::string_view chunk) = 0;
    virtual void EndParsing() = 0;
};

// Hands on whole lines. Empty ones are dropped.
class PerLineChatCompletionStreamParserBase : public ChatCompletionStreamParserBase {
public:
    const std::string& CompleteOutputAsText() const { return _completeOutputAsText; }  // when it has ended

    void BeginParsing() override;
    void ParseChunk(std::string_view chunk) override;
    void EndParsing() override;

protected:
    virtual void OnNewLine(std::string_view line) = 0;

private:
    void TryEmitLineAndClearSb();
    std::string _completeOutputSb, _completeOutputAsText, _sbCurrentLine;
};

class ChatCompletionStreamLogParser final : public ChatCompletionStreamParserBase {
public:
    void BeginParsing() override;
    void ParseChunk(std::string_view chunk) override;
    void EndParsing() override;
};
