// The player's mail: the letters in pages, and the chosen one with what came with it.
#pragma once
#include "engine/core/Task.h"
#include "store/mail/MailDisplay.h"
#include "store/mail/MailListEntry.h"
#include "ui/AnimatedScreen.h"
#include "ui/IntroOutroAnimationState.h"

class GameServerClient;

class MailboxScreen final : public AnimatedScreen {
public:
    static Task<> Show(Ref<GameServerClient> gameServerClient, CancelToken ct = {});  // until the player goes back

    // Raised by the back handler and by a failed load; Show ends with it.
    Event<> OnBackClicked;
    Task<> PreDisposeDestroyAsync() override;
    FIELDS_OF_DERIVED(MailboxScreen, AnimatedScreen, _loadingOverlay, _mailListEntryTemplate, _noMailMessageRoot,
                      _noMailSelectedRoot, _paginationRoot, _dividerRoot, _prevPageClickableAnimState,
                      _nextPageClickableAnimState, _previousPageButton, _nextPageButton, _currentPageText,
                      _currentPageLocalizedFormatted, _mailDisplay, _revealMailListAnimation, _mailsPerPage,
                      _shortDataFormat)

private:
    // A place on the page. The entry is made once in Setup, while ShownMail changes with the page
    // and is empty when the place is hidden.
    struct MailListInstance {
        Ref<MailListEntry> Entry;
        Ref<Mail> ShownMail;
    };
    void Setup(GameServerClient& gameServerClient);
    Task<> Load();
    Task<> Retrieve();
    void UpdateUi(bool isFirst = false);
    void ShowMail(MailListInstance& slot, const Ref<Mail>& mail);
    // Counted from zero, and -1 when there is no mail.
    int LastPage() const;
    void TurnPage(int pages);
    void Select(const Ref<Mail>& mail);
    void MailboxChanged();
    Task<> Delete();
    Task<> Collect();
    // The overlay is not counted: when two scopes overlap, the first to end hides it. _isBusy
    // keeps Delete and Collect from overlapping.
    Scope LoadingScope();

    IntroOutroAnimationState _loadingOverlay;
    Ref<MailListEntry> _mailListEntryTemplate;
    Ref<SceneObject> _noMailMessageRoot, _noMailSelectedRoot, _paginationRoot, _dividerRoot;
    IntroOutroAnimationState _prevPageClickableAnimState, _nextPageClickableAnimState;
    Ref<QvrButtonBase> _previousPageButton, _nextPageButton;
    Ref<Label> _currentPageText;
    Ref<LocalizedString> _currentPageLocalizedFormatted;  // {0} the first, {1} the last, {2} of how many
    Ref<MailDisplay> _mailDisplay;
    Ref<AnimationSequence> _revealMailListAnimation;
    // Must be above zero, as LastPage divides by it. It must also stay the same after Setup, which
    // creates that many slots, because UpdateUi uses it to index them.
    std::int32_t _mailsPerPage = 7;
    LocalizedPointInTimeFormat _shortDataFormat = LocalizedPointInTimeFormat::PresetShort();

    Ref<GameServerClient> _gameServerClient;
    // Empty when nothing is chosen. It survives turning the page, so the open letter need not be
    // among the entries shown.
    Ref<Mail> _selectedMail;
    // Counted from zero; UpdateUi brings it back into range when the number of mails shrinks.
    int _currentPageIndex = 0;
    std::vector<MailListInstance> _mailListInstances;  // one for each place of a page
    bool _isBusy = false;                              // deleting or collecting
    Scope _headerShowRequest;
    Subscription _mailboxChanged, _anyMailChanged;
};
