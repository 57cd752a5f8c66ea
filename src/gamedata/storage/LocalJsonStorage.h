// A folder of JSON documents on this device. "GameplaySettings" is the file GameplaySettings.json; a path may lead into
// sub-folders. A document that cannot be read is set aside and begun anew: it must not stop every later start.
#pragma once
#include <functional>
#include <string>

#include "foundation/D.h"
#include "gamedata/json/JsonSerialisation.h"

template<class T>
class FileHandle;

class LocalJsonStorage {
public:
    static LocalJsonStorage GetRootStorage();       // kept between runs
    static LocalJsonStorage GetRootCacheStorage();  // the system may clear it

    explicit LocalJsonStorage(std::string folder) : _storageRoot(std::move(folder)) {}

    LocalJsonStorage GetSubStorage(std::string_view path) const;  // makes the folder
    const std::string& GetDirectoryInfo() const { return _storageRoot; }
    std::string GetFullFilePath(std::string_view path) const;

    // A missing document is made in memory only: nothing is written until somebody saves it.
    template<class T>
    FileHandle<T> LoadOrCreate(const std::string& path) const {
        return LoadOrCreate<T>(path, [] { return T{}; });
    }
    template<class T>
    FileHandle<T> LoadOrCreate(const std::string& path, std::function<T()> createMethod) const {
        std::optional<T> data;
        Load(path, [&](std::string_view json) { data.emplace(JsonSerialisation::Deserialize<T>(json)); });
        return {data ? std::move(*data) : createMethod(), path, *this};
    }
    template<class T>
    void Save(const T& data, const std::string& path, bool prettyPrint = false) const {
        Write(path, JsonSerialisation::Serialise(data, prettyPrint));
    }
    void Delete(std::string_view path) const;
    void DeleteAll() const;

    // A name from outside, such as a server's, as a part of a path. Throws where it would lead elsewhere.
    static const std::string& CheckedName(const std::string& name);

private:
    void Load(std::string_view path, const std::function<void(std::string_view json)>& read) const;
    void Write(std::string_view path, std::string_view json) const;

    std::string _storageRoot;
};

// One document with the place that it came from.
template<class T>
class FileHandle {
public:
    FileHandle(T data, std::string path, LocalJsonStorage storage)
        : Data(std::move(data)), _path(std::move(path)), _storage(std::move(storage)) {}

    T Data;
    void Save(bool prettyPrint = false) const { _storage.Save(Data, _path, prettyPrint); }
    // For what is no loss: where it cannot be written, it holds until the program ends.
    void TrySave() const {
        try {
            Save();
        } catch (const std::exception&) {
            D::Exception();
        }
    }

private:
    std::string _path;
    LocalJsonStorage _storage;
};
