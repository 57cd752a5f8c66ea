/*
 * Serves text content straight from a folder. The constructor walks the tree once and notes kind
 * and path for each key; listing and lookup use only that map. The text itself is read from the
 * disk on every request, so an edit to a known file shows at the next read, while a file added
 * later is not found.
 */
#include "engine/assets/FolderSource.h"

#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>

#include "engine/assets/Assets.h"

namespace {
class FolderSource final : public AssetSource {
public:
    explicit FolderSource(const std::string& folder) {
        namespace fs = std::filesystem;
        for (const auto& entry : fs::recursive_directory_iterator(folder)) {
            const auto path = entry.path();
            if (!entry.is_regular_file()) continue;
            // "Dialog.template.json" has the stem "Dialog.template": its extension gives the kind
            // "template", its own stem the end of the key. A plain "Dialog.json" gets an empty
            // kind.
            const auto name = path.stem();  // "Dialog.template"
            const std::string kind = path.extension() == ".svg"    ? "sprite"
                                     : path.extension() == ".glsl" ? "shader"
                                     : path.extension() == ".json" && name.has_extension()
                                         ? name.extension().string().substr(1)
                                         : "";
            if (!Assets::KnowsKind(kind)) continue;  // it is cooked before it is read
            // For a file directly in the folder the relative parent is ".", which normalizing
            // removes: "./Dialog" becomes "Dialog".
            const auto key =
                (fs::relative(path.parent_path(), folder) / name.stem()).lexically_normal().generic_string();
            _files[key] = {kind, path.string()};
        }
    }
    std::optional<Found> Read(std::string_view key) const override {
        const auto found = _files.find(key);
        if (found == _files.end()) return std::nullopt;
        std::ifstream file(found->second.second, std::ios::binary);
        return Found{found->second.first, std::string(std::istreambuf_iterator<char>(file), {})};
    }
    bool Has(std::string_view key) const override { return _files.contains(key); }
    std::vector<std::string> Keys() const override {
        std::vector<std::string> keys;
        for (const auto& [key, file] : _files) keys.push_back(key);
        return keys;
    }

private:
    // Kind and path by key. std::less<> allows lookup by string_view.
    std::map<std::string, std::pair<std::string, std::string>, std::less<>> _files;
};
}  // namespace

std::shared_ptr<AssetSource> MakeFolderSource(std::string folder) { return std::make_shared<FolderSource>(folder); }
