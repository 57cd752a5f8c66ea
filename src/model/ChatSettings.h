// The chat's limits, and how messages and names become text for the screen. Nothing that a player wrote can act as a
// mark there.
#pragma once
#include <deque>
#include <optional>

#include "engine/core/PerRun.h"
#include "foundation/LocalizedString.h"
#include "gamedata/GameDatabaseElement.h"
#include "model/PhraseMatchList.h"
#include "model/PlayerMetadata.h"

// What the links in messages lead to, by the id that the label gives for a tap. The oldest make room.
class ChatLinks {
public:
    std::string Add(std::string_view link);  // its id
    std::string Find(std::string_view id) const;

private:
    static constexpr std::size_t Most = 1000;
    std::deque<std::pair<std::string, std::string>> _links;
};

class ChatSettings final : public GameDatabaseElement {
public:
    static inline PerRun<ChatLinks> SessionLinkLibrary;

    Ref<LocalizedString> GlobalChatName;
    PhraseMatchList CensoredPhrases;
    Colour LinkColor;
    std::string CensoredSubstituteCharacters = "*!@#$%&";
    float MaxMessagesPerMinute = 0;
    int MaxMessageLength = 0;  // UTF-16 characters
    int MaxNewLinesPerMessage = 0;
    std::string DevBadgeSpriteName = "DevBadge";

    std::string CleanChatMessageInput(std::string_view message) const;
    std::string PrepareRawChatMessageForDisplay(std::string_view message, bool censor) const;
    // Inside a block without marks the links step out of it for a moment.
    std::string InjectLinkTags(std::string_view message, bool disableAndRenableNoParseBlock) const;
    std::string PrepareUsernameForDisplay(std::string_view username, const Flair& flair,
                                          std::optional<Colour> usernameColor = {}) const;
    std::string PrepareUsernameForDisplay(const PlayerMetadata& player,
                                          std::optional<Colour> usernameColor = {}) const {
        return PrepareUsernameForDisplay(player.Username, player.Flair, usernameColor);
    }
    const Regex& NewLineRegEx() const;
    static bool IsValidRegExp(std::string_view text) { return Regex::IsValid(text); }

    FIELDS_OF_DERIVED(ChatSettings, GameDatabaseElement, GlobalChatName, CensoredPhrases, LinkColor,
                      CensoredSubstituteCharacters, MaxMessagesPerMinute, MaxMessageLength, MaxNewLinesPerMessage,
                      DevBadgeSpriteName, _newLineRegExp)

private:
    std::string Mark(std::string_view message, bool censor, bool stepsOut) const;
    std::string _newLineRegExp = "\\r?\\n";
    mutable std::optional<Regex> _newLines;
};
