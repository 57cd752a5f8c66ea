/*
 * Cooks a content folder into a pack, making again only what differs from the record of the last
 * run. Cook takes a lock on the pack folder, then a Kitchen finds the documents, cooks them on
 * many threads, gathers their assets by key, writes bundles and checks these by loading them. A
 * Dish carries a document through the steps, and mistakes from all steps end in one list. The
 * catalog is published only where no problem is left, while the state for the next run is saved
 * either way.
 */
#include "cooker/Cook.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <mutex>

#include "cooker/AddedEntries.h"
#include "cooker/Checks.h"
#include "cooker/Mistakes.h"
#include "cooker/PackFolder.h"
#include "cooker/Parallel.h"
#include "engine/assets/Assets.h"
#include "engine/assets/TemplateFilling.h"
#include "engine/data/Hash.h"
#include "engine/services/Files.h"
#include "foundation/Scopes.h"
#include "gamedata/GameDatabase.h"

namespace fs = std::filesystem;

namespace cook {
namespace {

// Enough to tell in a later run whether the document can stay: its generator and edition, the hash
// of each input, and the keys that it gave.
struct CookedDocument {
    std::string Path, Generator, Edition;
    std::map<std::string, std::string> Inputs;
    std::vector<std::string> Keys;
    FIELDS(CookedDocument, Path, Generator, Edition, Inputs, Keys)
};

// What the last cooking left: everything that came out well, also where the pack as a whole was refused.
struct LastCooking {
    std::vector<CookedDocument> Documents;
    PackCatalog Catalog;
    std::string Program, Checked;  // who made the last checks, and the catalog that passed them
    FIELDS(LastCooking, Documents, Catalog, Program, Checked)

    static LastCooking Load(const std::string& file) {
        try {
            return FromJson<LastCooking>(Files::Read(file), Style());
        } catch (const std::exception&) {
            return {};  // the first time, or damaged: everything is made anew
        }
    }
    void Save(const std::string& file) const { Files::Save(file, ToJson(*this, Style())); }

private:
    static const JsonStyle& Style() {
        class PlainStyle final : public JsonStyle {};
        static const auto& style = *new PlainStyle;
        return style;
    }
};

// Size and time of change stand in for a hash of the executable, so a rebuilt program normally
// gets another value without being read whole.
std::string ThisProgram() {
    const fs::path program = "/proc/self/exe";
    return fmt::format("{} {}", fs::file_size(program), fs::last_write_time(program).time_since_epoch().count());
}

class Kitchen {
public:
    // Members are initialised in the order of their declaration: _lastFile must come before _last,
    // which is read from it, and _last before _pack, which starts from its catalog.
    Kitchen(std::string contentFolder, const std::string& packFolder, Progress progress)
        : _contentFolder(std::move(contentFolder)),
          _progress(std::move(progress)),
          _lastFile(packFolder + "/cook_state.json"),
          _last(LastCooking::Load(_lastFile)),
          _pack(packFolder, _last.Catalog) {
        // These pointers go into _last.Documents, so _last must not change during the run.
        for (const auto& document : _last.Documents) _lastDocuments[document.Path] = &document;
    }

    Report Run() {
        FindDocuments();
        CookAll();
        auto done = Finish();
        // What an older program made may not suit this one, though nothing else has changed.
        if (std::ranges::any_of(_dishes, &Dish::isOutdated)) {
            // Check marks dishes as outdated, and it runs only where there were no mistakes. So
            // all that is dropped here came from Check, and the second round finds again what
            // still holds. CookAll passes over the dishes that are done and not marked.
            _mistakes.clear();
            CookAll();
            done = Finish();
        }
        _report.cooked = int(std::ranges::count(_dishes, true, &Dish::isNew));
        _report.problems = TellMistakes(_contentFolder, _mistakes, [this](const auto& key) {
            const auto source = _sources.find(key);
            return source == _sources.end() ? "" : source->second.dish->path;
        });
        if (_report.Succeeded()) _pack.Publish(done.Catalog);
        done.Save(_lastFile);
        _pack.RemoveLeftovers(done.Catalog);
        return std::move(_report);
    }

private:
    // A document on its way.
    struct Dish {
        // For a dish that was made now, outputs[i] belongs to record.Keys[i]. For one taken over
        // from the last run, outputs is empty and the record is the old one.
        std::string path;
        const Generator* generator;
        CookedDocument record;
        std::vector<Output> outputs;  // of one that was made now
        bool isDone = false, isNew = false, isOutdated = false;
    };
    struct Source {
        Dish* dish;
        const Output* output;  // none where it is as it was
    };

    void Fail(const std::string& path, const std::string& problem) {
        // CookOne calls this from many threads.
        const std::scoped_lock lock(_mutex);
        _mistakes.push_back({path, problem});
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
        // Folders are listed in no fixed order. Sorting makes it the same in each run which of two
        // documents counts as the first maker of a key. From here on _dishes must not grow or
        // move: threads and _sources hold references into it.
        std::ranges::sort(_dishes, {}, &Dish::path);
        _report.documents = int(_dishes.size());
    }

    std::string InputHash(const std::string& input) {
        {
            const std::scoped_lock lock(_mutex);
            if (const auto known = _inputHashes.find(input); known != _inputHashes.end()) return known->second;
        }
        // Hashed outside the lock, so that threads do not wait for each other's files. Two may
        // hash the same input at once; emplace then keeps the first result. An input is taken to
        // stay the same for the whole run.
        auto hash = Job::InputHash(_contentFolder, input);
        const std::scoped_lock lock(_mutex);
        return _inputHashes.emplace(input, std::move(hash)).first->second;
    }

    bool IsUnchanged(const Dish& dish) {
        const auto last = _lastDocuments.find(dish.path);
        if (last == _lastDocuments.end()) return false;
        // The cheap comparisons come first, and files are hashed only if the generator still fits.
        // The keys must be found in the pack as well, so that a document whose assets are gone
        // from there is cooked again.
        const auto& [path, generator, edition, inputs, keys] = *last->second;
        return generator == dish.generator->name && edition == dish.generator->edition &&
               std::ranges::all_of(inputs, [&](const auto& input) { return InputHash(input.first) == input.second; }) &&
               std::ranges::all_of(keys, [&](const auto& key) { return _pack.Find(key); });
    }

    void CookOne(Dish& dish) {
        if (dish.isDone && !dish.isOutdated) return;
        // The exchange clears the mark and skips the comparison: an outdated dish has unchanged
        // inputs, so IsUnchanged would just take the old result again.
        if (!std::exchange(dish.isOutdated, false) && IsUnchanged(dish)) {
            dish.record = *_lastDocuments.at(dish.path);
            dish.isDone = true;
            return;
        }
        Job job(_contentFolder, dish.path);
        try {
            dish.generator->run(job);
        } catch (const std::exception& error) {
            // A dish that fails before it was ever done has no keys and no isDone. Finish then
            // leaves it out of the records, and the next run tries it again.
            return Fail(dish.path, error.what());
        }
        dish.outputs = std::move(job.Outputs());
        // Inputs are taken after the generator ran, since reading is what adds them.
        dish.record = {dish.path, dish.generator->name, dish.generator->edition, job.Inputs(), {}};
        for (const auto& output : dish.outputs) dish.record.Keys.push_back(output.key);
        dish.isDone = dish.isNew = true;
    }

    void CookAll() {
        std::atomic<int> done = 0;
        // Each thread changes its own dish alone, so dishes need no lock. Progress calls may
        // arrive out of order, as counting and calling are separate steps.
        EachAtOnce(_dishes.size(), [&](std::size_t i) {
            CookOne(_dishes[i]);
            if (_progress) _progress(++done, int(_dishes.size()));
        });
    }

    // Writes what was made, and checks it where that is due.
    LastCooking Finish() {
        GatherAssets();
        std::map<std::string, const Output*> assets;
        for (const auto& [key, source] : _sources) assets[key] = source.output;
        // Program and Checked carry over from the last run unless Check runs. An asset without an
        // output is one that stays as it was.
        LastCooking done{{}, _pack.WriteBundles(assets), _last.Program, _last.Checked};
        // Checks are due when the catalog or the program differs from what last passed, and wait
        // while there are mistakes from cooking or gathering.
        if (_mistakes.empty() && (done.Checked != HashOf(done.Catalog.Write()) || done.Program != ThisProgram())) {
            Check(done.Catalog);
            // After a failed check the empty name matches no program, so the next run checks again
            // even if the catalog is the same, and reads everything.
            done.Program = _mistakes.empty() ? ThisProgram() : "";
            // Check writes references into the catalog, so the hash must be taken after it.
            done.Checked = HashOf(done.Catalog.Write());
        }
        for (const auto& dish : _dishes)
            if (dish.isDone) done.Documents.push_back(dish.record);
        return done;
    }

    void GatherAssets() {
        _sources.clear();
        for (auto& dish : _dishes) {
            for (std::size_t i = 0; i < dish.record.Keys.size(); ++i) {
                const auto& key = dish.record.Keys[i];
                // emplace keeps the first maker. "a.ogg" and "a.wav" both give the key "a": the
                // first stays in _sources, and the second is told as a mistake that names the
                // first.
                const auto [other, isFirst] =
                    _sources.emplace(key, Source{&dish, dish.isNew ? &dish.outputs[i] : nullptr});
                if (!isFirst)
                    Fail(dish.path, "it makes the asset \"" + key + "\", as " + other->second.dish->path + " does");
            }
        }
    }

    // Everything else but texts may name definitions, as in the game: where they are wrong, it would repeat that only.
    bool UseDefinitions(std::vector<Asset*>& held) {
        const auto source = _sources.find(GameDatabase::ContentKey);
        if (source == _sources.end()) return true;
        try {
            held.push_back(&Assets::LoadNow<GameDatabase>(GameDatabase::ContentKey));
            GameDatabase::SetCurrent(static_cast<GameDatabase*>(held.back()));
            return true;
        } catch (const std::exception& error) {
            Fail(source->second.dish->path, error.what());
            return false;
        }
    }

    // Reads everything just as the game will, then asks the rules. What generators made needs that only when it is new
    // or the program is: it knows types otherwise. Notes in the catalog what each asset needs.
    void Check(PackCatalog& catalog) {
        const bool isSameProgram = _last.Program == ThisProgram();
        const auto pack = _pack.Open(catalog);
        Assets::AddSource(pack);
        std::vector<Asset*> held;
        AroundFilling = &FillWithoutRepeats;
        // Runs on every way out, also after an exception. The assets are released before the
        // source that they came from is removed.
        const Scope end([&] {
            AroundFilling = nullptr;
            for (auto* asset : held) Assets::Release(asset);
            Assets::RemoveSource(pack.get());
        });
        const bool hasDefinitions = UseDefinitions(held);
        for (auto& asset : catalog.Assets) {
            auto& dish = *_sources.at(asset.Key).dish;
            // What is skipped keeps the references that its catalog entry already has.
            if (isSameProgram && !dish.generator->isChecked && !dish.isNew) continue;
            try {
                // Everything stays held until the end of Check, because checks go through
                // Assets::HeldKeys to find what to look at.
                held.push_back(&Assets::LoadNow<Asset>(asset.Key));
                asset.References = held.back()->References();
            } catch (const std::exception& error) {
                if (hasDefinitions || asset.Kind == "texts") Fail(dish.path, error.what());
                // This one was taken over, and was read just because the program is another. Run
                // cooks it once more before its mistake counts.
                dish.isOutdated = !dish.isNew && !dish.generator->isChecked;
            }
        }
        Findings findings;
        // The rules are asked only when all that was read did load.
        if (_mistakes.empty()) {
            for (const auto& check : Checks()) check(findings);
        }
        // A finding names an asset, but people need the document that made it. A key that no
        // document made is told as it stands.
        const auto place = [&](const std::string& key) {
            const auto source = _sources.find(key);
            return source == _sources.end() ? key : source->second.dish->path;
        };
        for (const auto& [key, text] : findings.problems) Fail(place(key), text);
    }

    std::string _contentFolder;
    Progress _progress;
    std::string _lastFile;
    LastCooking _last;
    std::map<std::string, const CookedDocument*> _lastDocuments;
    PackFolder _pack;
    std::vector<Dish> _dishes;
    // Points into _dishes and their outputs, so GatherAssets fills it afresh after each round of
    // cooking.
    std::map<std::string, Source> _sources;  // by key
    Report _report;
    std::vector<Mistake> _mistakes;
    // Guards _mistakes and _inputHashes while threads cook.
    std::mutex _mutex;
    std::map<std::string, std::string> _inputHashes;
};

}  // namespace

Report Cook(const std::string& contentFolder, const std::string& packFolder, const Progress& progress) {
    fs::create_directories(packFolder);
    // The lock belongs to the open file, so closing it lets the next one in. O_CLOEXEC keeps a
    // started program from inheriting it and holding it longer.
    const int lock = open((packFolder + "/lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0666);
    const Scope unlock([lock] { close(lock); });
    flock(lock, LOCK_EX);
    // Kitchen reads the saved state when it is constructed, so that has to wait until the lock is
    // held.
    return Kitchen(contentFolder, packFolder, progress).Run();
}

}  // namespace cook
