// How much is drawn. Low is made for machines without a graphics card.
#pragma once

enum class QualityLevel { Low, High };

class RenderQuality {
public:
    static QualityLevel Level();
    static bool IsLow() { return Level() == QualityLevel::Low; }
    static void SetLevel(QualityLevel level);
    // Low, or drawn by the processor: what hardly anybody sees is drawn more coarsely then.
    static bool IsSparing();
    // The world's resolution as a share of the window's; the interface always has all of it.
    static float Scale();
    static void SetScale(float scale);
};
