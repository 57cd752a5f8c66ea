#include "model/ChatSettings.h"

#include <algorithm>

#include "engine/glyphs/RichText.h"
#include "foundation/ColorUtility.h"
#include "foundation/StringUtility.h"
#include "foundation/Uuid.h"

REGISTER_TYPE(ChatSettings);

std::string ChatLinks::Add(std::string_view link) {
    if (_links.size() == Most) _links.pop_front();
    return _links.emplace_back(Uuid::Random().Id(), link).first;
}
std::string ChatLinks::Find(std::string_view id) const {
    const auto found = std::ranges::find(_links, id, [](const auto& link) { return std::string_view(link.first); });
    return found == _links.end() ? "" : found->second;
}

// As it stands wherever it could be taken for marks.
static std::string Literal(std::string_view text) {
    constexpr char special[] = {'<', '[', RichText::LiteralBegin, RichText::LiteralEnd};
    return text.find_first_of(special, 0, sizeof special) == text.npos ? std::string(text) : RichText::Literal(text);
}

const Regex& ChatSettings::NewLineRegEx() const {
    if (!_newLines) _newLines.emplace(_newLineRegExp);
    return *_newLines;
}

std::string ChatSettings::CleanChatMessageInput(std::string_view message) const {
    auto text = StringUtility::ToUtf16(message);
    if (int(text.size()) > MaxMessageLength) {
        text.resize(std::size_t(std::max(MaxMessageLength, 0)));
        if (!text.empty() && (text.back() & 0xFC00) == 0xD800) text.pop_back();  // half a character
    }
    int lines = 0;
    return NewLineRegEx().Replace(StringUtility::FromUtf16(text), [&](std::string_view newLine) {
        return ++lines > MaxNewLinesPerMessage ? std::string() : std::string(newLine);
    });
}

std::string ChatSettings::Mark(std::string_view message, bool censor, bool stepsOut) const {
    // A sentence may go on right behind a friend's link: its last character is a letter or digit.
    static const auto& linkRegex = *new Regex("\\b(?:https?://\\S+|play-qvr://\\S*\\w)");
    const auto markLink = [&](std::string_view link) {
        const auto tags = fmt::format("<link=\"{}\"><color=#{}>{}</color></link>", SessionLinkLibrary->Add(link),
                                      ColorUtility::ToHexRgb(LinkColor), Literal(link));
        return stepsOut ? "</noparse>" + tags + "<noparse>" : tags;
    };
    // Censored before there are any marks: a phrase inside a mark's name would break it.
    const auto markText = [&](std::string_view text) {
        return Literal(censor ? CensoredPhrases.Substitute(text, false, CensoredSubstituteCharacters)
                              : std::string(text));
    };
    return linkRegex.Replace(message, markLink, markText);
}

std::string ChatSettings::InjectLinkTags(std::string_view message, bool disableAndRenableNoParseBlock) const {
    return Mark(message, false, disableAndRenableNoParseBlock);
}
std::string ChatSettings::PrepareRawChatMessageForDisplay(std::string_view message, bool censor) const {
    // Others may send what they like. Looking for phrases and links takes far longer in a longer text.
    return "<noparse>" + Mark(CleanChatMessageInput(message), censor, true) + "</noparse>";
}

std::string ChatSettings::PrepareUsernameForDisplay(std::string_view username, const Flair& flair,
                                                    std::optional<Colour> usernameColor) const {
    std::string text = flair.DeveloperBadge ? fmt::format("<sprite name={}> ", DevBadgeSpriteName) : "";
    if (!usernameColor) return text + Literal(username);
    return text + fmt::format("<color=#{}>{}</color>", ColorUtility::ToHexRgb(*usernameColor), Literal(username));
}
