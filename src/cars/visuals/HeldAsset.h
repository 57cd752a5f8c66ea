// An asset that a part of a car shows at the moment. It is held while it does.
#pragma once
#include "engine/assets/Assets.h"

template<class T>
class HeldAsset {
public:
    HeldAsset() = default;
    HeldAsset(const HeldAsset&) {}  // a copy of a car begins with nothing
    HeldAsset& operator=(const HeldAsset&) { return *this; }
    ~HeldAsset() { Set({}); }

    T* Get() const { return _asset.Get(); }
    void Set(const AssetReference<T>& reference) {
        if (reference.Key == _key) return;
        if (_asset) Assets::Release(_asset.Get());
        _key = reference.Key;
        _asset = reference.IsSet() ? &reference.LoadNow() : nullptr;
    }

private:
    std::string _key;
    Ref<T> _asset;
};
