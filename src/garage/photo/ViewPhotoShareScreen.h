// A picture that another player has shared. A newer link takes its place.
#pragma once
#include "backend/GameServerClient.h"
#include "engine/ui/Image.h"
#include "foundation/Scopes.h"
#include "ui/AnimatedScreen.h"
#include "ui/QvrButton.h"

class ViewPhotoShareScreen final : public AnimatedScreen {
public:
    static Task<> Show(Ref<GameServerClient> gameServerClient, std::string photoShareId, CancelToken ct);
    Event<> OnClose;

    void Awake() override;
    Task<> PreDisposeDestroyAsync() override;
    FIELDS_OF_DERIVED(ViewPhotoShareScreen, AnimatedScreen, _closeButton, _sharedByText, _statsViewsText,
                      _statsSharedTimeAgoText, _photoImage, _sharedByFormatted)

private:
    void Setup(const PhotoShareDto& details, Texture& photo);

    static inline Ref<ViewPhotoShareScreen> _activeInstance;
    Ref<QvrButton> _closeButton;
    Ref<Label> _sharedByText, _statsViewsText, _statsSharedTimeAgoText;
    Ref<RawImage> _photoImage;
    Ref<LocalizedString> _sharedByFormatted;
    Scope _backHandler;
};
