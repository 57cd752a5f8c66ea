#include "cars/controls/GameplayPointers.h"

#include <algorithm>

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/HitTest.h"

REGISTER_TYPE(UiGameplayInputPointers);

void UiGameplayInputPointers::Update() {
    // A mouse button is a touch as well.
    const auto& touches = Devices::Touches();
    std::erase_if(_activePointers, [&](const std::shared_ptr<GameplayPointer>& pointer) {
        const auto touch = std::ranges::find(touches, pointer->Id, &Touch::id);
        if (touch != touches.end() && touch->phase < TouchPhase::Ended) {
            pointer->ScreenPosition = touch->position;
            return false;
        }
        if (pointer->Receiver) pointer->Receiver->OnGameplayPointerEnd(pointer);
        return true;
    });
    for (const auto& touch : touches)
        if (touch.phase == TouchPhase::Began) TryCreatePointer(touch);
}

void UiGameplayInputPointers::TryCreatePointer(const Touch& touch) {
    if (std::ranges::find(_activePointers, touch.id, &GameplayPointer::Id) != _activePointers.end()) return;
    if (!CanvasGroup::BlocksRaycasts(Owner()) || IsOnOtherInterface(touch.position)) return;
    for (const auto& receiver : _gameplayPointerReceivers) {
        if (!receiver || !receiver->IsActiveAndEnabled() || !receiver->PointerArea().Contains(touch.position)) continue;
        const auto pointer = std::make_shared<GameplayPointer>(touch.id, touch.position, receiver);
        _activePointers.push_back(pointer);
        receiver->OnGameplayPointerStart(pointer);
        return;
    }
}

bool UiGameplayInputPointers::IsOnOtherInterface(Vec2 screenPosition) const {
    return std::ranges::any_of(HitTest::All(screenPosition),
                               [this](const SceneObject* hit) { return !hit->IsChildOf(Owner()); });
}
