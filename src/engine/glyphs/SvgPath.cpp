/*
 * Reads the path commands of an SVG into a VectorShape. Read takes one command after another: Next
 * finds its letter or repeats the last one, and Take reads its numbers and adds the line or curve.
 * The text is used up from the front, so numbers must be read in the order in which they are
 * written. Input that does not fit throws.
 */
#include <cctype>
#include <charconv>
#include <stdexcept>

#include "engine/glyphs/VectorShape.h"

namespace {

class PathReader {
public:
    explicit PathReader(std::string_view text) : _text(text) {}

    VectorShape Read() {
        char command = 0;
        while (Next(command)) {
            const char kind = char(std::toupper(command));
            // Fixed for the whole command, so all points of a "c" count from where it began.
            // Capital letters count from zero.
            _origin = std::islower(static_cast<unsigned char>(command)) ? _at : Vec2{0};
            if (kind != 'M' && kind != 'Z' && !IsInContour()) _shape.MoveTo(_at);  // goes on after a closed one
            if (!Take(kind)) throw std::runtime_error(std::string("a path has no command \"") + command + "\"");
            _previous = kind;
        }
        _shape.Close();
        return std::move(_shape);
    }

private:
    bool Take(char kind) {
        switch (kind) {
            case 'M':
                _start = _at = Point();
                _shape.MoveTo(_at);
                return true;
            case 'L':
                _shape.LineTo(_at = Point());
                return true;
            case 'H':
                _at.x = _origin.x + Number();
                _shape.LineTo(_at);
                return true;
            case 'V':
                _at.y = _origin.y + Number();
                _shape.LineTo(_at);
                return true;
            case 'C':
            case 'S': {
                // Without a cubic curve before it, S has its first control at the current point.
                // Otherwise the last control is mirrored: at (10, 0) with the control (8, 3) it
                // becomes (12, -3).
                const Vec2 first = kind == 'C' ? Point() : GoingOn("CS");
                _control = Point();
                _shape.CubicTo(first, _control, _at = Point());
                return true;
            }
            case 'Q':
            case 'T':
                _control = kind == 'Q' ? Point() : GoingOn("QT");
                _shape.ConicTo(_control, _at = Point());
                return true;
            case 'A': {
                const float width = Number(), height = Number(), rotation = Number();
                const bool isLarge = Flag(), isClockwise = Flag();
                _shape.ArcTo({width, height}, rotation, isLarge, isClockwise, _at = Point());
                return true;
            }
            case 'Z':
                _shape.Close();
                // The pen returns to the contour's start, from which a following relative command
                // counts.
                _at = _start;
                return true;
            default:
                return false;
        }
    }

    bool IsInContour() const {
        // A contour is open while points lie behind the last end: with four points and an end at 3
        // none is, and a fifth point opens the next.
        return !_shape.points.empty() && (_shape.ends.empty() || _shape.ends.back() != int(_shape.points.size()) - 1);
    }
    // Where a curve of the same kind leads on without a corner.
    Vec2 GoingOn(std::string_view kinds) const { return kinds.contains(_previous) ? 2.0f * _at - _control : _at; }

    // command keeps its value between calls, so bare numbers repeat it: "M0 0 10 0 10 10" is a
    // move and two lines.
    bool Next(char& command) {
        SkipSpace();
        if (_text.empty()) return false;
        if (std::isalpha(static_cast<unsigned char>(_text[0]))) {
            command = _text[0];
            _text.remove_prefix(1);
        } else if (command == 'M') {
            command = 'L';  // further points after a move
        } else if (command == 'm') {
            command = 'l';
        } else if (command == 0 || command == 'z' || command == 'Z') {
            // Closing uses up no numbers, so repeating it would never end.
            throw std::runtime_error("a path has numbers without a command");
        }
        return true;
    }
    float Number() {
        SkipSpace();
        float value = 0;
        const auto result = std::from_chars(_text.data(), _text.data() + _text.size(), value);
        if (result.ec != std::errc{})
            throw std::runtime_error("a path lacks a number at \"" + std::string(_text.substr(0, 12)) + "\"");
        // Turned around so that NaN, which from_chars accepts, fails too.
        if (!(std::abs(value) <= VectorShape::FarthestPlace)) throw std::runtime_error("a path leads too far");
        _text.remove_prefix(std::size_t(result.ptr - _text.data()));
        return value;
    }
    bool Flag() {  // may stand without a space before the next number
        SkipSpace();
        if (_text.empty() || (_text[0] != '0' && _text[0] != '1')) throw std::runtime_error("an arc's flag is 0 or 1");
        const bool flag = _text[0] == '1';
        // Only one character goes: "0110" is the flags 0 and 1 and then the number 10.
        _text.remove_prefix(1);
        return flag;
    }
    Vec2 Point() {
        const float x = Number();
        return _origin + Vec2{x, Number()};
    }

    void SkipSpace() {
        while (!_text.empty() && (std::isspace(static_cast<unsigned char>(_text[0])) || _text[0] == ','))
            _text.remove_prefix(1);
    }

    std::string_view _text;
    VectorShape _shape;
    // _control has a meaning only while _previous is a curve.
    Vec2 _at{0}, _start{0}, _control{0};
    Vec2 _origin{0};  // what the command's numbers count from
    char _previous = 0;
};

}  // namespace

VectorShape VectorShape::FromPath(std::string_view commands) { return PathReader(commands).Read(); }
