/*
 * Reads a small part of SVG into a VectorPicture. Read goes through the tags in one pass and keeps
 * a stack of styles, where each open element has what its children inherit. A shape is moved into
 * the picture's units, then becomes one layer for its fill and one for its stroke, where it has
 * them. Gradients are collected on the way and looked up by id, so one has to stand before the
 * shapes that use it. Unknown elements and transforms, bad colours and too many points throw.
 */
#include "engine/glyphs/VectorPicture.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <map>
#include <stdexcept>
#include <utility>

namespace {

using Attributes = std::map<std::string, std::string, std::less<>>;

// What an element hands down to those inside it.
struct Style {
    Mat3x2 transform{1, 0, 0, 1, 0, 0};
    // A shape for which no paint is named is filled with the tint and has no stroke.
    std::string fill = "currentColor", stroke = "none";
    float strokeWidth = 1, opacity = 1;
    std::vector<float> dashes;
    bool hasRoundEnds = false;
    bool isEvenOdd = false;
};

// Applies inner first, then outer. The first two columns are directions and must not be shifted,
// hence the 0; the third is a place. Scaling by 2 around a shift of 3 shifts by 6.
Mat3x2 Join(const Mat3x2& outer, const Mat3x2& inner) {
    return {Vec2(outer * Vec3(inner[0], 0)), Vec2(outer * Vec3(inner[1], 0)), Vec2(outer * Vec3(inner[2], 1))};
}

// Whatever is no number is skipped one character at a time, so spaces, commas and units need no
// care: "10px, 4" gives 10 and 4.
std::vector<float> Numbers(std::string_view text) {
    std::vector<float> numbers;
    while (!text.empty()) {
        float value = 0;
        const auto result = std::from_chars(text.data(), text.data() + text.size(), value);
        if (result.ec == std::errc{}) {
            if (!(std::abs(value) <= VectorShape::FarthestPlace)) throw std::runtime_error("a number is too large");
            numbers.push_back(value);
            text.remove_prefix(std::size_t(result.ptr - text.data()));
        } else {
            text.remove_prefix(1);
        }
    }
    return numbers;
}

class SvgReader {
public:
    explicit SvgReader(std::string_view text) : _text(text) {}

    VectorPicture Read() {
        std::string name;
        Attributes attributes;
        std::vector<Style> open{Style{}};
        while (NextElement(name, attributes)) {
            if (name.starts_with('/')) {
                // An end tag takes back the style of its element, whatever its name. The outermost
                // style stays, so that open.back() exists even after a surplus end tag.
                if (open.size() > 1) open.pop_back();
                continue;
            }
            const bool isClosed = std::exchange(_isClosed, false);
            // A copy, so that the attributes hold for this element and those inside it, not for
            // its siblings.
            Style style = open.back();
            Apply(attributes, style);
            if (name == "svg")
                ReadSize(attributes);
            else if (name == "linearGradient")
                _gradient = &_gradients[attributes["id"]], ReadGradient(attributes);
            else if (name == "stop")
                ReadStop(attributes);
            else if (name != "g" && name != "defs" && name != "title")
                Add(ShapeOf(name, attributes), style);
            // Shapes are pushed as well, since a path may be written with an end tag, which takes
            // one off.
            if (!isClosed) open.push_back(style);
        }
        if (_picture.size.x <= 0 || _picture.size.y <= 0) throw std::runtime_error("a picture needs a size");
        return std::move(_picture);
    }

private:
    // Both points are fractions of the box around the painted shape; by default the colours run
    // from left to right.
    struct Gradient {
        Vec2 from{0, 0}, to{1, 0};
        std::vector<VectorPicture::Stop> stops;
    };

    // Passes over text, comments and declarations up to the next tag and returns false where none
    // is left. An end tag keeps its slash in the name, by which Read knows it.
    bool NextElement(std::string& name, Attributes& attributes) {
        for (;;) {
            const auto begin = _text.find('<');
            if (begin == std::string_view::npos) return false;
            _text.remove_prefix(begin + 1);
            if (_text.starts_with("!--")) {
                _text.remove_prefix(std::min(_text.find("-->"), _text.size()));
                continue;
            }
            if (_text.starts_with('?') || _text.starts_with('!')) continue;
            break;
        }
        const auto end = _text.find('>');
        if (end == std::string_view::npos) throw std::runtime_error("a tag is not closed");
        auto tag = _text.substr(0, end);
        _text.remove_prefix(end + 1);
        _isClosed = tag.ends_with('/');
        if (_isClosed) tag.remove_suffix(1);
        name = tag.substr(0, tag.find_first_of(" \n\t\r"));
        tag.remove_prefix(name.size());
        // Read hands in the same map each time; the attributes of the last element would otherwise
        // stay.
        attributes.clear();
        for (auto equals = tag.find('='); equals != std::string_view::npos; equals = tag.find('=')) {
            auto key = tag.substr(0, equals);
            key.remove_prefix(std::min(key.find_first_not_of(" \n\t\r"), key.size()));
            const char quote = equals + 1 < tag.size() ? tag[equals + 1] : 0;
            const auto close = tag.find(quote, equals + 2);
            if ((quote != '"' && quote != '\'') || close == std::string_view::npos)
                throw std::runtime_error("the attribute \"" + std::string(key) + "\" has no value in quotes");
            // In ' cx="5"' the "=" is at 3 and the closing quote at 6, so the value is the one
            // character at 5.
            attributes[std::string(key)] = tag.substr(equals + 2, close - equals - 2);
            tag.remove_prefix(close + 1);
        }
        return true;
    }

    // Opacity multiplies with what was inherited, and a transform goes inside the outer one; the
    // other attributes replace it. Half opacity on a group and again on its path makes a quarter.
    static void Apply(const Attributes& attributes, Style& style) {
        for (const auto& [name, value] : attributes) {
            const auto number = [&] { return Numbers(value).empty() ? 0 : Numbers(value)[0]; };
            if (name == "fill")
                style.fill = value;
            else if (name == "stroke")
                style.stroke = value;
            else if (name == "stroke-width")
                style.strokeWidth = number();
            else if (name == "stroke-dasharray")
                style.dashes = Numbers(value);
            else if (name == "stroke-linecap")
                style.hasRoundEnds = value == "round";
            else if (name == "opacity" || name == "fill-opacity")
                style.opacity *= number();
            else if (name == "fill-rule")
                style.isEvenOdd = value == "evenodd";
            else if (name == "transform")
                style.transform = Join(style.transform, TransformOf(value));
        }
    }

    // Each part is joined inside those before it, so the last one acts first on a point:
    // "translate(10 0) scale(2)" takes (3, 0) to (16, 0).
    static Mat3x2 TransformOf(std::string_view text) {
        Mat3x2 whole{1, 0, 0, 1, 0, 0};
        while (text.find('(') != std::string_view::npos) {
            const auto open = text.find('('), close = std::min(text.find(')'), text.size() - 1);
            auto name = text.substr(0, open);
            name.remove_prefix(std::min(name.find_first_not_of(" ,\n"), name.size()));
            const auto n = Numbers(text.substr(open + 1, close - open - 1));
            const auto at = [&](std::size_t i, float otherwise) { return i < n.size() ? n[i] : otherwise; };
            Mat3x2 part{1, 0, 0, 1, 0, 0};
            if (name == "translate") {
                part[2] = {at(0, 0), at(1, 0)};
            } else if (name == "scale") {
                part[0].x = at(0, 1), part[1].y = at(1, at(0, 1));
            } else if (name == "rotate") {
                const float c = std::cos(glm::radians(at(0, 0))), s = std::sin(glm::radians(at(0, 0)));
                const Vec2 centre{at(1, 0), at(2, 0)};
                part = {c, s, -s, c, 0, 0};
                // The shift that keeps the centre in place: a quarter turn takes (10, 0) to (0,
                // 10), and (10, -10) brings it back.
                part[2] = centre - Vec2(part * Vec3(centre, 0));
            } else if (name == "matrix" && n.size() == 6) {
                part = {n[0], n[1], n[2], n[3], n[4], n[5]};
            } else {
                throw std::runtime_error("there is no transform \"" + std::string(name) + "\"");
            }
            whole = Join(whole, part);
            text.remove_prefix(close + 1);
        }
        return whole;
    }

    // Gives the first number, a percentage as a fraction: "50%" is 0.5. An attribute that is
    // missing or has no number gives the fallback.
    static float Get(const Attributes& attributes, std::string_view name, float otherwise = 0) {
        const auto found = attributes.find(name);
        const auto numbers = found == attributes.end() ? std::vector<float>{} : Numbers(found->second);
        if (numbers.empty()) return otherwise;
        return found->second.ends_with('%') ? numbers[0] / 100 : numbers[0];
    }

    // The viewBox wins over width and height, since the shapes' coordinates are in its units. It
    // must start at zero because nothing here shifts them by its corner.
    void ReadSize(const Attributes& attributes) {
        _picture.size = {Get(attributes, "width", 24), Get(attributes, "height", 24)};
        const auto box = attributes.find("viewBox");
        if (box == attributes.end()) return;
        const auto numbers = Numbers(box->second);
        if (numbers.size() != 4 || numbers[0] != 0 || numbers[1] != 0)
            throw std::runtime_error("the viewBox must be \"0 0 WIDTH HEIGHT\"");
        _picture.size = {numbers[2], numbers[3]};
    }

    void ReadGradient(const Attributes& attributes) {
        _gradient->from = {Get(attributes, "x1"), Get(attributes, "y1")};
        _gradient->to = {Get(attributes, "x2", 1), Get(attributes, "y2")};
    }
    void ReadStop(const Attributes& attributes) {
        if (!_gradient) throw std::runtime_error("a stop lies outside a gradient");
        const auto colour = attributes.find("stop-color");
        _gradient->stops.push_back(
            {Get(attributes, "offset"), ColourOf(colour == attributes.end() ? "#000" : colour->second)
                                            .WithAlpha(Get(attributes, "stop-opacity", 1))});
    }

    static VectorShape ShapeOf(const std::string& name, const Attributes& attributes) {
        const auto get = [&](std::string_view key) { return Get(attributes, key); };
        VectorShape shape;
        if (name == "path") {
            const auto path = attributes.find("d");
            if (path != attributes.end()) shape = VectorShape::FromPath(path->second);
        } else if (name == "circle") {
            shape.AddEllipse({get("cx"), get("cy")}, Vec2{get("r")});
        } else if (name == "ellipse") {
            shape.AddEllipse({get("cx"), get("cy")}, {get("rx"), get("ry")});
        } else if (name == "rect") {
            shape.AddRectangle({get("x"), get("y"), get("width"), get("height")}, get("rx"));
        } else {
            throw std::runtime_error("there is no element \"" + name + "\"");
        }
        return shape;
    }

    void Add(VectorShape shape, const Style& style) {
        for (auto& point : shape.points) {
            // Moved first, so that what follows works in the picture's units. A transform can
            // carry numbers within the limit beyond it, so the result is checked again, for NaN
            // too.
            point.position = style.transform * Vec3(point.position, 1);
            if (!glm::all(glm::lessThanEqual(glm::abs(point.position), Vec2{VectorShape::FarthestPlace})))
                throw std::runtime_error("a shape lies too far out");
        }
        CountPoints(shape);
        shape.isEvenOdd = style.isEvenOdd;
        if (style.fill != "none") AddLayer(shape, style.fill, style.opacity);
        if (style.stroke != "none") {
            // Width and dashes have to grow with the shape. The root of the change in area gives
            // one factor for both directions: a scale of 2 by 8 makes 4.
            const float scale = std::sqrt(
                std::abs(style.transform[0].x * style.transform[1].y - style.transform[0].y * style.transform[1].x));
            auto dashes = style.dashes;
            for (float& length : dashes) length *= scale;
            auto line = shape.Dashed(dashes).Stroked(style.strokeWidth * scale, style.hasRoundEnds);
            CountPoints(line);
            AddLayer(std::move(line), style.stroke, style.opacity);
        }
    }
    // Counts over the whole picture, stroke outlines included, so that many small shapes meet the
    // same limit as one large one.
    void CountPoints(const VectorShape& shape) {
        _points += shape.points.size();
        if (_points > VectorShape::MostPoints)
            throw std::runtime_error(fmt::format("it has more than {} points", VectorShape::MostPoints));
    }

    void AddLayer(VectorShape shape, std::string_view paint, float opacity) {
        VectorPicture::Layer layer{.shape = std::move(shape)};
        if (paint == "currentColor") {
            layer.takesTint = true;
            // A plain colour is stored like a gradient with a single stop.
            layer.fill = {{0, Colour{1, 1, 1, opacity}}};
        } else if (paint.starts_with("url(#")) {
            // Cuts off "url(#" and ")": of the seven characters in "url(#a)" one is left.
            const auto found = _gradients.find(paint.substr(5, paint.size() - 6));
            if (found == _gradients.end())
                throw std::runtime_error("there is no gradient \"" + std::string(paint) + "\"");
            Bounds bounds;
            for (const auto& point : layer.shape.points) bounds.Add(Vec3(point.position, 0));
            // Fractions become places: a box from 10 with a width of 20 puts 0.5 at 20.
            layer.gradientFrom = Vec2(bounds.min) + found->second.from * Vec2(bounds.Size());
            layer.gradientTo = Vec2(bounds.min) + found->second.to * Vec2(bounds.Size());
            layer.fill = found->second.stops;
            // Changes the layer's copy; other shapes may use the same gradient with another
            // opacity.
            for (auto& stop : layer.fill) stop.colour.a *= opacity;
        } else {
            const Colour colour = ColourOf(paint);
            layer.fill = {{0, colour.WithAlpha(colour.a * opacity)}};
        }
        _picture.layers.push_back(std::move(layer));
    }

    static Colour ColourOf(std::string_view text) {
        std::uint32_t value = 0;
        const auto digits = text.starts_with('#') ? text.substr(1) : std::string_view{};
        const auto end = std::from_chars(digits.data(), digits.data() + digits.size(), value, 16).ptr;
        if ((digits.size() != 3 && digits.size() != 6) || end != digits.data() + digits.size())
            throw std::runtime_error("\"" + std::string(text) + "\" is no colour like \"#F2C230\"");
        // Doubles each digit: "#F2C" becomes FF22CC.
        if (digits.size() == 3) value = (value >> 8) * 0x110000 + (value >> 4 & 15) * 0x1100 + (value & 15) * 0x11;
        return Colour::FromHex(value);
    }

    std::string_view _text;
    std::size_t _points = 0;
    bool _isClosed = false;
    VectorPicture _picture;
    // A map keeps its elements in place when others are added, so _gradient stays valid.
    std::map<std::string, Gradient, std::less<>> _gradients;
    Gradient* _gradient = nullptr;
};

}  // namespace

VectorPicture VectorPicture::FromSvg(std::string_view text) { return SvgReader(text).Read(); }
