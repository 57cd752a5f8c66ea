/*
 * Runs the mailbox screen: it loads the mail, shows it in pages beside the selected letter, and
 * lets the player delete a letter or collect its rewards. Show creates the screen and waits for
 * OnBackClicked; Setup builds a fixed set of entries and starts Retrieve, which subscribes to the
 * mailbox once loading has succeeded. From then on, changes of mail, page or selection end in
 * UpdateUi, which refills the same entries from the mailbox. Delete and Collect share _isBusy, so
 * that one cannot start while the other runs.
 */
#include "store/mail/MailboxScreen.h"

#include "backend/GameServerClient.h"
#include "foundation/InstancingStage.h"
#include "foundation/TextFormat.h"
#include "foundation/ui/UiAnimationUtility.h"
#include "gamedata/GameDatabase.h"
#include "shell/HeaderBar.h"
#include "shell/Openers.h"
#include "shell/UiHelper.h"
#include "store/RewardGrant.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(MailboxScreen);

// Enters Show among the openers during static initialisation. The constant exists only to give the
// assignment a place to run, and the comma operator supplies its value.
static const bool IsKnown = (Openers::All().Mailbox = &MailboxScreen::Show, true);

Task<> MailboxScreen::Show(Ref<GameServerClient> gameServerClient, CancelToken ct) {
    // The scope owns the screen, which is therefore disposed of when the wait for the next
    // OnBackClicked ends.
    co_await WithScopes([=](AsyncScopes& scopes) -> Task<> {
        auto& screen = scopes.Add(InstancingStage::InstantiateUi(
            CommonTemplates::Ui().MailboxScreen.Get(), [&](MailboxScreen& copy) { copy.Setup(*gameServerClient); }));
        return screen.OnBackClicked.Next(ct);
    });
}

void MailboxScreen::Setup(GameServerClient& gameServerClient) {
    _gameServerClient = &gameServerClient;
    _mailListEntryTemplate->Owner().SetActive(false);
    _mailDisplay->OnDeleteClicked().Add(this, [this] { Delete().Forget(); });
    _mailDisplay->OnCollectRewardsClicked().Add(this, [this] { Collect().Forget(); });
    for (std::size_t i = 0; i < std::size_t(_mailsPerPage); ++i) {
        auto& entry = InstancingStage::InstantiateUiTemplate(*_mailListEntryTemplate);
        // The index is captured rather than the mail, because ShowMail puts another mail into the
        // slot with each page. Looking the slot up at the click also keeps this valid when
        // push_back moves the elements.
        entry.OnClick.Add(this, [this, i] { Select(_mailListInstances[i].ShownMail); });
        _mailListInstances.push_back({&entry, {}});
    }
    _previousPageButton->OnClick().Add(this, [this] { TurnPage(-1); });
    _nextPageButton->OnClick().Add(this, [this] { TurnPage(1); });
    _headerShowRequest = HeaderBarShowRequestBuilder::Create()
                             .WithStoreButton()
                             .AddBackHandler([this] { OnBackClicked(); })
                             .HidingAnyDynamicContent()
                             .ShowScope();
    PlayIntro();
    // What depends on the mail stays hidden until Retrieve is through; otherwise the message for
    // an empty mailbox could show during loading.
    for (const auto& part : {_noMailMessageRoot, _noMailSelectedRoot, _paginationRoot, _dividerRoot})
        part->SetActive(false);
    _mailDisplay->Owner().SetActive(false);
    for (const auto& slot : _mailListInstances) slot.Entry->Owner().SetActive(false);
    Retrieve().Forget();
}

// The subscriptions end after the base class has finished, so the list still follows changes while
// the screen is closing.
Task<> MailboxScreen::PreDisposeDestroyAsync() {
    _headerShowRequest.Dispose();
    co_await AnimatedScreen::PreDisposeDestroyAsync();
    _mailboxChanged.End(), _anyMailChanged.End();
}

Scope MailboxScreen::LoadingScope() {
    _loadingOverlay.SetState(true);
    // The scope can outlive the screen, as Collect hands it to the reward presentation, so the
    // reference is tested on release.
    return Scope([screen = Ref(this)] {
        if (screen) screen->_loadingOverlay.SetState(false);
    });
}

Task<> MailboxScreen::Load() {
    _loadingOverlay.InitToState(true);
    const auto loading = LoadingScope();
    co_await CtsUtility::AttachExternalOnDestroyCt(_gameServerClient->RetrieveAllMail(), *this);
}

Task<> MailboxScreen::Retrieve() {
    // If loading fails, the screen closes itself before it has subscribed to anything.
    if (!co_await UiHelper::TryOrTell(Load(), DestroyToken())) co_return OnBackClicked();
    auto& mailbox = _gameServerClient->Mailbox();
    _mailboxChanged = mailbox.Changed.Subscribe([this](const auto&) { MailboxChanged(); });
    _anyMailChanged = mailbox.AnyMailChanged.Subscribe([this](const auto&) { UpdateUi(); });
    _dividerRoot->SetActive(true);
    // The first drawing puts the page buttons into their state with InitToState; later ones use
    // SetState.
    UpdateUi(true);
    // A lone letter is opened at once, which also marks it as read.
    if (mailbox.RetrievedMails().size() == 1) Select(mailbox.RetrievedMails().front());
    UiAnimationUtility::QueueIntroAnimation(Owner(), *_revealMailListAnimation);
}

// ---------------------------------------------------------------------------------------------------------------------
// The list

int MailboxScreen::LastPage() const {
    // Rounds up, then makes the index start at zero. With 7 to a page, 7 mails give 13 / 7 - 1 = 0
    // and 8 give 14 / 7 - 1 = 1. An empty mailbox gives 6 / 7 - 1 = -1, which callers have to
    // allow for.
    return (int(_gameServerClient->Mailbox().RetrievedMails().size()) + _mailsPerPage - 1) / _mailsPerPage - 1;
}

void MailboxScreen::UpdateUi(bool isFirst) {
    const auto& mails = _gameServerClient->Mailbox().RetrievedMails();
    // A deletion can leave the index past the end: with 8 mails on page 1, losing one brings the
    // last page, and so the index, to 0. The outer max lifts the -1 of an empty mailbox.
    _currentPageIndex = std::max(0, std::min(_currentPageIndex, LastPage()));
    const auto show = [&](IntroOutroAnimationState& button, bool isUsable) {
        isFirst ? button.InitToState(isUsable) : button.SetState(isUsable);
    };
    show(_nextPageClickableAnimState, _currentPageIndex < LastPage());
    show(_prevPageClickableAnimState, _currentPageIndex > 0);

    const int first = _currentPageIndex * _mailsPerPage, count = int(mails.size());
    _paginationRoot->SetActive(count > 0);
    _noMailMessageRoot->SetActive(count == 0);
    // For example, page 1 of 10 mails at 7 to a page has first = 7 and shows 8, 10 and 10: the
    // last number is cut to the count.
    _currentPageText->SetText(
        FormatText(TextOf(_currentPageLocalizedFormatted), first + 1, std::min(first + _mailsPerPage, count), count));
    for (int i = 0; i < _mailsPerPage; ++i)
        ShowMail(_mailListInstances[std::size_t(i)], first + i < count ? mails[std::size_t(first + i)] : Ref<Mail>());

    _noMailSelectedRoot->SetActive(!_selectedMail && count > 0);
    _mailDisplay->Owner().SetActive(bool(_selectedMail));
    if (_selectedMail) _mailDisplay->Setup(_selectedMail);
}

void MailboxScreen::ShowMail(MailListInstance& slot, const Ref<Mail>& mail) {
    // Stored before the test for an empty mail, so that a hidden slot does not keep its former
    // letter, which Collect would otherwise still find.
    slot.ShownMail = mail;
    slot.Entry->Owner().SetActive(bool(mail));
    if (!mail) return;
    slot.Entry->SetSubject(mail->Subject());
    slot.Entry->SetDate(GameDatabase::First<CommonLocalization>().DateAndTime.LocalizePointInTime(mail->ReceivedAt(),
                                                                                                  _shortDataFormat));
    slot.Entry->SetIsRead(mail->Read());
    slot.Entry->SetHasRewardsToCollect(mail->RewardsAwaitingCollection());
    slot.Entry->SetSelected(mail == _selectedMail);
}

void MailboxScreen::TurnPage(int pages) {
    // The inner max keeps the upper bound from falling to -1 in an empty mailbox, as std::clamp
    // requires the bounds to be in order.
    const int page = std::clamp(_currentPageIndex + pages, 0, std::max(0, LastPage()));
    // At either end the clamped page equals the old one, and nothing is redrawn or animated.
    if (page == std::exchange(_currentPageIndex, page)) return;
    UpdateUi();
    UiAnimationUtility::QueueIntroAnimation(Owner(), *_revealMailListAnimation);
}

void MailboxScreen::Select(const Ref<Mail>& mail) {
    if (mail == _selectedMail) return;
    _selectedMail = mail;
    // The selection is already stored here, so a change raised by the marking finds the new letter
    // selected. The screen does not wait for the server.
    if (mail) _gameServerClient->MarkAsRead(mail).Forget();
    UpdateUi();
}

void MailboxScreen::MailboxChanged() {
    // A letter that has left the mailbox must not stay selected, or the display would go on
    // showing it.
    if (std::ranges::count(_gameServerClient->Mailbox().RetrievedMails(), _selectedMail) == 0) _selectedMail = {};
    UpdateUi();
}

// ---------------------------------------------------------------------------------------------------------------------
// What the player does with a letter: one thing at a time, and to its end, also when the player leaves

Task<> MailboxScreen::Delete() {
    // The exchange comes last on purpose: a return for want of a selection must not leave _isBusy
    // set.
    if (!_selectedMail || std::exchange(_isBusy, true)) co_return;
    const auto deletion = _gameServerClient->DeleteMail(_selectedMail);
    {
        // This inner block takes the overlay away before the outcome goes to UiHelper::Attempt.
        const auto loading = LoadingScope();
        co_await deletion.Ended();
    }
    _isBusy = false;
    co_await UiHelper::Attempt(deletion);
}

Task<> MailboxScreen::Collect() {
    if (!_selectedMail || !_selectedMail->RewardsAwaitingCollection() || std::exchange(_isBusy, true)) co_return;
    const auto& gameData = _gameServerClient->GameData();
    // Held in a local, so that the stages and the presenter get the same car.
    const Ref<Car> car = gameData.ActiveCar();
    const auto stages =
        RewardStageInput::GenerateStagesFromUnappliedRewards(_selectedMail->AttachedRewards(), gameData, car);
    // The collecting function holds the client and the mail themselves instead of the screen, so
    // it does not depend on the screen still being there. The last function gives an empty scope
    // once the screen is gone.
    const bool isCollected = co_await RewardGrant::PresentOrTell(
        RewardPresenterScreenBuilder::Create(gameData, stages).WithCarContext(car),
        [client = _gameServerClient, mail = _selectedMail] { return client->CollectMailReward(mail); }, {},
        [screen = Ref(this)] { return screen ? screen->LoadingScope() : Scope(); });
    _isBusy = false;
    // Only letters on the current page count, since the slots hold no others.
    const auto letters = [this] {
        std::vector<Ref<Selectable>> gifts;
        for (const auto& slot : _mailListInstances)
            if (slot.ShownMail && slot.ShownMail->RewardsAwaitingCollection())
                gifts.emplace_back(slot.Entry->Owner().GetComponent<Selectable>());
        return gifts;
    };
    if (isCollected) co_await HeaderBar::LeadKeysOn(letters, DestroyToken());
}
