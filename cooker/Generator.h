// Makes assets out of the documents in content/. Each kind of document has one, which registers itself:
//
//   static const bool Known = AddGenerator({"sounds", "*.sounds.json", [](Job& job) {
//       for (const auto& [name, recipe] : job.Document<std::map<std::string, SoundRecipe>>())
//           job.Add("sounds/" + name, "sound", AudioClip::WriteWave(MakeSound(recipe)));
//   }});
//
// Generators run on many threads at once. A document is cooked again when it, a file that was read for it or the
// generator's sources change.
#pragma once
#include <functional>
#include <map>
#include <source_location>
#include <string>
#include <vector>

#include "engine/assets/Content.h"
#include "engine/assets/Pack.h"

namespace cook {

struct Generator {
    std::string name;
    std::string pattern;  // of paths in content/; "*" stands for anything. Where several fit, the longest one counts.
    std::function<void(class Job&)> run;
    bool isChecked = false;  // what it makes may name other assets: it is read again whenever anything changed
    std::string edition;     // another one cooks everything anew; AddGenerator adds the hash of its caller's sources
};
bool AddGenerator(Generator generator, std::source_location caller = std::source_location::current());
const Generator* GeneratorFor(const std::string& path);
const std::vector<Generator>& Generators();

// A hash of all that the work of a source of the cooker depends on, "cooker/races/Track.cpp": the build makes it.
std::string SourcesOf(std::string_view file);

struct Output {
    std::string key, kind;
    StoredBytes stored;
};

// One document on its way.
class Job {
public:
    Job(std::string contentFolder, std::string path);

    const std::string& ContentFolder() const { return _contentFolder; }
    const std::string& Path() const { return _path; }  // "sounds/interface.sounds.json"
    std::string Key() const;                           // "sounds/interface"
    std::string Read() { return Read(_path); }
    std::string Read(const std::string& path);                   // any file in content/
    std::vector<std::string> Files(const std::string& pattern);  // in order

    // As its type describes it; a mistake names the field.
    template<class T>
    T Document() {
        return Document<T>(_path);
    }
    template<class T>
    T Document(const std::string& path) {
        T value{};
        Fill(TableOf<T>(), &value, path);
        return value;
    }

    void Add(std::string key, std::string kind, std::string bytes);

    // What it depends on: files with their hashes, patterns with the hash of the names they gave.
    const std::map<std::string, std::string>& Inputs() const { return _inputs; }
    static std::string InputHash(const std::string& contentFolder, const std::string& input);
    std::vector<Output>& Outputs() { return _outputs; }

private:
    void Fill(const TypeTable& type, void* value, const std::string& path);
    std::string _contentFolder, _path;
    std::map<std::string, std::string> _inputs;
    std::vector<Output> _outputs;
};

}  // namespace cook
