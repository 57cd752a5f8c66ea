// Text, in any of the game's languages and with marks inside:
//
//   <link=KEY>...</link>  <color=#C8FF2E>...</color> (or a name, e.g. white)  <alpha=#88>  <size=75%>...</size>
//   <sprite name=cash>  <mspace=0.7em>...</mspace> (each character as wide)  <space=1em>  <b>...</b>
//   <noparse>...</noparse>
//
// What players write is put in with Label::Literal: nothing in it becomes a mark. A sprite is an asset below
// "ui/icons".
#pragma once
#include <memory>

#include "engine/glyphs/Font.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"

class TextLayout;

ENUM_NAMES(TextStyle, Display, Medium, SemiBold, Bold)

enum class TextOverflow { Show, Ellipsis };
ENUM_NAMES(TextOverflow, Show, Ellipsis)

class Label final : public Graphic, public ILayoutElement {
public:
    const std::string& Text() const { return _text; }
    void SetText(std::string text);
    static std::string Literal(std::string_view text);

    // Gives the text to show for the one that the label holds, each time it is laid out.
    using Preprocessor = std::function<std::string(const std::string& text)>;
    void SetPreprocessor(Preprocessor preprocess);
    void MarkDirty();  // the text is laid out again before it is drawn next

    float Size() const { return _size; }
    void SetSize(float size);
    ChildAlignment Alignment() const { return _alignment; }
    void SetAlignment(ChildAlignment alignment);

    // The key of the link at a point of the screen, or empty.
    std::string LinkAt(Vec2 screenPoint);
    std::string VisibleText();  // without its marks
    // What stands where, for carets and tests.
    const TextLayout& Layout();

    float Min(int axis) override;
    float Preferred(int axis) override;
    Label();
    ~Label() override;
    FIELDS_OF_DERIVED(Label, Graphic, _text, _style, _size, _alignment, _wraps, _overflow, _shrinksTo, _maxLines,
                      _lineHeight, _tracking, _isCapitals, _isRunning, _isRich, _shadow, _shadowBlur, _shadowOffset,
                      _language)

protected:
    void FillMesh(UiMesh& mesh) override;

private:
    template<class Value>
    void Set(Value& value, const Value& wanted);
    TextLayout& Prepare();

    std::string _text;
    TextStyle _style = TextStyle::Medium;
    float _size = 30;
    ChildAlignment _alignment = ChildAlignment::MiddleLeft;
    bool _wraps = false;
    TextOverflow _overflow = TextOverflow::Show;
    float _shrinksTo = 1;  // the smallest share of its size, before it wraps or is cut
    int _maxLines = 0;     // 0: as many as it takes
    float _lineHeight = 1.25f;
    float _tracking = 0;  // added to each advance, in em
    bool _isCapitals = false;
    bool _isRunning = false;  // digits that change while one looks: each has the same width
    bool _isRich = true;
    Colour _shadow{0, 0, 0, 0};
    float _shadowBlur = 0;
    Vec2 _shadowOffset{0};
    std::string _language;  // whose characters it shows; empty: those of the game's language
    Preprocessor _preprocess;
    std::unique_ptr<TextLayout> _layout;
    int _fontsVersion = -1;
    bool _isPrepared = false;
};
