// A screen that is there while the car stands near a place.
//
//   void Update() override { _screen.ShowNear(_car, Owner().Position(), 12, [this]() -> auto& { return Open(); }); }
//   void OnDisable() override { _screen.Close(); }
#pragma once
#include "cars/CarManager.h"
#include "foundation/DestroyOnDispose.h"
#include "foundation/Scopes.h"

template<class Screen>
class NearbyScreen {
public:
    Scope Change;  // undone as the screen leaves

    const Ref<Screen>& Get() const { return _screen; }  // none while away
    void ShowNear(const Ref<CarManager>& car, Vec3 place, float metres, const auto& open) {
        if (!car || glm::distance(car->Rigidbody().Position(), place) >= metres) return Close();
        if (!_screen) _screen = &open();
    }
    void Close() {
        if (!_screen) return;
        DisposeDestroyAsync(std::exchange(_screen, {})).Forget();
        Change = {};
    }

private:
    Ref<Screen> _screen;
};
