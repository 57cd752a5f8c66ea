/*
 * Cuts a text that arrives in chunks into lines and hands each one that is not empty to OnNewLine.
 * BeginParsing has to come first and EndParsing last.
 */
#include "gamedata/rest/ChatCompletionStreamParser.h"

#include <utility>

#include "engine/core/Log.h"

void PerLineChatCompletionStreamParserBase::BeginParsing() {
    _sbCurrentLine.clear();
    _completeOutputSb.clear();
}

void PerLineChatCompletionStreamParserBase::ParseChunk(std::string_view chunk) {
    for (const char c : chunk) {
        if (c == '\n')
            TryEmitLineAndClearSb();
        else
            _sbCurrentLine += c;
    }
}

void PerLineChatCompletionStreamParserBase::EndParsing() {
    // The last line may lack a line break, so what is left is emitted here.
    TryEmitLineAndClearSb();
    _completeOutputAsText = _completeOutputSb;
}

void PerLineChatCompletionStreamParserBase::TryEmitLineAndClearSb() {
    // Keeps the unfinished line across chunks: "ab" and then "c\n" give one line, "abc".
    const auto line = std::exchange(_sbCurrentLine, {});
    if (line.empty()) return;
    _completeOutputSb += line + "\n";
    OnNewLine(line);
}

void ChatCompletionStreamLogParser::BeginParsing() { Log::Info("Begin parsing"); }
void ChatCompletionStreamLogParser::ParseChunk(std::string_view chunk) { Log::Info("Chunk: " + std::string(chunk)); }
void ChatCompletionStreamLogParser::EndParsing() { Log::Info("End parsing"); }
