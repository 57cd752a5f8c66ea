/*
 * Keeps two stacks, one of the kinds of names to show and one of the cameras for them, and in both
 * the newest entry counts. A caller pushes through a scope, and the callback it gets back pops the
 * last entry, whichever scope pushed it. So scopes must end in the reverse order of their opening.
 */
#include "map/PlayerNameOverlaySystem.h"

#include "foundation/InstancingStage.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(PlayerNameOverlaySystem);

PlayerNameOverlaySystem& PlayerNameOverlaySystem::Instance() {
    if (!_instance) {
        _instance = &InstancingStage::InstantiateUi(CommonTemplates::Ui().PlayerNameOverlaySystem.Get());
        _instance->Owner().KeepAcrossScenes();
    }
    return *_instance;
}

RuntimeDisposeCallback PlayerNameOverlaySystem::SetVisibleFlagsScope(PlayerNameOverlayType flags) {
    _requestTypes.push_back(flags);
    return RuntimeDisposeCallback([self = Ref(this)] {
        if (self) self->_requestTypes.pop_back();
    });
}

RuntimeDisposeCallback PlayerNameOverlaySystem::SetOverlayCameraScope(Camera& camera) {
    _overlayCameras.emplace_back(&camera);
    return RuntimeDisposeCallback([self = Ref(this)] {
        if (self) self->_overlayCameras.pop_back();
    });
}

PlayerNameOverlayType PlayerNameOverlaySystem::VisibleOverlayTypes() const {
    // With no scope open, the other players' names are wanted.
    return _requestTypes.empty() ? PlayerNameOverlayType::OtherPlayers : _requestTypes.back();
}

Camera* PlayerNameOverlaySystem::OverlayCamera() const {
    return _overlayCameras.empty() ? Camera::Main() : _overlayCameras.back().Get();
}
