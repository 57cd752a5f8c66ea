#include "cooker/sound/MusicRecipe.h"

#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <sstream>
#include <stdexcept>

#include "cooker/sound/Signal.h"

namespace cook {

namespace {

struct Note {
    double start, length;  // seconds
    float hertz, level;
};

// One note of an instrument, mixed into the part's own track.
void Play(Stereo& track, const Instrument& sound, const Note& note, std::uint32_t seed) {
    const int voices = std::max(sound.Voices, 1);
    const auto first = std::size_t(std::max(0.0, note.start) * SoundRate);
    const auto held = std::size_t(note.length * SoundRate);
    const auto frames =
        std::min(held + std::size_t(sound.Release * 4 * SoundRate), track.Size() - std::min(first, track.Size()));
    const float hertz = sound.Pitch > 0 ? sound.Pitch : note.hertz;
    for (int voice = 0; voice < voices; ++voice) {
        const float spread = voices > 1 ? 2 * float(voice) / float(voices - 1) - 1 : 0;
        Noise noise(seed * 31 + std::uint32_t(voice));
        Filter low, high;
        float phase = (noise.Next() + 1) / 2 * (voices > 1 ? 1.0f : 0), bending = 0, envelope = 0;
        const float gain = note.level / std::sqrt(float(voices));
        const float left = gain * std::sqrt(1 - 0.7f * spread), right = gain * std::sqrt(1 + 0.7f * spread);
        for (std::size_t i = 0; i < frames; ++i) {
            const float t = float(i) / SoundRate;
            if (i < held) {
                const float wanted = t < sound.Attack ? 1.2f : sound.Sustain;
                const float rate =
                    t < sound.Attack ? 2 / std::max(sound.Attack, 0.001f) : 4 / std::max(sound.Decay, 0.001f);
                envelope += (wanted - envelope) * std::min(1.0f, rate / SoundRate);
            } else {
                envelope -= envelope * std::min(1.0f, 4 / std::max(sound.Release, 0.002f) / SoundRate);
            }
            float pitch = hertz * (1 + sound.Detune * spread) *
                          (1 + sound.Vibrato * std::sin(Turn * 5.3f * t) * std::min(1.0f, t * 3));
            if (sound.Fall > 0) pitch *= std::exp2(sound.Fall * std::exp(-t * 45));
            phase += pitch / SoundRate;
            bending += pitch * sound.ModulationRatio / SoundRate;
            const float turned = phase + sound.Modulation * envelope * std::sin(Turn * bending);
            const float place = turned - std::floor(turned);
            float value = 0;
            switch (sound.Shape) {
                case Wave::Sine:
                    value = std::sin(Turn * place);
                    break;
                case Wave::Triangle:
                    value = 4 * std::abs(place - 0.5f) - 1;
                    break;
                case Wave::Saw:
                    value = 2 * place - 1;
                    break;
                case Wave::Square:
                    value = place < 0.5f ? 0.8f : -0.8f;
                    break;
                case Wave::Noise:
                    value = noise.Next();
                    break;
            }
            if (sound.Strike > 0) value += sound.Strike * noise.Next() * std::exp(-t * 90);
            if (i % 16 == 0) {
                low.Set(sound.LowPass * std::exp2(sound.Brightness * envelope), sound.Resonance);
                high.Set(sound.HighPass, 0);
            }
            low.Step(value);
            value = low.low;
            if (sound.HighPass > 0) high.Step(value), value = high.high;
            if (sound.Drive > 0) value = std::tanh(value * (1 + 6 * sound.Drive)) * 0.8f;
            value *= envelope;
            track.left[first + i] += value * left;
            track.right[first + i] += value * right;
        }
    }
}

class Band {
public:
    explicit Band(const MusicRecipe& recipe) : _recipe(recipe), _step(60.0 / recipe.Tempo / 4) {
        int bars = 0;
        for (const auto& section : recipe.Sections) bars += section.Bars;
        _frames = std::size_t((bars * 16 * _step + 2.5) * SoundRate);
    }

    Stereo Perform() {
        Stereo mix(_frames);
        std::vector<float> duck(_frames, 1);
        if (const auto kick = _recipe.Parts.find(_recipe.Kick); kick != _recipe.Parts.end()) {
            for (const auto& note : NotesOf(_recipe.Kick, kick->second)) {
                const auto first = std::size_t(note.start * SoundRate);
                for (std::size_t i = 0; i < SoundRate / 4 && first + i < _frames; ++i)
                    duck[first + i] = std::min(duck[first + i], 0.25f + 0.75f * float(i) / (SoundRate / 4));
            }
        }
        std::uint32_t seed = 1;
        for (const auto& [name, part] : _recipe.Parts) {
            Stereo track(_frames);
            for (const auto& note : NotesOf(name, part)) Play(track, part.Sound, note, ++seed);
            if (part.Echo > 0) AddEcho(track, part.Echo);
            AddRoom(track, part.Room, 1.6f);
            for (std::size_t i = 0; i < _frames; ++i) {
                const float level = part.Level * (part.Ducks ? duck[i] : 1);
                mix.left[i] += track.left[i] * level * std::sqrt(1 - part.Pan);
                mix.right[i] += track.right[i] * level * std::sqrt(1 + part.Pan);
            }
        }
        Noise hiss(77);
        for (std::size_t i = 0; i < _frames; ++i) {
            // A gentle ceiling glues the mix together.
            mix.left[i] = std::tanh((mix.left[i] + hiss.Next() * _recipe.Hiss) * 0.9f);
            mix.right[i] = std::tanh((mix.right[i] + hiss.Next() * _recipe.Hiss) * 0.9f);
            const float left = float(_frames - i) / (2.0f * SoundRate);
            if (left < 1) mix.left[i] *= left, mix.right[i] *= left;
        }
        return mix;
    }

private:
    float Hertz(int scaleStep, int octave) const {
        static constexpr int minor[] = {0, 2, 3, 5, 7, 8, 10}, major[] = {0, 2, 4, 5, 7, 9, 11};
        const int note = (_recipe.Minor ? minor : major)[((scaleStep % 7) + 7) % 7];
        const int octaves = octave + (scaleStep >= 0 ? scaleStep / 7 : (scaleStep - 6) / 7);
        return 440 * std::exp2(float(_recipe.Key + note + 12 * octaves - 69) / 12);
    }

    std::vector<Note> NotesOf(const std::string& name, const MusicPart& part) const {
        std::vector<Note> notes;
        int bar = 0;
        for (const auto& section : _recipe.Sections) {
            std::vector<int> roots;
            std::istringstream chords(section.Chords);
            for (int root; chords >> root;) roots.push_back(root - 1);
            if (roots.empty()) throw std::runtime_error("a section has no chords");
            const bool plays = std::ranges::count(section.Parts, name) > 0;
            for (int i = 0; plays && i < section.Bars; ++i) {
                std::string steps = part.Patterns[std::size_t(i) % part.Patterns.size()];
                std::erase_if(steps, [](char c) { return c == ' ' || c == '|'; });
                if (steps.size() != 16)
                    throw std::runtime_error("a pattern of \"" + name + "\" has " + std::to_string(steps.size()) +
                                             " steps");
                AddBar(notes, part, steps, bar + i, roots[std::size_t(i) % roots.size()]);
            }
            bar += section.Bars;
        }
        return notes;
    }

    void AddBar(std::vector<Note>& notes, const MusicPart& part, const std::string& steps, int bar, int root) const {
        for (int i = 0; i < 16; ++i) {
            const char step = steps[std::size_t(i)];
            if (step == '.' || step == '-') continue;
            int length = 1;
            while (i + length < 16 && steps[std::size_t(i + length)] == '-') ++length;
            const double late = i % 2 ? _recipe.Swing * _step : 0;
            const double start = (bar * 16 + i) * _step + late;
            const float level = step == 'x' || (i % 4 && step != 'X') ? 0.8f : 1;
            const auto add = [&](int scaleStep) {
                notes.push_back({start, length * _step * 0.95, Hertz(scaleStep, part.Octave), level});
            };
            if (step == 'c') {
                for (const int tone : {0, 2, 4}) add(root + tone);
            } else if (step >= '0' && step <= '9') {
                const int tone = step - '0';
                // The chord goes up by thirds to its fifth, then starts again an octave higher.
                add(part.Melody ? tone : root + (tone % 3) * 2 + (tone / 3) * 7);
            } else {
                add(root);
            }
        }
    }

    void AddEcho(Stereo& track, float share) const {
        const auto delay = std::size_t(_step * 3 * SoundRate);
        for (std::size_t i = delay; i < track.Size(); ++i) {
            // Crosses over: an answer from the other side.
            track.left[i] += track.right[i - delay] * share;
            track.right[i] += track.left[i - delay] * share * 0.9f;
        }
    }

    const MusicRecipe& _recipe;
    double _step;
    std::size_t _frames;
};

}  // namespace

AudioSamples MakeMusic(const MusicRecipe& recipe) { return Finish(Band(recipe).Perform(), recipe.Level, true); }

std::string EncodeVorbis(const AudioSamples& samples, float quality) {
    vorbis_info info;
    vorbis_info_init(&info);
    if (vorbis_encode_init_vbr(&info, samples.channels, samples.rate, quality) != 0)
        throw std::runtime_error("the sound cannot be encoded");
    vorbis_comment comment;
    vorbis_comment_init(&comment);
    vorbis_dsp_state state;
    vorbis_analysis_init(&state, &info);
    vorbis_block block;
    vorbis_block_init(&state, &block);
    ogg_stream_state stream;
    ogg_stream_init(&stream, 1);

    std::string file;
    const auto append = [&](const ogg_page& page) {
        file.append(reinterpret_cast<const char*>(page.header), std::size_t(page.header_len));
        file.append(reinterpret_cast<const char*>(page.body), std::size_t(page.body_len));
    };
    ogg_page page;
    ogg_packet head, names, code;
    vorbis_analysis_headerout(&state, &comment, &head, &names, &code);
    for (auto* packet : {&head, &names, &code}) ogg_stream_packetin(&stream, packet);
    while (ogg_stream_flush(&stream, &page)) append(page);

    const auto encode = [&](std::int64_t first, std::int64_t count) {
        if (count > 0) {
            float** buffer = vorbis_analysis_buffer(&state, int(count));
            for (std::int64_t i = 0; i < count; ++i)
                for (int channel = 0; channel < samples.channels; ++channel)
                    buffer[channel][i] =
                        float(samples.data[std::size_t((first + i) * samples.channels + channel)]) / 32768;
        }
        vorbis_analysis_wrote(&state, int(count));
        while (vorbis_analysis_blockout(&state, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            ogg_packet packet;
            while (vorbis_bitrate_flushpacket(&state, &packet)) {
                ogg_stream_packetin(&stream, &packet);
                while (ogg_stream_pageout(&stream, &page)) append(page);
            }
        }
    };
    constexpr std::int64_t piece = 4096;
    for (std::int64_t frame = 0; frame < samples.Frames(); frame += piece)
        encode(frame, std::min(piece, samples.Frames() - frame));
    encode(0, 0);  // nothing follows
    while (ogg_stream_flush(&stream, &page)) append(page);
    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&state);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    return file;
}

}  // namespace cook
