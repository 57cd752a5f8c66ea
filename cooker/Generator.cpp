/*
 * Keeps the registered generators, picks one for a path, and hands a Job its files while noting
 * what it depended on. Files go into _inputs by path, and patterns with a leading "?" and a hash
 * of the names found. InputHash later works out the same values from the input's name alone, which
 * is how a run sees that something changed. A generator that reads files past its Job leaves that
 * dependency unnoted.
 */
#include "cooker/Generator.h"

#include <fnmatch.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>

#include "engine/data/Hash.h"

namespace fs = std::filesystem;

namespace cook {

// Made on first use, since static initialisers in other files register here in no fixed order.
static std::vector<Generator>& All() {
    static auto& generators = *new std::vector<Generator>;
    return generators;
}
const std::vector<Generator>& Generators() { return All(); }

bool AddGenerator(Generator generator, std::source_location caller) {
    generator.edition += SourcesOf(caller.file_name());
    All().push_back(std::move(generator));
    return true;
}

// "sounds/interface.sounds.json" fits both "*.json" and "*.sounds.json"; the second is longer and
// wins. Between equal lengths the one registered first stays. Without flags "*" also matches "/",
// so patterns reach into subfolders. The pointer holds until another generator is added.
const Generator* GeneratorFor(const std::string& path) {
    const Generator* best = nullptr;
    for (const auto& generator : All()) {
        if (fnmatch(generator.pattern.c_str(), path.c_str(), 0) != 0) continue;
        if (!best || generator.pattern.size() > best->pattern.size()) best = &generator;
    }
    return best;
}

static std::string ReadFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw std::runtime_error("there is no file \"" + path + "\"");
    return {std::istreambuf_iterator<char>(file), {}};
}

static std::vector<std::string> FilesIn(const std::string& folder, const std::string& pattern) {
    std::vector<std::string> files;
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        if (!entry.is_regular_file()) continue;
        auto path = fs::relative(entry.path(), folder).generic_string();
        if (fnmatch(pattern.c_str(), path.c_str(), 0) == 0) files.push_back(std::move(path));
    }
    // Folders are listed in no fixed order, and HashOfNames depends on it.
    std::ranges::sort(files);
    return files;
}

static std::string HashOfNames(const std::vector<std::string>& names) {
    std::string all;
    // The line break keeps "ab", "c" apart from "a", "bc".
    for (const auto& name : names) all += name + '\n';
    return HashOf(all);
}

Job::Job(std::string contentFolder, std::string path)
    : _contentFolder(std::move(contentFolder)), _path(std::move(path)) {
    // The document counts as an input even if its generator never reads it.
    _inputs[_path] = InputHash(_contentFolder, _path);
}

// The second call takes off the kind: "ui/Dialog.template.json" becomes "ui/Dialog". It does
// nothing to "a.ogg", but "a.b.ogg" becomes "a" too.
std::string Job::Key() const { return fs::path(_path).replace_extension().replace_extension().generic_string(); }

std::string Job::Read(const std::string& path) {
    auto text = ReadFile(_contentFolder + "/" + path);
    _inputs[path] = HashOf(text);
    return text;
}

std::vector<std::string> Job::Files(const std::string& pattern) {
    auto files = FilesIn(_contentFolder, pattern);
    _inputs["?" + pattern] = HashOfNames(files);
    return files;
}

std::string Job::InputHash(const std::string& contentFolder, const std::string& input) {
    if (input.starts_with('?')) return HashOfNames(FilesIn(contentFolder, input.substr(1)));
    return fs::exists(contentFolder + "/" + input) ? HashOf(ReadFile(contentFolder + "/" + input)) : "";
}

void Job::Fill(const TypeTable& type, void* value, const std::string& path) {
    const auto text = Read(path);
    try {
        ContentInput().Read(type, value, ParseJson(text, true));
    } catch (const std::exception& error) {
        // The caller already names the job's own document. Another file has to be named here, and
        // OriginOf in Mistakes.cpp finds it by the ".json: " in the text.
        if (path == _path) throw;
        throw std::runtime_error(path + ": " + error.what());
    }
}

void Job::Add(std::string key, std::string kind, std::string bytes) {
    _outputs.push_back({std::move(key), std::move(kind), StoredBytes::Pack(std::move(bytes))});
}

}  // namespace cook
