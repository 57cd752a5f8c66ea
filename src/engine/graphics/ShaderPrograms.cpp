#include "engine/graphics/ShaderPrograms.h"

#include <stdexcept>

#include "engine/core/Log.h"
#include "engine/graphics/RenderQuality.h"

static const PropertyId LowQuality = RenderQuality::LowKeyword;

ShaderProgram* ShaderPrograms::For(const Material& material, int pass) {
    auto& shader = material.GetShader();
    const auto& source = shader.Source();
    std::uint64_t on = 0;
    for (std::size_t i = 0; i < source.keywords.size(); ++i) {
        const auto keyword = source.keywords[i];
        const bool isOn = keyword == LowQuality ? RenderQuality::IsLow() : material.HasKeyword(keyword);
        if (isOn) on |= std::uint64_t(1) << i;
    }
    if (!shader.OnDevice) shader.OnDevice = std::make_unique<ShaderPrograms>(shader.OnDevice);
    auto& programs = static_cast<ShaderPrograms&>(*shader.OnDevice)._programs;
    const auto [entry, isNew] = programs.try_emplace(on << 8 | std::uint64_t(pass));
    if (isNew) {
        try {
            entry->second = std::make_unique<ShaderProgram>(source, pass, on);
        } catch (const std::runtime_error& error) {
            // Said once; what is drawn with it is left out from now on.
            Log::Error("Shader \"" + shader.DisplayName() + "\", pass \"" + source.passes.at(std::size_t(pass)).name +
                       "\", " + error.what());
        }
    }
    return entry->second.get();
}

// One for each choice of keywords.
static std::vector<Owned<Material>> MaterialsOf(Shader& shader) {
    std::vector<Owned<Material>> materials;
    materials.push_back(MakeOwned<Material>(shader));
    for (const auto keyword : shader.Keywords()) {
        if (keyword == LowQuality) continue;
        for (std::size_t i = 0, count = materials.size(); i < count; ++i) {
            materials.push_back(MakeOwned<Material>(std::as_const(*materials[i])));
            materials.back()->SetKeyword(keyword, true);
        }
    }
    return materials;
}

void ShaderPrograms::CompileAll() {
    for (auto* shader : Shader::All())
        for (const auto& material : MaterialsOf(*shader))
            for (int pass = 0; pass < shader->PassCount(); ++pass) For(*material, pass);
}
