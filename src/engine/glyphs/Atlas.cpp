/*
 * Packs small bitmaps into one square texture and remembers by key where each lies. For a new key
 * Get has the bitmap made, Place finds room on a shelf, and Store copies it in. When nothing fits,
 * Begin clears everything, at double the size if need be, and the version rises so that holders of
 * old coordinates can tell. All of it shares one State without a lock, so calls must not overlap.
 */
#include "engine/glyphs/Atlas.h"

#include <algorithm>
#include <optional>
#include <string>
#include <unordered_map>

#include "engine/core/Time.h"

namespace {

constexpr int Smallest = 1024, Largest = 4096;

// A strip across the whole texture, filled from the left; `used` is where its free part begins.
struct Shelf {
    int top, height, used;
};
struct State {
    Atlas::Bitmap pixels;
    std::vector<Shelf> shelves;
    std::unordered_map<std::string, Atlas::Entry> entries;
    int size = Smallest;
    std::int64_t firstFrame = 0;  // in which all that is in use came in
    bool isSmall = false;         // that took more than half of it
    int version = 0;
    int changes = 0;
};

State& Now() {
    static auto& state = *new State;
    return state;
}

// Room for a bitmap with an empty pixel around it, or nothing.
std::optional<IVec2> Place(State& state, int width, int height) {
    Shelf* best = nullptr;
    int end = 0;
    for (auto& shelf : state.shelves) {
        end = shelf.top + shelf.height;
        // A bitmap must fill at least three quarters of the shelf's height, to waste little: a
        // shelf of 20 takes heights from 15 to 20.
        const bool fits = height <= shelf.height && height * 4 >= shelf.height * 3 && shelf.used + width <= state.size;
        if (fits && (!best || shelf.height < best->height)) best = &shelf;
    }
    if (!best) {
        if (end + height > state.size || width > state.size) return std::nullopt;
        // Heights are rounded up to a multiple of 4, so that similar sizes share a shelf: 17 opens
        // one of 20, unless the texture ends before.
        best = &state.shelves.emplace_back(Shelf{end, (height + 3) / 4 * 4, 0});
        best->height = std::min(best->height, state.size - end);
    }
    const IVec2 place{best->used, best->top};
    best->used += width;
    return place;
}

std::optional<Vec4> Store(State& state, const Atlas::Bitmap& bitmap) {
    const auto place = Place(state, bitmap.width + 2, bitmap.height + 2);
    if (!place) return std::nullopt;
    const int x = place->x + 1, y = place->y + 1;
    for (int row = 0; row < bitmap.height; ++row)
        std::copy_n(bitmap.coverage.begin() + row * bitmap.width, bitmap.width,
                    state.pixels.coverage.begin() + (y + row) * state.size + x);
    ++state.changes;
    // Passing the middle in the very frame in which the atlas began means that one frame needs
    // this much. The next time it is full, it grows instead of just starting over.
    state.isSmall |= Time::FrameCount() == state.firstFrame && y > state.size / 2;
    return Vec4(x, y + bitmap.height, x + bitmap.width, y) / float(state.size);
}

void Begin(State& state) {
    state.pixels = {state.size, state.size,
                    std::vector<std::uint8_t>(std::size_t(state.size) * std::size_t(state.size))};
    state.entries.clear();
    state.firstFrame = Time::FrameCount();
    state.isSmall = false;
    // The first shelf is taken whole by the filled pixels at the corner, so no bitmap can land on
    // them.
    state.shelves = {{0, 4, 4}};
    for (int y = 0; y < 2; ++y) std::fill_n(state.pixels.coverage.begin() + y * state.size, 2, 255);
    ++state.changes;
}

}  // namespace

// The reference holds only until the atlas begins anew, as that clears the entries; merely adding
// others does not move it.
const Atlas::Entry& Atlas::Get(const std::string& key, const std::function<Entry(Bitmap&)>& make) {
    auto& state = Now();
    if (state.shelves.empty()) Begin(state);
    if (const auto found = state.entries.find(key); found != state.entries.end()) return found->second;
    Bitmap bitmap;
    Entry entry = make(bitmap);
    entry.width = bitmap.width, entry.height = bitmap.height;
    if (bitmap.width > 0 && bitmap.height > 0) {
        auto uv = Store(state, bitmap);
        // This ends: after Begin there are no entries, so each further failure doubles the size,
        // from 1024 at most up to 4096, where the loop gives up.
        while (!uv) {
            const bool isEmpty = state.entries.empty();
            if (isEmpty && state.size == Largest) break;  // larger than any texture: it is not drawn
            if (isEmpty || state.isSmall) state.size = std::min(Largest, state.size * 2);
            ++state.version;
            Begin(state);
            uv = Store(state, bitmap);
        }
        if (!uv) entry.width = entry.height = 0;
        entry.uv = uv.value_or(Vec4{0});
    }
    return state.entries.emplace(key, entry).first->second;
}

int Atlas::Version() { return Now().version; }
const Atlas::Bitmap& Atlas::Pixels() {
    auto& state = Now();
    if (state.shelves.empty()) Begin(state);
    return state.pixels;
}
int Atlas::ChangeCount() { return Now().changes; }
void Atlas::Reset() {
    // The version goes on from its old value; starting at 0 again, it could equal one that
    // somebody still holds.
    const int version = Now().version;
    Now() = {};
    Now().version = version + 1;
}
