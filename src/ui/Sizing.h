// Sizes that follow other sizes.
#pragma once
#include "engine/ui/Fitters.h"
#include "engine/ui/Layout.h"
#include "foundation/Percent.h"

// As large as its content wants, up to a limit.
class ContentSizeFitterWithMax final : public ContentSizeFitter {
public:
    float maxWidth() const { return m_MaxWidth; }  // 0 and less: no limit
    void SetMaxWidth(float width);
    float maxHeight() const { return m_MaxHeight; }
    void SetMaxHeight(float height);
    FIELDS_OF_DERIVED(ContentSizeFitterWithMax, ContentSizeFitter, m_MaxWidth, m_MaxHeight)

protected:
    void Fit(int axis) override;

private:
    float m_MaxWidth = -1, m_MaxHeight = -1;
};

// Asks for the width of another rectangle, less a margin.
class UiLayoutWidthMatchReference final : public Component, public ILayoutElement {
public:
    float Min(int axis) override { return axis == 0 && _setAsMin ? Evaluate() : -1; }
    float Preferred(int axis) override { return axis == 0 && _setAsPreferred ? Evaluate() : -1; }
    int Priority() override { return 1; }
    void MeasureHorizontal() override { _lastEval = Evaluate(); }
    void SetLayoutHorizontal();  // notices a change of the reference
    void Update() override { SetLayoutHorizontal(); }
    FIELDS(UiLayoutWidthMatchReference, _reference, _padding, _paddingPercent, _setAsPreferred, _setAsMin)

private:
    float Evaluate() const;
    Ref<RectTransform> _reference;
    float _padding = 0;
    Percent _paddingPercent;
    bool _setAsPreferred = true, _setAsMin = false;
    float _lastEval = 0;
};

// Gives a grid smaller cells, or more rows, the more there is in it.
class CellsByCount final : public Component {
public:
    struct Step {
        std::int32_t UpTo = 0;  // children; 0: any number
        Vec2 CellSize{100};
        std::int32_t Rows = 1;
        FIELDS(Step, UpTo, CellSize, Rows)
    };
    void Awake() override { OnChildrenChanged(); }
    void OnChildrenChanged() override;
    FIELDS(CellsByCount, _steps)

private:
    std::vector<Step> _steps;  // the first that fits counts
};

// A row of a fixed width that shrinks as a whole where its content is wider.
class ShrinksToFit final : public Component, public ILayoutController {
public:
    void PlaceHorizontal() override;
    void PlaceVertical() override {}
    bool PlacesItself() const override { return true; }
    FIELDS(ShrinksToFit)

private:
    struct Place {
        float Width;
        Vec3 Scale;
    };
    std::optional<Place> _place;  // as its template has it
};

// Fills its parent with something larger than it is: as if it had been made for a smaller place and enlarged.
class FillsEnlarged final : public Component {
public:
    float Scale = 1;
    void Awake() override;
    FIELDS(FillsEnlarged, Scale)
};
