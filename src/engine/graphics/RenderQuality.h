// How much is drawn. Low is made for machines without a graphics card.
#pragma once

enum class QualityLevel { Low, High };

class RenderQuality {
public:
    static constexpr const char *LowKeyword = "_QVR_LOW_QUALITY", *SparingKeyword = "_SPARING";  // for shaders

    static QualityLevel Level();
    static bool IsLow() { return Level() == QualityLevel::Low; }
    static void SetLevel(QualityLevel level);
    // What hardly anybody sees is drawn more coarsely: always in low quality, and wherever the processor draws.
    static bool IsSparing();
    static void SetSparing(bool isSparing);
    // The world's resolution as a share of the window's; the interface always has all of it.
    static float Scale();
    static void SetScale(float scale);
    static void SetMostAcross(float pixels);  // in place of a scale: so many, however large the window becomes
};
