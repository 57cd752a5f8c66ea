// The device compiles a shader when it is first drawn with, which makes that frame late.
#include "engine/render/Graphics.h"
#include "engine/render/GraphicsDevice.h"
#include "engine/render/Material.h"

static std::vector<Owned<Material>> MaterialsOf(Shader& shader) {
    std::vector<Owned<Material>> materials;
    materials.push_back(MakeOwned<Material>(shader));
    for (const auto keyword : shader.Keywords()) {
        if (Shader::IsKeywordOfGame(keyword)) continue;
        for (std::size_t i = 0, count = materials.size(); i < count; ++i) {
            materials.push_back(MakeOwned<Material>(std::as_const(*materials[i])));
            materials.back()->SetKeyword(keyword, true);
        }
    }
    return materials;
}

void Graphics::CompileShaders() {
    if (!IsReady()) return;
    for (auto* shader : Shader::All())
        for (const auto& material : MaterialsOf(*shader))
            for (int pass = 0; pass < shader->PassCount(); ++pass)
                GraphicsDevice::Current().ProgramFor(*material, pass);
}
