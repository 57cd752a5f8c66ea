#include "engine/graphics/ShaderSource.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <map>
#include <sstream>
#include <stdexcept>

#include "engine/graphics/Texture.h"

namespace {

std::map<std::string, std::string_view, std::less<>>& Parts() {
    static auto& parts = *new std::map<std::string, std::string_view, std::less<>>;
    return parts;
}

std::vector<std::string> WordsOf(std::string_view text) {
    std::vector<std::string> words;
    std::istringstream in{std::string(text)};
    for (std::string word; in >> word;) words.push_back(word);
    return words;
}

template<std::size_t Count>
int ChoiceOf(const std::string& word, const std::array<std::string_view, Count>& names) {
    const auto found = std::ranges::find(names, word);
    if (found == names.end()) throw std::runtime_error("there is no \"" + word + "\" here");
    return int(found - names.begin());
}

float NumberOf(std::string_view text) {
    float value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc{} || end != text.data() + text.size())
        throw std::runtime_error("expected a number, found \"" + std::string(text) + "\"");
    return value;
}

class Parser {
public:
    Parser(ShaderSource& source) : _source(source) {}

    void Read(std::string_view text, const std::string& file) {
        int number = 0;
        AddLineMark(1);
        while (!text.empty()) {
            const auto end = std::min(text.find('\n'), text.size());
            const std::string line(text.substr(0, end));
            text.remove_prefix(std::min(end + 1, text.size()));
            ++number;
            try {
                Take(line);
                if (line.starts_with("#pragma")) AddLineMark(number + 1);
            } catch (const std::runtime_error& error) {
                throw std::runtime_error(fmt::format("{}line {}: {}", file, number, error.what()));
            }
        }
    }

    void Finish() {
        for (const auto& pass : _source.passes) {
            if (pass.vertex.empty() || pass.fragment.empty())
                throw std::runtime_error("pass \"" + pass.name + "\" lacks its code for vertices or fragments");
        }
        if (_source.passes.empty()) throw std::runtime_error("it has no code");
    }

private:
    enum class Stage { Shared, Vertex, Fragment };

    std::string& Text() {
        if (_source.passes.empty()) return _shared;
        auto& pass = _source.passes.back();
        return _stage == Stage::Shared ? pass.shared : _stage == Stage::Vertex ? pass.vertex : pass.fragment;
    }
    void BeginPass(std::string name) { _source.passes.push_back({std::move(name), _state, _shared, "", ""}); }
    PassState& State() { return _source.passes.empty() ? _state : _source.passes.back().state; }
    void AddLineMark(int number) { Text() += fmt::format("#line {}\n", number); }

    void Take(const std::string& line) {
        const auto start = line.find_first_not_of(" \t");
        if (start == std::string::npos) {
            Text() += '\n';
        } else if (line.starts_with("#pragma")) {
            auto words = WordsOf(line);
            words.erase(words.begin());
            if (words.empty()) throw std::runtime_error("a #pragma that says nothing");
            Obey(words);
        } else if (line.compare(start, 8, "uniform ") == 0) {
            Declare(line.substr(start));
        } else {
            Text() += line + '\n';
        }
    }

    using Words = std::vector<std::string>;

    static const std::string& WordAt(const Words& words, std::size_t index) {
        if (index >= words.size()) throw std::runtime_error("\"" + words[0] + "\" lacks a word");
        return words[index];
    }

    void Obey(const Words& words) {
        const auto& order = words[0];
        if (order == "keywords") {
            for (std::size_t i = 1; i < words.size(); ++i) _source.keywords.emplace_back(words[i]);
        } else if (order == "pass") {
            BeginPass(WordAt(words, 1));
            _stage = Stage::Shared;
        } else if (order == "queue") {
            static constexpr std::array<std::string_view, 6> names{"Opaque", "Ground",      "Sky",
                                                                   "Marks",  "Translucent", "Overlay"};
            static constexpr int numbers[]{2000, 2200, 2400, 2600, 3000, 4000};
            _source.queue = numbers[ChoiceOf(WordAt(words, 1), names)];
            if (words.size() > 3) _source.queue += int(NumberOf(words[3])) * (words[2] == "-" ? -1 : 1);
        } else if (order == "settle") {
            _source.settled = WordAt(words, 1);
            _source.mostSettled = int(NumberOf(WordAt(words, 2)));
        } else if (order == "mirrored") {
            _source.isMirrored = true;
        } else if (order == "everywhere") {
            _source.isEverywhere = true;
        } else if (order == "include") {
            const auto name = WordAt(words, 1).substr(1, WordAt(words, 1).size() - 2);
            const auto part = Parts().find(name);
            if (part == Parts().end()) throw std::runtime_error("there is no part \"" + name + "\" to include");
            const auto before = _stage;
            Read(part->second, "\"" + name + "\", ");
            _stage = before;
        } else if (order == "vertex" || order == "fragment") {
            if (_source.passes.empty()) BeginPass("Main");
            _stage = order == "vertex" ? Stage::Vertex : Stage::Fragment;
        } else if (!SetState(State(), words)) {
            throw std::runtime_error("there is no #pragma \"" + order + "\"");
        }
    }

    // How a pass meets what was drawn before it.
    static bool SetState(PassState& state, const Words& words) {
        const auto& order = words[0];
        if (order == "blend") {
            static constexpr std::array<std::string_view, 5> names{"none", "alpha", "premultiplied", "add", "multiply"};
            state.blend = BlendMode(ChoiceOf(WordAt(words, 1), names));
        } else if (order == "depth") {
            static constexpr std::array<std::string_view, 4> names{"write", "read", "always", "off"};
            state.depth = DepthMode(ChoiceOf(WordAt(words, 1), names));
        } else if (order == "cull") {
            static constexpr std::array<std::string_view, 3> names{"back", "front", "off"};
            state.cull = CullMode(ChoiceOf(WordAt(words, 1), names));
        } else if (order == "offset") {
            state.offsetFactor = NumberOf(WordAt(words, 1));
            state.offsetUnits = NumberOf(WordAt(words, 2));
        } else if (order == "colour") {
            static constexpr std::array<std::string_view, 3> names{"off", "light", "write"};
            const auto choice = ChoiceOf(WordAt(words, 1), names);
            state.writesColour = choice > 0, state.writesAlpha = choice > 1;
        } else if (order == "stencil") {
            static constexpr std::array<std::string_view, 4> tests{"off", "always", "equal", "notequal"};
            static constexpr std::array<std::string_view, 3> actions{"keep", "replace", "invert"};
            state.stencilTest = StencilTest(ChoiceOf(WordAt(words, 1), tests));
            state.stencilAction = StencilAction(ChoiceOf(WordAt(words, 2), actions));
            state.stencilReference = WordAt(words, 3);
            if (words.size() > 4) state.stencilMask = std::uint8_t(NumberOf(words[4]));
        } else {
            return false;
        }
        return true;
    }

    // "uniform vec4 _Tint = 1.0 0.5 0.0 1.0;  // comment": the part after the = is ours, not GLSL's.
    void Declare(std::string line) {
        const auto end = line.find(';');
        if (end == std::string::npos) throw std::runtime_error("a uniform stands on a line of its own and ends with ;");
        line.resize(end);
        std::string standard;
        if (const auto sign = line.find('='); sign != std::string::npos) {
            standard = line.substr(sign + 1);
            line.resize(sign);
        }
        const auto words = WordsOf(line);
        if (words.size() != 3) throw std::runtime_error("a uniform is written \"uniform vec4 _Name = 1 1 1 1;\"");
        Text() += line + ";\n";
        const PropertyId id = words[2].substr(0, words[2].find('['));
        if (std::ranges::find(_source.properties, id, &ShaderSource::Property::id) != _source.properties.end()) return;
        _source.properties.push_back({id, words[1]});
        if (standard.empty()) return;
        const auto values = WordsOf(standard);
        if (words[1].find("sampler") != std::string::npos) {
            static constexpr std::array<std::string_view, 3> names{"white", "black", "clear"};
            const Texture* textures[]{&Texture::White(), &Texture::Black(), &Texture::Clear()};
            _source.defaults.SetTexture(id, textures[ChoiceOf(values.at(0), names)]);
        } else if (words[1] == "int") {
            _source.defaults.SetInt(id, int(NumberOf(values.at(0))));
        } else if (words[1] == "float") {
            _source.defaults.SetFloat(id, NumberOf(values.at(0)));
        } else {
            Vec4 vector{0};
            for (std::size_t i = 0; i < values.size() && i < 4; ++i) vector[int(i)] = NumberOf(values[i]);
            _source.defaults.SetVector(id, vector);
        }
    }

    ShaderSource& _source;
    Stage _stage = Stage::Shared;
    PassState _state;
    std::string _shared;  // by all passes
};

}  // namespace

bool ShaderSource::AddPart(std::string name, std::string_view text) {
    return Parts().emplace(std::move(name), text).second;
}

ShaderSource ShaderSource::Parse(std::string name, std::string_view text) {
    ShaderSource source;
    source.name = std::move(name);
    Parser parser(source);
    parser.Read(text, "");
    parser.Finish();
    return source;
}
