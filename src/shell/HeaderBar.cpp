/*
 * Runs the bar at the top of the screen by a stack of requests, of which the newest decides: it
 * either shows the bar with chosen buttons or hides it. Screens hold a request through the
 * callback they get and end it by disposing of that. Refresh reacts to each change of the stack or
 * of the content groups, while the animated parts are brought up to date once a frame from
 * LateUpdate. A bound game server client feeds the wallet and mail displays, and store and mailbox
 * open only while there is one.
 */
#include "shell/HeaderBar.h"

#include "engine/controls/Focus.h"
#include "engine/controls/Selectable.h"
#include "engine/core/Waits.h"
#include "foundation/InstancingStage.h"
#include "shell/HeaderTitle.h"
#include "shell/Openers.h"
#include "ui/GlobalBack.h"

REGISTER_TYPE(HeaderBar);

RuntimeDisposeCallback HeaderBarShowRequestBuilder::ShowScope() const {
    auto* bar = HeaderBar::Instance();
    return bar ? bar->ShowScope(*this) : RuntimeDisposeCallback();
}

void HeaderBar::Awake() {
    // The template serves only to be cloned by CreateDynamicContentGroup, so it stays inactive
    // itself.
    _dynamicContentRootTemplate->Owner().SetActive(false);
    _backButton->OnClick().Add(this, [this] { Back().Forget(); });
    _storeButton->OnClick().Add(this, [this] { OpenStore(); });
    _mailButton->OnClick().Add(this, [this] { OpenMailbox(); });
    _walletCurrencyDisplay->OnCurrencyClick.Add(this, [this](const auto& currency) { ClickCurrency(currency); });
    ClearAndReset();
}

void HeaderBar::OnDestroy() {
    CloseStore();
    CloseMailbox();
    UnbindGameServerClient();
}

void HeaderBar::ClearAndReset() {
    // The list is emptied before its groups are destroyed, so callbacks of their content cannot
    // disturb the loop. Callbacks that screens still hold will find their request gone and leave
    // the bar as it is.
    for (const auto& root : std::exchange(_dynamicContentGroups, {})) DestroyGroup(root);
    _requestStack.clear();
    UnbindGameServerClient();
    CloseStore();
    CloseMailbox();
    for (auto* part : {&_introOutro, &_backButtonIntroOutro, &_storeButtonIntroOutro, &_mailButtonIntroOutro})
        part->InitToState(false);
}

void HeaderBar::LateUpdate() {
    ShowParts();
    constexpr float fromBack = 16, readable = 0.5f;
    const float title = HeaderTitle::WantedWidth();
    // A title 200 wide asks for 216 and accepts 116, so it gives way to its neighbours down to
    // half its width.
    _titleRoom->SetPreferred(0, fromBack + title);
    _titleRoom->SetMin(0, fromBack + title * readable);
    HeaderTitle::SetEnd(IsShown() ? std::optional(_titleEnd->WorldCorners()[3].x) : std::nullopt);
}

// ---------------------------------------------------------------------------------------------------------------------
// Wishes

RuntimeDisposeCallback HeaderBar::ShowScope(HeaderBarShowRequestBuilder builder) { return Hold(std::move(builder)); }
RuntimeDisposeCallback HeaderBar::HideScope() { return Hold(std::nullopt); }

// An empty builder is a wish to hide. The returned callback removes exactly this request, wherever
// it lies in the stack, so scopes may end in any order.
RuntimeDisposeCallback HeaderBar::Hold(std::optional<HeaderBarShowRequestBuilder> builder) {
    const auto request = std::make_shared<Request>(std::move(builder));
    _requestStack.push_back(request);
    // A way back that was taken still keeps the key from those behind it.
    if (request->Builder && request->Builder->BackHandler)
        request->BackKey =
            GlobalBack::BackHandlerScope([bar = Ref(this), wish = request.get()] { return bar && bar->Wish() == wish; },
                                         [bar = Ref(this)] { bar->_backButton->OnClick()(); });
    Refresh();
    return RuntimeDisposeCallback([bar = Ref(this), request] {
        // The back key is released even if the bar is gone. Refresh is needed only if the request
        // was still in the stack, which it is not after ClearAndReset.
        request->BackKey.Dispose();
        if (bar && std::erase(bar->_requestStack, request) > 0) bar->Refresh();
    });
}

// Null if the stack is empty or if its top is a wish to hide, which thus covers every request
// below it until it ends.
const HeaderBar::Request* HeaderBar::Wish() const {
    return _requestStack.empty() || !_requestStack.back()->Builder ? nullptr : _requestStack.back().get();
}

void HeaderBar::Refresh() {
    // Groups whose root is gone are dropped first, because back() below must be a living one. Only
    // the newest group is active, and the older ones come back as newer ones go.
    std::erase_if(_dynamicContentGroups, [](const auto& root) { return !root; });
    const auto* wish = Wish();
    for (const auto& root : _dynamicContentGroups)
        root->SetActive(root == _dynamicContentGroups.back() && !(wish && wish->Builder->HideDynamicContent));
}

// Once a frame: between two screens the wish of what lies below them counts for a moment, and would flash.
void HeaderBar::ShowParts() {
    const auto* wish = Wish();
    // What fades in takes its place at once, beside what is there from the first frame on.
    const auto show = [](IntroOutroAnimationState& state, const Ref<QvrButton>& button, bool isWanted) {
        if (isWanted) button->Owner().SetActive(true);
        state.SetState(isWanted);
    };
    // Without a wish the buttons keep their state while the bar as a whole goes out.
    if (wish) {
        show(_storeButtonIntroOutro, _storeButton, wish->Builder->StoreButtonEnabled && _gameServerClient);
        show(_mailButtonIntroOutro, _mailButton, wish->Builder->MailButtonEnabled && _gameServerClient);
        show(_backButtonIntroOutro, _backButton, wish->HasWayBack());
    }
    _introOutro.SetState(wish != nullptr);
}

Task<> HeaderBar::Back() {
    if (!Wish() || !Wish()->HasWayBack()) co_return;
    // The shared pointer keeps the request and its handler alive through the wait, during which
    // the screen may end its scope. An ignored step back leaves the request unconsumed, and the
    // bar itself may be gone by the time the handler returns.
    const auto request = _requestStack.back();
    if (co_await request->Builder->BackHandler() == BackAction::Ignored) co_return;
    request->BackActionConsumed = true;
    if (IsAlive()) Refresh();
}

void HeaderBar::InvokeBack() {
    if (_backButton->Owner().ActiveInHierarchy()) _backButton->OnClick()();
}

Task<> HeaderBar::LeadKeysOn(FindButtons left, CancelToken ct) {
    constexpr double untilKeysAreBack = 0.3;  // seconds
    // Unscaled time runs on even when the game's clock is slowed or stopped. The buttons are asked
    // for only after the delay, so those are found that are left by then; if none can be used, the
    // back button gets the focus.
    co_await Delay(untilKeysAreBack, Clock::Unscaled, ct);
    if (!Focus::IsShown() || !_instance) co_return;
    const auto buttons = left();
    const auto next = std::ranges::find_if(buttons, [](const auto& button) { return button->IsActiveAndEnabled(); });
    Focus::LeadTo(next == buttons.end() ? *_instance->_backButton->WrappedButton : **next);
}

// ---------------------------------------------------------------------------------------------------------------------
// The player

void HeaderBar::BindGameServerClient(GameServerClient& gameServerClient) {
    // Ends the subscriptions to the former client first, so that its events no longer reach the
    // displays.
    UnbindGameServerClient();
    _gameServerClient = &gameServerClient;
    _gameDataLoaded = gameServerClient.OnGameDataLoaded.Subscribe([this](const auto& data) { BindGameData(*data); });
    _mailboxLoaded =
        gameServerClient.OnMailboxLoaded.Subscribe([this](const auto& mailbox) { _mailStatsDisplay->Setup(*mailbox); });
    // A client that already has a session may have sent its loaded events before the subscriptions
    // above, so its data is taken over directly.
    if (gameServerClient.HasSession()) {
        BindGameData(gameServerClient.GameData());
        _mailStatsDisplay->Setup(gameServerClient.Mailbox());
    }
    Refresh();
}

void HeaderBar::UnbindGameServerClient() {
    _gameDataLoaded.End(), _mailboxLoaded.End(), _walletChanged.End();
    _gameServerClient = {};
    _gameData = {};
    // The display is tested because this also runs from OnDestroy, when it may already be gone.
    if (_mailStatsDisplay) _mailStatsDisplay->CleanUp();
    Refresh();
}

void HeaderBar::BindGameData(::GameData& gameData) {
    _gameData = &gameData;
    _walletChanged = gameData.Wallet().OnChange.Subscribe([this] {
        // The display still holds the old amounts, so they must be read before UpdateWallet
        // replaces them. From 500 to 300 the new wallet falls 200 short of the old one and the
        // sound plays; from 500 to 700 nothing is short.
        const CurrencyBundle before = _walletCurrencyDisplay->CurrencyBundle();
        const bool hasPaid = !_gameData->Wallet().CurrencyBundle().CalculateShortfall(before).IsEmptyOrZero();
        if (hasPaid) _paymentSound->Play();
        UpdateWallet();
    });
    UpdateWallet();
    Refresh();
}

void HeaderBar::UpdateWallet() {
    const auto& wallet = _gameData->Wallet();
    _walletCurrencyDisplay->SetCurrencyBundle(wallet.CurrencyBundle());
    _rewardedAdAvailableIndicator->SetActive(wallet.CanSkipTimerWithAd());
}

// ---------------------------------------------------------------------------------------------------------------------
// Store and mailbox

void HeaderBar::ClickCurrency(const Ref<CurrencyDefinition>& currency) {
    // A request's own handler takes the click in place of the store. While no request shows the
    // bar, clicks are dropped.
    if (!Wish()) return;
    if (const auto& handler = Wish()->Builder->WalletClickHandler)
        handler(currency);
    else
        OpenStore(currency);
}

void HeaderBar::OpenStore(Ref<CurrencyDefinition> highlighted) {
    const auto& store = Openers::All().Store;
    if (!store || !_gameServerClient) return;
    // The token is linked to the bar's destruction, so the store does not outlive it. The task is
    // kept for WaitUntilStoreIsClosed.
    _store = store(_gameServerClient, highlighted, CtsUtility::CreateLinkedCt(DestroyToken(), _activeStore));
    _store.Forget();
}
// One may have taken the place of another.
Task<> HeaderBar::WaitUntilStoreIsClosed(CancelToken ct) const {
    // _store is read afresh at each check, and the wait also ends once the bar is gone.
    return WaitWhile([bar = Ref(this)] { return bar && !bar->_store.IsDone(); }, std::move(ct));
}
void HeaderBar::OpenMailbox() {
    const auto& mailbox = Openers::All().Mailbox;
    if (mailbox && _gameServerClient)
        mailbox(_gameServerClient, CtsUtility::CreateLinkedCt(DestroyToken(), _activeMailbox)).Forget();
}

// ---------------------------------------------------------------------------------------------------------------------
// What screens put in

HeaderBar::DynamicContentGroup HeaderBar::CreateDynamicContentGroup() {
    const auto& original = _dynamicContentRootTemplate->Owner();
    auto& root = InstancingStage::InstantiateUiTemplate(original);
    // The clone takes the template's place among its siblings. Being last in the list, it becomes
    // the active group at the next Refresh.
    root.SetSiblingIndex(original.SiblingIndex());
    _dynamicContentGroups.emplace_back(&root);
    Refresh();
    return {root, [bar = Ref(this), root = Ref(&root)] {
                DestroyGroup(root);
                if (bar) bar->Refresh();
            }};
}

void HeaderBar::DestroyGroup(const Ref<SceneObject>& root) {
    if (!root) return;
    // Content is told while its objects still exist, so it can let go of them before the root is
    // destroyed.
    for (auto* content : root->GetAllInChildren<IHeaderBarDynamicContent>(true))
        content->OnDestroyHeaderBarDynamicContent();
    Destroy(root.Get());
}
