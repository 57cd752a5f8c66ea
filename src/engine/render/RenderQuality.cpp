#include "engine/render/RenderQuality.h"

#include <algorithm>
#include <optional>

#include "engine/render/Graphics.h"
#include "engine/render/Shader.h"

static QualityLevel currentLevel = QualityLevel::High;
static std::optional<float> chosenScale;

QualityLevel RenderQuality::Level() { return currentLevel; }
void RenderQuality::SetLevel(QualityLevel level) {
    currentLevel = level;
    Shader::SetGlobalKeyword("_QVR_LOW_QUALITY", IsLow());
}
bool RenderQuality::IsSparing() { return IsLow() || Graphics::IsSoftware(); }
float RenderQuality::Scale() { return chosenScale.value_or(IsLow() ? 0.75f : 1.0f); }
void RenderQuality::SetScale(float scale) { chosenScale = std::clamp(scale, 0.1f, 2.0f); }
