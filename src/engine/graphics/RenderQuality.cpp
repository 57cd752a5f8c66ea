#include "engine/graphics/RenderQuality.h"

#include <algorithm>
#include <optional>

static QualityLevel currentLevel = QualityLevel::High;
static bool isAlwaysSparing = false;
static std::optional<float> chosenScale;

QualityLevel RenderQuality::Level() { return currentLevel; }
void RenderQuality::SetLevel(QualityLevel level) { currentLevel = level; }
bool RenderQuality::IsSparing() { return IsLow() || isAlwaysSparing; }
void RenderQuality::SetSparing(bool isSparing) { isAlwaysSparing = isSparing; }
float RenderQuality::Scale() { return chosenScale.value_or(IsLow() ? 0.75f : 1.0f); }
void RenderQuality::SetScale(float scale) { chosenScale = std::clamp(scale, 0.1f, 2.0f); }
