// A picture that another player has shared. A newer link takes its place.
#pragma once
#include "backend/GameServerClient.h"
#include "engine/ui/Image.h"
#include "foundation/Scopes.h"
#include "garage/SharedThingScreen.h"
#include "ui/QvrButton.h"

class ViewPhotoShareScreen final : public SharedThingScreen {
public:
    static Task<> Show(Ref<GameServerClient> gameServerClient, std::string photoShareId, CancelToken ct);
    // The photo is handed on by address, so the caller has to keep it alive as long as the screen
    // shows it.
    static ViewPhotoShareScreen& Instantiate(const PhotoShareDto& details, Texture& photo);
    Event<> OnClose;

    void Awake() override;
    FIELDS_OF_DERIVED(ViewPhotoShareScreen, SharedThingScreen, _closeButton, _photoImage)

private:
    void Setup(const PhotoShareDto& details, Texture& photo);

    // Static, so that a later call of Show can find the screen an earlier one opened and raise its
    // OnClose.
    static inline Ref<ViewPhotoShareScreen> _activeInstance;
    Ref<QvrButton> _closeButton;
    Ref<RawImage> _photoImage;
};
