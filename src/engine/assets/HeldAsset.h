// An asset that stays loaded while this holds it, or a copy of it. Loading in the background gives one.
#pragma once
#include "engine/assets/Assets.h"

// Ties a hold on an asset to the lifetime of a value: a copy takes another hold, a move passes it
// on, the destructor gives it back. Assignment takes its argument by value and swaps, so the old
// hold goes with the argument.
template<class T>
class HeldAsset {
public:
    HeldAsset() = default;
    explicit HeldAsset(const std::string& key) {  // none for an empty one
        // No Hold here, unlike below: the destructor gives back the one that comes with LoadNow.
        if (!key.empty()) _asset = &Assets::LoadNow<T>(key);
    }
    explicit HeldAsset(T& loaded) : _asset(&loaded) { Assets::Hold(loaded); }
    HeldAsset(const HeldAsset& other) : _asset(other._asset) {
        if (_asset) Assets::Hold(*_asset);
    }
    HeldAsset(HeldAsset&& other) noexcept : _asset(std::exchange(other._asset, nullptr)) {}
    HeldAsset& operator=(HeldAsset other) noexcept {
        std::swap(_asset, other._asset);
        return *this;
    }
    ~HeldAsset() { Assets::Release(_asset.Get()); }

    T* Get() const { return _asset.Get(); }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get(); }
    friend bool operator==(const HeldAsset&, const HeldAsset&) = default;

    void Set(const AssetReference<T>& reference) {
        // The new asset is loaded before the old one is released, so a failed load leaves the old
        // one in place.
        if (!_asset || _asset->Key() != reference.Key) *this = HeldAsset(reference.Key);
    }

private:
    Ref<T> _asset;
};

template<class T>
Task<HeldAsset<T>> Assets::Load(std::string key, CancelToken token, int urgency) {
    const HeldAsset<Asset> asset = co_await HoldLater(std::move(key), std::move(token), urgency);
    // The typed hold is taken while `asset` still has its own.
    if (auto* found = dynamic_cast<T*>(asset.Get())) co_return HeldAsset<T>(*found);
    WrongType(*asset, typeid(T));
}
