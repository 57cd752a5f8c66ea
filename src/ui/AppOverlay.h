// The views that the app has one of: made from their template when first asked for, and kept across scenes.
#pragma once
#include "engine/frame/App.h"
#include "foundation/InstancingStage.h"

template<class View, class Reference>
View* AppOverlay(Ref<View>& instance, const Reference& original) {
    if (!instance && App::IsPlaying()) {
        auto& view = InstancingStage::InstantiateUi(original.Get());
        view.Owner().KeepAcrossScenes();
        instance = &view;
    }
    return instance.Get();
}
