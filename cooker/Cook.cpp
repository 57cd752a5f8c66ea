#include "cooker/Cook.h"

#include <fmt/format.h>
#include <algorithm>
#include <atomic>
#include <filesystem>
#include <mutex>
#include <set>
#include <thread>

#include "cooker/Checks.h"
#include "cooker/Generator.h"
#include "engine/data/Hash.h"
#include "engine/services/Files.h"
#include "gamedata/GameDatabase.h"

namespace fs = std::filesystem;

namespace cook {
namespace {

struct CookedDocument {
    std::string Path, Generator;
    int Version = 0;
    std::map<std::string, std::string> Inputs;
    std::vector<std::string> Keys, Owed;
    FIELDS(CookedDocument, Path, Generator, Version, Inputs, Keys, Owed)
};

// What the last cooking left: everything that came out well, also where the pack as a whole was refused.
struct State {
    std::string Program;    // the cooker that checked it
    std::string Published;  // hash of the catalog that passed all checks
    std::vector<CookedDocument> Documents;
    PackCatalog Catalog;
    std::vector<std::string> Owed;  // that checks found
    FIELDS(State, Program, Published, Documents, Catalog, Owed)
};
constexpr auto StateFile = "cook_state.json";
class StateStyle final : public JsonStyle {};

std::string ThisProgram() {
    const fs::path program = "/proc/self/exe";
    return fmt::format("{} {}", fs::file_size(program), fs::last_write_time(program).time_since_epoch().count());
}

// Assets that lie near each other in content/ travel together: "cars/nibbet/body" in the bundle "cars_nibbet".
std::string BundleOf(const std::string& key) {
    const auto first = key.find('/');
    if (first == key.npos) return "root";
    const auto second = key.find('/', first + 1);
    auto name = second == key.npos ? key.substr(0, first) : key.substr(0, second);
    std::ranges::replace(name, '/', '_');
    return name;
}

class Kitchen {
public:
    Kitchen(std::string contentFolder, std::string packFolder)
        : _contentFolder(std::move(contentFolder)), _packFolder(std::move(packFolder)) {
        fs::create_directories(_packFolder);
        LoadState();
    }

    Report Run() {
        FindDocuments();
        CookAll();
        Gather();
        const bool isNews = WriteBundles();
        State next{_last.Program, _last.Published, {}, _catalog, _last.Owed};
        for (const auto& dish : _dishes)
            if (dish.isDone) next.Documents.push_back(dish.record);
        if (_report.Succeeded() &&
            (isNews || next.Published != HashOf(_catalog.Write()) || next.Program != ThisProgram())) {
            next.Owed = Check();
            next.Program = _report.Succeeded() ? ThisProgram() : "";
            next.Catalog = _catalog;
        }
        if (_report.Succeeded()) {
            const auto text = _catalog.Write();
            Publish(text);
            next.Published = HashOf(text);
        }
        for (const auto& document : next.Documents)
            for (const auto& owed : document.Owed) _report.owed.push_back(document.Path + ": " + owed);
        _report.owed.insert(_report.owed.end(), next.Owed.begin(), next.Owed.end());
        JsonOutput state(_style);
        state.Write(next);
        Files::Save(_packFolder + "/" + StateFile, state.Finish());
        RemoveLeftovers();
        return std::move(_report);
    }

private:
    struct Dish {
        std::string path;
        const Generator* generator;
        CookedDocument record;
        std::vector<Output> outputs;  // of one that was made now
        bool isDone = false, isNew = false;
    };
    struct Source {
        const Dish* dish;
        const Output* made;     // now, or
        const PackAsset* kept;  // from the last cooking
    };

    void Fail(const std::string& path, const std::string& problem) {
        const std::scoped_lock lock(_mutex);
        _report.problems.push_back(_contentFolder + "/" + path + ": " + problem);
    }

    void LoadState() {
        try {
            const auto text = Files::Read(_packFolder + "/" + StateFile);
            JsonInput(_style).Read(_last, ParseJson(text));
            _lastPack = std::make_unique<Pack>(_packFolder, _last.Catalog, [this](const PackBundle& bundle) {
                return _packFolder + "/" + bundle.File;
            });
        } catch (const std::exception&) {
            _last = {};  // the first time, or damaged: everything is made anew
            _lastPack = std::make_unique<Pack>(_packFolder, PackCatalog{}, nullptr);
        }
        for (const auto& document : _last.Documents) _lastDocuments[document.Path] = &document;
        for (const auto& asset : _last.Catalog.Assets) _lastAssets[asset.Key] = &asset;
    }

    void FindDocuments() {
        for (const auto& entry : fs::recursive_directory_iterator(_contentFolder)) {
            const auto path = fs::relative(entry.path(), _contentFolder).generic_string();
            if (!entry.is_regular_file() || entry.path().filename().string().starts_with('.') || path.ends_with(".md"))
                continue;
            if (const auto* generator = GeneratorFor(path))
                _dishes.push_back({path, generator, {}, {}});
            else
                Fail(path, "no generator knows such a file");
        }
        std::ranges::sort(_dishes, {}, &Dish::path);
        _report.documents = int(_dishes.size());
    }

    std::string InputHash(const std::string& input) {
        {
            const std::scoped_lock lock(_mutex);
            if (const auto known = _inputHashes.find(input); known != _inputHashes.end()) return known->second;
        }
        auto hash = Job::InputHash(_contentFolder, input);
        const std::scoped_lock lock(_mutex);
        return _inputHashes.emplace(input, std::move(hash)).first->second;
    }

    bool IsUnchanged(const Dish& dish) {
        const auto last = _lastDocuments.find(dish.path);
        if (last == _lastDocuments.end()) return false;
        const auto& [path, generator, version, inputs, keys, owed] = *last->second;
        return generator == dish.generator->name && version == dish.generator->version &&
               std::ranges::all_of(inputs, [&](const auto& input) { return InputHash(input.first) == input.second; }) &&
               std::ranges::all_of(keys, [&](const auto& key) { return IsKept(key); });
    }
    bool IsKept(const std::string& key) const {
        const auto asset = _lastAssets.find(key);
        if (asset == _lastAssets.end()) return false;
        try {
            _lastPack->StoredBytesOf(*asset->second);
            return true;
        } catch (const std::exception&) {
            return false;
        }
    }

    void CookOne(Dish& dish) {
        if (IsUnchanged(dish)) {
            dish.record = *_lastDocuments.at(dish.path);
            dish.isDone = true;
            return;
        }
        Job job(_contentFolder, dish.path);
        try {
            dish.generator->run(job);
        } catch (const std::exception& error) {
            return Fail(dish.path, error.what());
        }
        dish.outputs = std::move(job.Outputs());
        dish.record = {dish.path, dish.generator->name, dish.generator->version, job.Inputs(), {}, job.Owed()};
        for (const auto& output : dish.outputs) dish.record.Keys.push_back(output.key);
        dish.isDone = dish.isNew = true;
    }

    void CookAll() {
        std::atomic<std::size_t> next = 0;
        std::vector<std::jthread> cooks;
        for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i) {
            cooks.emplace_back([&] {
                for (auto at = next++; at < _dishes.size(); at = next++) CookOne(_dishes[at]);
            });
        }
        cooks.clear();
        std::ranges::sort(_report.problems);
        _report.cooked = int(std::ranges::count(_dishes, true, &Dish::isNew));
    }

    void Gather() {
        const auto add = [&](const Dish& dish, const std::string& key, Source source) {
            const auto [other, isFirst] = _sources.emplace(key, source);
            if (!isFirst)
                Fail(dish.path, "it makes the asset \"" + key + "\", as " + other->second.dish->path + " does");
        };
        for (const auto& dish : _dishes) {
            if (!dish.isDone) continue;
            for (const auto& output : dish.outputs) add(dish, output.key, {&dish, &output, nullptr});
            if (dish.isNew) continue;
            for (const auto& key : dish.record.Keys) add(dish, key, {&dish, nullptr, _lastAssets.at(key)});
        }
    }

    // Says whether anything differs from the last time.
    bool WriteBundles() {
        std::map<std::string, std::vector<PackAsset>> bundles;
        for (const auto& [key, source] : _sources) {
            bundles[BundleOf(key)].push_back(source.made ? PackAsset{key,
                                                                     source.made->kind,
                                                                     0,
                                                                     0,
                                                                     std::int64_t(source.made->stored.bytes.size()),
                                                                     source.made->stored.size,
                                                                     HashOf(source.made->stored.bytes),
                                                                     {}}
                                                         : *source.kept);
        }
        for (auto& [name, assets] : bundles) {
            std::string identity;
            std::int64_t size = 0;
            for (auto& asset : assets) {
                asset.Bundle = int(_catalog.Bundles.size());
                asset.Offset = size;
                size += asset.StoredSize;
                identity += asset.Key + '\n' + asset.Hash + '\n';
            }
            const auto file = name + "-" + HashOf(identity).substr(0, 16) + ".bundle";
            const auto known = std::ranges::find(_last.Catalog.Bundles, file, &PackBundle::File);
            _catalog.Bundles.push_back(
                known != _last.Catalog.Bundles.end() && IsWhole(*known) ? *known : WriteBundle(file, assets, size));
            _catalog.Assets.insert(_catalog.Assets.end(), assets.begin(), assets.end());
        }
        std::ranges::sort(_catalog.Assets, {}, &PackAsset::Key);
        return _catalog.Write() != _last.Catalog.Write();
    }
    bool IsWhole(const PackBundle& bundle) const {
        std::error_code error;
        return std::int64_t(fs::file_size(_packFolder + "/" + bundle.File, error)) == bundle.Size && !error;
    }

    PackBundle WriteBundle(const std::string& file, const std::vector<PackAsset>& assets, std::int64_t size) {
        std::string content;
        content.reserve(std::size_t(size));
        for (const auto& asset : assets) {
            const auto& source = _sources.at(asset.Key);
            content +=
                source.made ? std::string_view(source.made->stored.bytes) : _lastPack->StoredBytesOf(*source.kept);
        }
        Files::Save(_packFolder + "/" + file, content);
        return {file, size, HashOf(content)};
    }

    // Everything else may name definitions, as in the game.
    void UseDefinitions(std::vector<Asset*>& held) {
        if (!_sources.contains(GameDatabase::ContentKey)) return;
        try {
            held.push_back(&Assets::LoadNow<GameDatabase>(GameDatabase::ContentKey));
            GameDatabase::SetCurrent(static_cast<GameDatabase*>(held.back()));
        } catch (const std::exception&) {  // said when it is read in its turn
        }
    }

    // Reads every authored document just as the game will, then asks the rules. Gives what they found to be owed.
    std::vector<std::string> Check() {
        const auto pack = std::make_shared<Pack>(
            _packFolder, _catalog, [this](const PackBundle& bundle) { return _packFolder + "/" + bundle.File; });
        Assets::AddSource(pack);
        std::vector<Asset*> held;
        UseDefinitions(held);
        for (const auto& [key, source] : _sources) {
            if (!source.dish->generator->isChecked) continue;
            try {
                held.push_back(&Assets::LoadNow<Asset>(key));
                std::ranges::lower_bound(_catalog.Assets, key, {}, &PackAsset::Key)->References =
                    held.back()->References();
            } catch (const std::exception& error) {
                Fail(source.dish->path, error.what());
            }
        }
        Findings findings;
        if (_report.Succeeded()) {
            for (const auto& check : Checks()) check(findings);
        }
        const auto place = [&](const std::string& key) {
            const auto source = _sources.find(key);
            return source == _sources.end() ? key : source->second.dish->path;
        };
        for (const auto& [key, text] : findings.problems) Fail(place(key), text);
        std::vector<std::string> owed;
        for (const auto& [key, text] : findings.owed) owed.push_back(place(key) + ": " + text);
        for (auto* asset : held) Assets::Release(asset);
        Assets::RemoveSource(pack.get());
        return owed;
    }

    void Publish(const std::string& catalog) {
        for (const auto& [name, content] : {std::pair{PackCatalog::FileName, catalog},
                                            std::pair{PackCatalog::HashFileName, HashOf(catalog) + "\n"}}) {
            const auto path = _packFolder + "/" + std::string(name);
            if (!fs::exists(path) || Files::Read(path) != content) Files::Save(path, content);
        }
    }

    void RemoveLeftovers() const {
        std::set<std::string> used;
        for (const auto& bundle : _catalog.Bundles) used.insert(bundle.File);
        try {
            for (const auto& bundle : Pack::Open(_packFolder)->Catalog().Bundles) used.insert(bundle.File);
        } catch (const PackError&) {  // none was ever published
        }
        for (const auto& entry : fs::directory_iterator(_packFolder)) {
            const auto name = entry.path().filename().string();
            if (name.ends_with(".part") || (name.ends_with(".bundle") && !used.contains(name))) fs::remove(entry);
        }
    }

    std::string _contentFolder, _packFolder;
    StateStyle _style;
    State _last;
    std::unique_ptr<Pack> _lastPack;
    std::map<std::string, const CookedDocument*> _lastDocuments;
    std::map<std::string, const PackAsset*> _lastAssets;

    std::vector<Dish> _dishes;
    std::map<std::string, Source> _sources;  // by key
    PackCatalog _catalog;
    Report _report;
    std::mutex _mutex;
    std::map<std::string, std::string> _inputHashes;
};

}  // namespace

Report Cook(const std::string& contentFolder, const std::string& packFolder) {
    return Kitchen(contentFolder, packFolder).Run();
}

}  // namespace cook
