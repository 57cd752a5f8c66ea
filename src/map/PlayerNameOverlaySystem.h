// The names over the cars. Each car gets a tag when it is spawned; which of them show is decided by whoever asked last.
#pragma once
#include "cars/CarManager.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "foundation/Scopes.h"

class PlayerNameOverlay;

enum class PlayerNameOverlayType { None = 0, LocalPlayer = 1, OtherPlayers = 2, All = -1 };

class PlayerNameOverlaySystem final : public Component {
public:
    static PlayerNameOverlaySystem& Instance();  // made when first asked for

    RuntimeDisposeCallback SetVisibleFlagsScope(PlayerNameOverlayType flags);
    RuntimeDisposeCallback SetOverlayCameraScope(Camera& camera);
    PlayerNameOverlayType VisibleOverlayTypes() const;  // the other players, where nobody asks for anything
    Camera* OverlayCamera() const;
    // What the tags are drawn on: CanvasRenderer::DrawInto puts it into the picture of the overlay camera.
    const ::Canvas& Canvas() const { return *_canvas; }

    PlayerNameOverlay& CreateOverlay(const std::shared_ptr<CarDriver>& carDriver, const Ref<CarManager>& carManager);
    FIELDS(PlayerNameOverlaySystem, _canvas)

private:
    static inline Ref<PlayerNameOverlaySystem> _instance;
    Ref<::Canvas> _canvas;
    std::vector<std::shared_ptr<PlayerNameOverlayType>> _requestTypes;  // the newest last
    std::vector<std::shared_ptr<Ref<Camera>>> _overlayCameras;
};
