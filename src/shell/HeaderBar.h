// The bar at the top of the screens: what the player owns, the ways to the store and the mailbox, the way back, and
// room for something of the screen's own.
//
// Screens don't switch its parts. Each says what it wants, and holds that wish while it shows; the newest wish that is
// still held decides. Without any the bar is away.
//
//   _header = HeaderBarShowRequestBuilder::Create().WithStoreButton().AddBackHandler([this] { Leave(); }).ShowScope();
#pragma once
#include "backend/GameServerClient.h"
#include "shell/HeaderBarShowRequestBuilder.h"
#include "shell/MailStatsDisplay.h"
#include "ui/IntroOutroAnimationState.h"
#include "ui/QvrButton.h"
#include "ui/WalletCurrencyDisplay.h"
#include "ui/effects/UiSound.h"

// A component in the bar that wants to know when its place goes.
class IHeaderBarDynamicContent {
public:
    virtual ~IHeaderBarDynamicContent() = default;
    virtual void OnDestroyHeaderBarDynamicContent() = 0;
};

class HeaderBar final : public Component {
public:
    // The app's own one, for the length of a run.
    static HeaderBar* Instance() { return _instance.Get(); }
    static void SetInstance(HeaderBar* instance) { _instance = instance; }

    [[nodiscard]] RuntimeDisposeCallback ShowScope(HeaderBarShowRequestBuilder builder);
    [[nodiscard]] RuntimeDisposeCallback HideScope();
    bool IsShown() const { return Wish() != nullptr; }
    void InvokeBack();  // as a tap on the button, where it shows
    // The button that keys have pressed is gone. They go on to the first of those that are left, or to the way back.
    using FindButtons = std::function<std::vector<Ref<Selectable>>()>;
    static Task<> LeadKeysOn(FindButtons left, CancelToken ct);

    void BindGameServerClient(GameServerClient& gameServerClient);
    void UnbindGameServerClient();

    // A place of its own for a screen, which is destroyed with it. Of several the newest shows.
    class DynamicContentGroup : public Scope {
    public:
        void AddContent(SceneObject& target) { target.SetParent(_root.Get(), false); }
        void AddContent(Component& target) { AddContent(target.Owner()); }

    private:
        friend class HeaderBar;
        DynamicContentGroup(SceneObject& root, Action destroy) : Scope(std::move(destroy)), _root(&root) {}
        Ref<SceneObject> _root;
    };
    DynamicContentGroup CreateDynamicContentGroup();

    void OpenStore(Ref<CurrencyDefinition> highlighted = {});
    Task<> WaitUntilStoreIsClosed(CancelToken ct) const;
    void CloseStore() { _activeStore = {}; }
    void OpenMailbox();
    void CloseMailbox() { _activeMailbox = {}; }

    void ClearAndReset();
    void Awake() override;
    void LateUpdate() override;
    void OnDestroy() override;
    FIELDS(HeaderBar, _storeButton, _mailButton, _backButton, _walletCurrencyDisplay, _dynamicContentRootTemplate,
           _rewardedAdAvailableIndicator, _mailStatsDisplay, _introOutro, _storeButtonIntroOutro, _mailButtonIntroOutro,
           _backButtonIntroOutro, _paymentSound, _titleRoom, _titleEnd)

private:
    struct Request {
        std::optional<HeaderBarShowRequestBuilder> Builder;  // none: the bar is to hide
        bool BackActionConsumed = false;
        Scope BackKey;
        bool HasWayBack() const { return Builder && Builder->BackHandler && !BackActionConsumed; }
    };
    RuntimeDisposeCallback Hold(std::optional<HeaderBarShowRequestBuilder> builder);
    const Request* Wish() const;  // none while the bar is away
    void Refresh();
    void ShowParts();
    Task<> Back();
    void ClickCurrency(const Ref<CurrencyDefinition>& currency);
    void BindGameData(::GameData& gameData);
    void UpdateWallet();
    static void DestroyGroup(const Ref<SceneObject>& root);

    static inline Ref<HeaderBar> _instance;
    Ref<QvrButton> _storeButton, _mailButton, _backButton;
    Ref<WalletCurrencyDisplay> _walletCurrencyDisplay;
    Ref<RectTransform> _dynamicContentRootTemplate;
    Ref<SceneObject> _rewardedAdAvailableIndicator;
    Ref<MailStatsDisplay> _mailStatsDisplay;
    Ref<CueSound> _paymentSound;
    Ref<LayoutElement> _titleRoom;  // as wide as the screen's title wants to be
    Ref<RectTransform> _titleEnd;   // the gap behind it
    IntroOutroAnimationState _introOutro, _storeButtonIntroOutro, _mailButtonIntroOutro, _backButtonIntroOutro;

    Ref<GameServerClient> _gameServerClient;
    Ref<::GameData> _gameData;
    Subscription _gameDataLoaded, _mailboxLoaded, _walletChanged;
    CancelOnDisposeCts _activeStore, _activeMailbox;
    Task<> _store = Finished();                           // the last one that was opened
    std::vector<std::shared_ptr<Request>> _requestStack;  // the newest last
    std::vector<Ref<SceneObject>> _dynamicContentGroups;  // the newest last
};
