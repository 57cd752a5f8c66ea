// An asset that stays loaded while this holds it.
#pragma once
#include "engine/assets/Assets.h"

template<class T>
class HeldAsset {
public:
    HeldAsset() = default;
    explicit HeldAsset(const std::string& key) { Set({key}); }
    HeldAsset(const HeldAsset&) {}  // a copy of its owner begins with nothing
    HeldAsset& operator=(const HeldAsset&) { return *this; }
    ~HeldAsset() { Set({}); }

    T* Get() const { return _asset.Get(); }
    T* operator->() const { return Get(); }
    void Set(const AssetReference<T>& reference) {
        if (_asset && reference.Key == _key) return;
        if (_asset) Assets::Release(_asset.Get());
        _key = reference.Key;
        _asset = reference.IsSet() ? &reference.LoadNow() : nullptr;
    }

private:
    std::string _key;
    Ref<T> _asset;
};
