#include "engine/graphics/RenderQuality.h"

#include <algorithm>
#include <atomic>

#include "engine/input/Devices.h"

static std::atomic currentLevel = QualityLevel::High;  // threads that read textures ask, too
static bool isAlwaysSparing = false;
static float chosenScale = 1, mostAcross = 0;

QualityLevel RenderQuality::Level() { return currentLevel; }
void RenderQuality::SetLevel(QualityLevel level) { currentLevel = level; }
bool RenderQuality::IsSparing() { return IsLow() || isAlwaysSparing; }
void RenderQuality::SetSparing(bool isSparing) { isAlwaysSparing = isSparing; }
float RenderQuality::Scale() {
    return mostAcross > 0 ? std::min(mostAcross / std::max(Devices::ScreenSize().x, 1.0f), 1.0f) : chosenScale;
}
void RenderQuality::SetScale(float scale) { chosenScale = std::clamp(scale, 0.1f, 2.0f), mostAcross = 0; }
void RenderQuality::SetMostAcross(float pixels) { mostAcross = pixels; }
