#include "engine/graphics/ShaderPrograms.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/Log.h"
#include "engine/graphics/GraphicsDevice.h"
#include "engine/graphics/RenderQuality.h"

static constexpr int KeywordsPlace = 16;  // in the number of a program
static const PropertyId LowQuality = RenderQuality::LowKeyword, Sparing = RenderQuality::SparingKeyword;

// What the game's quality decides, not the material.
static std::optional<bool> ByQuality(PropertyId keyword) {
    if (keyword == LowQuality) return RenderQuality::IsLow();
    if (keyword == Sparing) return RenderQuality::IsSparing();
    return {};
}

// The number that is built in, or -1.
static int SettledNumber(const Material& material, const ShaderValues* values) {
    const auto& source = material.GetShader().Source();
    if (source.mostSettled == 0 || !RenderQuality::IsSparing() || RenderQuality::IsLow()) return -1;
    const ShaderValues& holder = values && values->Has(source.settled) ? *values : material;
    return std::clamp(holder.GetInt(source.settled), 0, source.mostSettled);
}

ShaderProgram* ShaderPrograms::For(const Material& material, int pass, const ShaderValues* values) {
    auto& shader = material.GetShader();
    const auto& source = shader.Source();
    std::uint64_t on = 0;
    for (std::size_t i = 0; i < source.keywords.size(); ++i) {
        const auto keyword = source.keywords[i];
        if (ByQuality(keyword).value_or(material.HasKeyword(keyword))) on |= std::uint64_t(1) << i;
    }
    if (!shader.OnDevice) shader.OnDevice = std::make_unique<ShaderPrograms>(shader.OnDevice);
    auto& programs = static_cast<ShaderPrograms&>(*shader.OnDevice)._programs;
    const int settled = SettledNumber(material, values);
    const auto [entry, isNew] =
        programs.try_emplace(on << KeywordsPlace | std::uint64_t(settled + 1) << 8 | std::uint64_t(pass));
    if (isNew) {
        try {
            entry->second = std::make_unique<ShaderProgram>(source, pass, on, settled);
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
        if (ByQuality(keyword)) continue;
        for (std::size_t i = 0, count = materials.size(); i < count; ++i) {
            materials.push_back(MakeOwned<Material>(std::as_const(*materials[i])));
            materials.back()->SetKeyword(keyword, true);
        }
    }
    return materials;
}

static void Compile(const std::vector<Owned<Material>>& materials) {
    for (const auto& material : materials) {
        const auto& source = material->GetShader().Source();
        ShaderValues values;
        for (int number = 0; number <= source.mostSettled; ++number) {
            values.SetInt(source.settled, number);
            for (int pass = 0; pass < material->GetShader().PassCount(); ++pass)
                ShaderPrograms::For(*material, pass, &values);
        }
    }
}

void ShaderPrograms::CompileAll() {
    for (auto* shader : Shader::All()) Compile(MaterialsOf(*shader));
}

static std::map<std::string, ShaderPrograms::Choices (*)()>& Expected() {
    static auto& expected = *new std::map<std::string, ShaderPrograms::Choices (*)()>;
    return expected;
}
bool ShaderPrograms::Expect(const char* shader, Choices (*choices)()) {
    return Expected().emplace(shader, choices).second;
}

void ShaderPrograms::CompileExpected() {
    if (!GraphicsDevice::Current().isReady) return;
    AreRehearsed = true;
    for (auto* shader : Shader::All()) {
        if (shader->OnDevice) static_cast<ShaderPrograms&>(*shader->OnDevice).ForgetOtherQuality(*shader);
        const auto choices = Expected().find(shader->DisplayName());
        if (choices == Expected().end()) {
            Compile(MaterialsOf(*shader));
            continue;
        }
        std::vector<Owned<Material>> materials;
        for (const auto& keywords : choices->second()) {
            materials.push_back(MakeOwned<Material>(*shader));
            for (const auto keyword : keywords) materials.back()->SetKeyword(keyword, true);
        }
        Compile(materials);
    }
}

void ShaderPrograms::ForgetOtherQuality(const Shader& shader) {
    const auto& keywords = shader.Source().keywords;
    const auto place = std::ranges::find(keywords, LowQuality);
    if (place == keywords.end()) return;
    const auto bit = std::uint64_t(1) << (KeywordsPlace + (place - keywords.begin()));
    std::erase_if(_programs, [&](const auto& program) { return (program.first & bit) != 0 != RenderQuality::IsLow(); });
}
