// Finds assets by key and keeps each in memory while somebody holds it. A key is a path without ending: "ui/Dialog".
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/assets/AssetSource.h"
#include "engine/core/Task.h"
#include "engine/data/Fields.h"

template<class T>
class HeldAsset;

class Assets {
public:
    // In the background. The most urgent ones come first; BackgroundLoading says how fast.
    template<class T>
    static Task<HeldAsset<T>> Load(std::string key, CancelToken token = {}, int urgency = 0);
    // A hold that one Release gives back.
    template<class T>
    static T& LoadNow(const std::string& key);
    static void Hold(Asset& asset) { ++asset._holders; }  // once more
    static void Release(Asset* asset);
    static bool Exists(std::string_view key);

    // Makes an asset of a kind from its bytes. Content names assets by key alone.
    using Maker = std::function<Asset*(const std::string& key, std::string bytes)>;
    // What takes long to unpack and needs no other asset is made by the thread that reads it, not by the main one.
    enum class MadeBy { MainThread, Reader };
    static bool RegisterKind(std::string kind, Maker maker, MadeBy who = MadeBy::MainThread);
    static bool KnowsKind(std::string_view kind);

    // Newer sources come first.
    static void AddSource(std::shared_ptr<AssetSource> source);
    static void RemoveSource(const AssetSource* source);
    // An asset made by code, e.g. a built-in texture. It is held until Remove.
    static void Add(std::string key, Asset* asset);
    static void Remove(std::string_view key);
    static std::vector<std::string> HeldKeys();  // for leak checks

    // Reads from the sources of now, on any thread.
    static std::function<AssetSource::Found(const std::string& key)> Reader();

private:
    static Asset& Make(const std::string& key, AssetSource::Found found);
    static Asset& HoldNow(const std::string& key);
    static Task<HeldAsset<Asset>> HoldLater(std::string key, CancelToken token, int urgency);
    static Task<> LoadLater(std::string key, int urgency);
    [[noreturn]] static void WrongType(const Asset& asset, const std::type_info& wanted);
};

template<class T>
T& Assets::LoadNow(const std::string& key) {
    Asset& asset = HoldNow(key);
    if (auto* found = dynamic_cast<T*>(&asset)) return *found;
    WrongType(asset, typeid(T));
}

// A key inside a definition or component: the asset loads only when it is asked for.
template<class T>
struct AssetReference {
    std::string Key;

    bool IsSet() const { return !Key.empty(); }
    Task<HeldAsset<T>> Load(CancelToken token = {}) const { return Assets::Load<T>(Key, std::move(token)); }
    T& LoadNow() const { return Assets::LoadNow<T>(Key); }
    friend bool operator==(const AssetReference&, const AssetReference&) = default;
    FIELDS(AssetReference, Key)
};

// An asset that stays loaded while this holds it, or a copy of it. Loading in the background gives one.
template<class T>
class HeldAsset {
public:
    HeldAsset() = default;
    explicit HeldAsset(const std::string& key) {  // none for an empty one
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
        if (!_asset || _asset->Key() != reference.Key) *this = HeldAsset(reference.Key);
    }

private:
    Ref<T> _asset;
};

template<class T>
Task<HeldAsset<T>> Assets::Load(std::string key, CancelToken token, int urgency) {
    const HeldAsset<Asset> asset = co_await HoldLater(std::move(key), std::move(token), urgency);
    if (auto* found = dynamic_cast<T*>(asset.Get())) co_return HeldAsset<T>(*found);
    WrongType(*asset, typeid(T));
}
