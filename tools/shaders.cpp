// shaders CONTENT FOLDER: writes what graphics drivers read of each shader of the game, in all the ways in which it may
// be drawn with. tools/shaders looks at that.
#include <fmt/format.h>

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "engine/assets/Assets.h"
#include "engine/assets/FolderSource.h"
#include "engine/graphics/Shader.h"
#include "engine/graphics/ShaderProgram.h"

static void Write(const ShaderSource& source, const std::filesystem::path& folder) {
    std::string name = source.name;
    std::ranges::replace(name, '/', '.');
    const int mostSettled = source.mostSettled > 0 ? source.mostSettled : -1;
    for (int pass = 0; pass < int(source.passes.size()); ++pass) {
        for (std::uint64_t keywords = 0; keywords < std::uint64_t(1) << source.keywords.size(); ++keywords) {
            for (int settled = -1; settled <= mostSettled; ++settled) {
                const ShaderCode code(source, pass, keywords, settled);
                const auto file = folder / fmt::format("{}.{}.{}.{}", name, source.passes[std::size_t(pass)].name,
                                                       keywords, settled + 1);
                std::ofstream(file.string() + ".vert") << code.vertex;
                std::ofstream(file.string() + ".frag") << code.fragment;
            }
        }
    }
}

int main(int count, char** words) {
    if (count != 3) return 2;
    try {
        const auto content = MakeFolderSource(words[1]);
        Assets::AddSource(content);
        for (const auto& key : content->Keys())
            if (content->Read(key)->kind == "shader") Shader::Get(key);
        for (const auto* shader : Shader::All()) Write(shader->Source(), words[2]);
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
