// Rectangles that find their own size.
#pragma once
#include "engine/ui/Layout.h"

// Gives its own rectangle the size that its content wants. One that fills its parent is never smaller than that: in a
// list, it lets a short row stand in the middle.
class ContentSizeFitter : public Component, public ILayoutController {
public:
    enum class FitMode { Unconstrained, MinSize, PreferredSize };
    FitMode HorizontalFit() const { return _horizontalFit; }
    FitMode VerticalFit() const { return _verticalFit; }
    void PlaceHorizontal() override { Fit(0); }
    void PlaceVertical() override { Fit(1); }
    bool PlacesItself() const override { return true; }
    void OnEnable() override;
    FIELDS(ContentSizeFitter, _horizontalFit, _verticalFit, _fillsParent)

protected:
    virtual void Fit(int axis);

private:
    FitMode _horizontalFit = FitMode::Unconstrained, _verticalFit = FitMode::Unconstrained;
    bool _fillsParent = false;
};
ENUM_NAMES(ContentSizeFitter::FitMode, Unconstrained, MinSize, PreferredSize)

// Keeps width and height in a fixed relation.
class AspectRatioFitter final : public Component, public ILayoutController {
public:
    enum class AspectMode { WidthControlsHeight, HeightControlsWidth, FitInParent, EnvelopeParent };
    float AspectRatio() const { return _aspectRatio; }
    void SetAspectRatio(float widthOverHeight);
    void PlaceHorizontal() override;
    void PlaceVertical() override;
    bool PlacesItself() const override { return true; }
    void OnEnable() override;
    FIELDS(AspectRatioFitter, _aspectMode, _aspectRatio)

private:
    AspectMode _aspectMode = AspectMode::FitInParent;
    float _aspectRatio = 1;
};
ENUM_NAMES(AspectRatioFitter::AspectMode, WidthControlsHeight, HeightControlsWidth, FitInParent, EnvelopeParent)
