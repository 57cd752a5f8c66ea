// Fingers and mouse buttons on the driving controls. Each new one goes to the first control whose part of the screen it
// meets, and stays with it until it is lifted. Buttons of the interface come first: what touches them drives nothing.
#pragma once
#include <memory>
#include <vector>

#include "engine/input/Devices.h"
#include "engine/scene/SceneObject.h"

class GameplayPointerReceiver;

struct GameplayPointer {
    int Id = 0;
    Vec2 ScreenPosition{0};
    Ref<GameplayPointerReceiver> Receiver;
};

class GameplayPointerReceiver : public Component {
public:
    virtual Rect PointerArea() const = 0;  // screen pixels
    virtual void OnGameplayPointerStart(const std::shared_ptr<GameplayPointer>& pointer) = 0;
    virtual void OnGameplayPointerEnd(const std::shared_ptr<GameplayPointer>& pointer) = 0;

protected:
    static Rect RightHalf() {
        return {Devices::ScreenSize().x / 2, 0, Devices::ScreenSize().x, Devices::ScreenSize().y};
    }
    static Rect LeftHalf() { return {0, 0, Devices::ScreenSize().x / 2, Devices::ScreenSize().y}; }
    static float Distance(const Component& graphic, Vec2 screenPosition) {
        return glm::distance(Vec2(graphic.Owner().Position()), screenPosition);
    }
};

class UiGameplayInputPointers final : public Component {
public:
    const std::vector<std::shared_ptr<GameplayPointer>>& ActivePointers() const { return _activePointers; }

    void Update() override;
    FIELDS(UiGameplayInputPointers, _gameplayPointerReceivers)

private:
    void TryCreatePointer(const Touch& touch);
    bool IsOnOtherInterface(Vec2 screenPosition) const;

    std::vector<Ref<GameplayPointerReceiver>> _gameplayPointerReceivers;  // the first that fits gets a pointer
    std::vector<std::shared_ptr<GameplayPointer>> _activePointers;
};
