/*
 * Looks over what the canvases draw at this moment and reports labels that are hard to read.
 * Screen takes a snapshot of the graphics, lowest first; ReadText turns its labels into boxes
 * around their letters. Find drops those that are not meant to be read now, then runs the checks,
 * which add their faults to each Text. The order of the snapshot decides what lies over what, and
 * the texts point into it, so it must neither change nor go before they do.
 */
#include "engine/showcase/Legibility.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/controls/ScrollRect.h"
#include "engine/controls/Selectable.h"
#include "engine/glyphs/Atlas.h"
#include "engine/glyphs/TextLayout.h"
#include "engine/graphics/Texture.h"
#include "engine/input/Devices.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"

namespace {

constexpr float SmallestLetters = 11.5f;  // pixels to the em
constexpr float LeastVisible = 0.3f;      // of a letter: what cannot be used now lies under shade

// What a graphic inherits from the objects above it. Collect passes it by value, so that what one
// branch changes does not reach its siblings.
struct View {
    float alpha = 1;
    std::shared_ptr<const ClipShape> clip;
    const ScrollRect* list = nullptr;  // that cuts there
};

// One drawn graphic of the snapshot. The mesh belongs to the graphic and is only pointed to.
struct Seen {
    Graphic* graphic = nullptr;
    View view;
    const UiMesh* mesh = nullptr;
    Mat4 toWorld{1}, toLocal{1};
    Bounds area;  // pixels of the screen
};

// All four corners are needed: under a rotation any of them may be the outermost.
Bounds InWorld(const Mat4& toWorld, const Rect& area) {
    Bounds bounds;
    for (const Vec2& corner : {area.Min(), area.Max(), Vec2{area.x, area.Top()}, Vec2{area.Right(), area.y}})
        bounds.Add(Vec3(Vec2(toWorld * Vec4(corner, 0, 1)), 0));
    return bounds;
}

bool Holds(const Bounds& area, Vec2 point) {
    return point.x >= area.min.x && point.x <= area.max.x && point.y >= area.min.y && point.y <= area.max.y;
}

// How much of a point a graphic covers.
float Cover(const Seen& seen, Vec2 point) {
    // The area is already cut to the mask's bounds, so a point outside those is not covered.
    if (!Holds(seen.area, point)) return 0;
    const Vec2 place = Vec2(seen.toLocal * Vec4(point, 0, 1));
    float left = 1;
    const auto& [vertices, indices] = *seen.mesh;
    for (std::size_t i = 0; i + 2 < indices.size(); i += 3) {
        const UiVertex &a = vertices[indices[i]], &b = vertices[indices[i + 1]], &c = vertices[indices[i + 2]];
        const Vec2 ab = Vec2(b.position - a.position), ac = Vec2(c.position - a.position),
                   ap = place - Vec2(a.position);
        // Twice the signed area of the triangle. Dividing by it gives the weights of b and c for
        // either winding. With a at (0,0), b at (4,0), c at (0,4) and the point (1,1) it is 16,
        // the weights are 0.25 each, and a gets the remaining 0.5. Flat triangles would divide by
        // zero and are skipped.
        const float area = ab.x * ac.y - ab.y * ac.x;
        if (area == 0) continue;
        const float atB = (ap.x * ac.y - ap.y * ac.x) / area, atC = (ab.x * ap.y - ab.y * ap.x) / area;
        if (atB < 0 || atC < 0 || atB + atC > 1) continue;
        const float atA = 1 - atB - atC;
        float alpha = (float(a.colour.a) * atA + float(b.colour.a) * atB + float(c.colour.a) * atC) / 255;
        const Vec4 uv = a.uv0 * atA + b.uv0 * atB + c.uv0 * atC;
        if (const auto* texture = seen.graphic->MainTexture()) {
            // Clamped because a share of 1 would fall one past the end: 1 * 64 becomes 63. A
            // texture that cannot be read this way counts with the alpha of its vertices alone.
            const auto at = [](float share, int size) { return std::clamp(int(share * float(size)), 0, size - 1); };
            if (texture->IsReadable() && texture->Shape().format == TextureFormat::Rgba8)
                alpha *= texture->PixelAt(at(uv.x, texture->Width()), at(uv.y, texture->Height())).a;
        } else if (uv.z == 0) {
            const auto& atlas = Atlas::Pixels();
            const IVec2 pixel = glm::clamp(IVec2(Vec2(uv) * float(atlas.width)), IVec2{0}, IVec2{atlas.width - 1});
            alpha *= float(atlas.coverage[std::size_t(pixel.y * atlas.width + pixel.x)]) / 255;
        }
        // Triangles that overlap add up as layers do: two of alpha 0.5 let a quarter through and
        // cover 0.75.
        left *= 1 - alpha;
    }
    return (1 - left) * seen.view.alpha;
}

bool IsHeld(const Seen& seen) {
    return std::ranges::any_of(Devices::Touches(),
                               [&](const Touch& touch) { return Holds(seen.area, touch.position); });
}

// What can be seen of a point of one thing through all that lies over it, but for its own parts. A finger lifts what it
// holds.
float Visibility(const Seen& seen, Vec2 point, const std::vector<Seen>& all, const Seen** worst = nullptr) {
    // The walk starts right behind seen in memory, so seen must be an element of all, not a copy.
    // Covers of 0.5 and 0.4 leave 0.5 * 0.6 = 0.3. Worst ends as the topmost thing that covers
    // more than 0.4 of the point, not the strongest, and keeps its old value if there is none.
    float left = 1;
    for (const auto* each = &seen + 1; each < all.data() + all.size(); ++each) {
        if (each->graphic->As<Label>() || !Holds(each->area, point) || IsHeld(*each)) continue;
        if (each->graphic->Owner().IsChildOf(seen.graphic->Owner())) continue;
        const float cover = Cover(*each, point);
        left *= 1 - cover;
        if (worst && cover > 0.4f) *worst = each;
    }
    return left;
}

// All that canvases draw, the lowest first. What a whole layer hides is left out, and so are cards under others.
class Screen {
public:
    Screen() {
        // Brings the canvases up to date first, so that the meshes and places read below are
        // current.
        Canvas::ForceUpdateAll();
        for (auto* canvas : Canvas::All()) {
            const auto* above = canvas->Owner().Parent();
            Collect(canvas->Owner(), *canvas, {.alpha = above ? CanvasGroup::AlphaOf(*above) : 1});
        }
        // Hidden cards are gathered first and removed afterwards, because IsHidden depends on what
        // follows a card in the list.
        std::vector<const SceneObject*> hidden;
        for (const auto& seen : _seen)
            if (!seen.graphic->As<Label>() && IsHidden(seen)) hidden.push_back(&seen.graphic->Owner());
        std::erase_if(_seen, [&](const Seen& seen) {
            return std::ranges::any_of(hidden,
                                       [&](const auto* card) { return seen.graphic->Owner().IsChildOf(*card); });
        });
    }
    const std::vector<Seen>& All() const { return _seen; }

private:
    // Goes depth first, an object before its children, which yields the drawing order that the
    // other functions rely on.
    void Collect(SceneObject& object, const Canvas& canvas, View view) {
        std::shared_ptr<const ClipShape> clipBelow;
        // Groups are read before any graphic is added, so the order of components does not matter
        // for alpha. A nested canvas that is drawn apart ends the walk here; the constructor
        // starts from the canvases themselves and would otherwise collect it twice.
        for (auto* component : object.Components()) {
            if (!component->IsActiveAndEnabled()) continue;
            if (const auto* group = component->As<CanvasGroup>())
                view.alpha = group->IgnoresParentGroups() ? group->Alpha() : view.alpha * group->Alpha();
            else if (const auto* mask = component->As<IClipper>())
                clipBelow = ClipShape::Cut(view.clip.get(), mask->ClipOutline());
            else if (const auto* inner = component->As<Canvas>(); inner && inner != &canvas && inner->IsDrawnApart())
                return;
        }
        // Alphas multiply on the way down: 0.6 within 0.8 gives 0.48, and the object goes with all
        // its children.
        if (view.alpha < 0.5f) return;
        for (auto* component : object.Components())
            if (auto* graphic = component->As<Graphic>(); graphic && component->IsActiveAndEnabled())
                Add(*graphic, canvas, view);
        // List and mask take effect only now, after the object's own graphics: they concern its
        // children.
        if (const auto* list = object.GetComponent<ScrollRect>()) view.list = list;
        if (clipBelow) view.clip = std::move(clipBelow);
        for (auto* child : std::vector(object.Children().begin(), object.Children().end()))
            if (child->ActiveSelf()) Collect(*child, canvas, view);
    }

    void Add(Graphic& graphic, const Canvas& canvas, const View& view) {
        Seen seen{.graphic = &graphic, .view = view, .toWorld = graphic.Owner().LocalToWorld()};
        const float factor = canvas.ScaleFactor(), scale = glm::length(Vec3(seen.toWorld[0]));
        // The scale relative to the canvas, rounded to quarter powers of two, so that small
        // changes of size ask for the same mesh. With scale 3 and factor 2 it is 1.5, which rounds
        // to 2^0.5, about 1.41. The lower bound keeps the logarithm finite at scale zero.
        const float step = std::exp2(std::round(4 * std::log2(std::max(scale, 1e-3f) / factor)) / 4);
        seen.mesh = &graphic.Mesh(factor * step);
        if (seen.mesh->indices.empty()) return;
        seen.toLocal = glm::inverse(seen.toWorld);
        for (const auto& vertex : seen.mesh->vertices) seen.area.Add(Vec3(seen.toWorld * Vec4(vertex.position, 1)));
        if (view.clip) {
            const Bounds cut = view.clip->Around();
            // The mask cuts sideways and upright only, hence the huge depth. A graphic wholly
            // outside ends with its minimum above its maximum, and Holds then finds no point in
            // it.
            seen.area.min = glm::max(seen.area.min, Vec3(Vec2(cut.min), -1e9f));
            seen.area.max = glm::min(seen.area.max, Vec3(Vec2(cut.max), 1e9f));
        }
        // Whatever was drawn before lies behind a full screen and is forgotten; the graphic itself
        // is added after that.
        if (FillsScreen(seen)) _seen.clear();
        _seen.push_back(seen);
    }

    // A card with all that is on it: others lie on every part of it.
    bool IsHidden(const Seen& card) const {
        // Only things with children count as cards. Nine points are tried, near the edges and in
        // the middle; one that is still more than a fifth visible is enough to keep the card.
        if (card.graphic->Owner().Children().empty()) return false;
        const Vec2 corner = Vec2(card.area.min), size = Vec2(card.area.Size());
        for (const float x : {0.06f, 0.5f, 0.94f})
            for (const float y : {0.06f, 0.5f, 0.94f})
                if (Visibility(card, corner + size * Vec2{x, y}, _seen) > 0.2f) return false;
        return true;
    }

    static bool FillsScreen(const Seen& seen) {
        // Five samples stand for the whole screen: near the four corners and in the centre, each
        // at least half covered.
        const Vec2 screen = Devices::ScreenSize();
        for (const Vec2& share :
             {Vec2{0.02f, 0.02f}, Vec2{0.98f, 0.02f}, Vec2{0.02f, 0.98f}, Vec2{0.98f, 0.98f}, Vec2{0.5f, 0.5f}})
            if (Cover(seen, screen * share) < 0.5f) return false;
        return true;
    }

    std::vector<Seen> _seen;
};

// A label with what the checks need to know of it, in pixels of the screen. Seen points into the
// snapshot, and CheckCover and CheckControls count on that.
struct Text {
    Label* label = nullptr;
    const Seen* seen = nullptr;
    std::vector<Bounds> letters;
    Bounds area;
    std::vector<std::string> faults;
};

Text ReadText(const Seen& seen) {
    Text text{.label = seen.graphic->As<Label>(), .seen = &seen};
    const auto& layout = text.label->Layout();
    const Rect area = text.label->Rectangle().GetRect();
    for (const auto& glyph : layout.Glyphs()) {
        const char16_t character = layout.Text().text[std::size_t(glyph.character)];
        if (!glyph.face || character == ' ' || character == '\n' || character == 0x3000) continue;
        // The box is as wide as the advance and 0.7 of the size high, so a letter of size 20 gets
        // 14.
        text.letters.push_back(InWorld(seen.toWorld, {area.x + glyph.position.x, area.Top() + glyph.position.y,
                                                      glyph.advance, glyph.size * 0.7f}));
        text.area.Add(text.letters.back());
    }
    return text;
}

// By how many pixels one area sticks out of another, in one direction.
float Overhang(const Bounds& area, const Bounds& room, int axis) {
    // Negative while the area lies inside. An area from 90 to 130 in a room from 0 to 100 gives
    // max(-90, 30) = 30.
    return std::max(room.min[axis] - area.min[axis], area.max[axis] - room.max[axis]);
}

void CheckSize(Text& text) {
    const auto& layout = text.label->Layout();
    // Text that carries this mark may be cut without a fault, but its size is still checked.
    const bool isPlayers = text.label->Text().find(RichText::LiteralBegin) != std::string::npos;
    if (layout.IsCut() && !isPlayers) text.faults.push_back("is cut");
    // Sizes are taken after scaling: 14 at a scale of 0.8 makes 11.2 pixels, which is too small.
    // Without any drawn glyph it stays infinite and no fault arises.
    float smallest = INFINITY;
    for (const auto& glyph : layout.Glyphs())
        if (glyph.face) smallest = std::min(smallest, glyph.size * glm::length(Vec3(text.seen->toWorld[0])));
    if (smallest < SmallestLetters) text.faults.push_back(fmt::format("has letters of {:.1f} pixels", smallest));
}

// Whether it belongs to a row of like things that are only to be looked at.
bool IsInFrieze(const SceneObject& object) {
    // Climbs until a level holds at least four children of the same name, the part itself
    // included. That level alone decides: a single Selectable below its parent means that it is no
    // frieze.
    for (const auto* part = &object; part->Parent(); part = part->Parent()) {
        const auto row = part->Parent()->Children();
        const auto isLike = [&](const auto* other) { return other->Name() == part->Name(); };
        if (std::ranges::count_if(row, isLike) > 3) return part->Parent()->GetAllInChildren<Selectable>().empty();
    }
    return false;
}

// Pictures in a row that runs out of the screen, with their names.
bool IsWallpaper(const Text& text) {
    if (!IsInFrieze(text.label->Owner())) return false;
    // There is a parent, since IsInFrieze is true only for objects that have one. From there it
    // climbs to the first ancestor with more than three children and takes these for the cards.
    const auto* row = text.label->Owner().Parent();
    while (row->Parent() && row->Children().size() <= 3) row = row->Parent();
    return std::ranges::any_of(row->Children(), [](const auto* card) {
        const auto* rectangle = RectTransform::On(*card);
        return rectangle && Overhang(InWorld(card->LocalToWorld(), rectangle->GetRect()),
                                     {Vec3{0}, Vec3(Devices::ScreenSize(), 0)}, 0) > 0;
    });
}

void CheckRoom(Text& text) {
    const auto& view = text.seen->view;
    // A pixel of overhang is tolerated. In a direction in which the surrounding list scrolls,
    // sticking out is normal, and a frieze is excused in both.
    const auto check = [&](const Bounds& room, const char* what) {
        for (const int axis : {0, 1}) {
            const bool scrolls = view.list && (axis == 0 ? view.list->Horizontal : view.list->Vertical);
            const float overhang = Overhang(text.area, room, axis);
            if (!scrolls && overhang > 1 && !IsInFrieze(text.label->Owner()))
                text.faults.push_back(
                    fmt::format("{} {:.0f} pixels {}", what, overhang, axis == 0 ? "sideways" : "upright"));
        }
    };
    const Vec2 screen = Devices::ScreenSize();
    check({Vec3{0}, Vec3(screen, 0)}, "leaves the screen by");
    if (view.clip) check(view.clip->Around(), "is cut by a mask by");
    // Looks for the nearest graphic behind the text, from the label's own object upwards, that is
    // at least half opaque and holds the text's centre. Only that one is judged, and only
    // sideways.
    for (const auto* object = &text.label->Owner(); object; object = object->Parent()) {
        const auto* plate = object->GetComponent<Graphic>();
        if (!plate || plate == text.label || !plate->IsActiveAndEnabled() || plate->GetColour().a < 0.5f) continue;
        const Bounds room = InWorld(object->LocalToWorld(), plate->Rectangle().GetRect());
        if (!Holds(room, Vec2(text.area.Centre()))) continue;
        const float overhang = Overhang(text.area, room, 0);
        if (overhang > 1) text.faults.push_back(fmt::format("leaves its plate by {:.0f} pixels", overhang));
        break;
    }
}

void CheckCover(Text& text, const std::vector<Seen>& seen) {
    std::size_t covered = 0;
    const Seen* worst = nullptr;
    for (const auto& letter : text.letters) {
        // The mean visibility of six points. With two of them free and four fully covered it is
        // 0.33 and the letter passes; with one free it is 0.17 and the letter counts as covered.
        float left = 0;
        const Vec2 size = Vec2(letter.Size());
        constexpr Vec2 samples[] = {{0.2f, 0.3f}, {0.5f, 0.3f}, {0.8f, 0.3f}, {0.2f, 0.7f}, {0.5f, 0.7f}, {0.8f, 0.7f}};
        for (const Vec2& share : samples) {
            left += Visibility(*text.seen, Vec2(letter.min) + size * share, seen, &worst) / float(std::size(samples));
        }
        covered += left < LeastVisible;
    }
    // Many faint layers can hide letters without any of them covering more than 0.4 of a point;
    // then there is nothing to name and no fault.
    if (covered > 0 && worst)
        text.faults.push_back(fmt::format("lies under {} with {} of {} letters", worst->graphic->Owner().Path(),
                                          covered, text.letters.size()));
}

void CheckOthers(Text& text, const std::vector<Text>& all) {
    for (const auto& other : all) {
        // Comparing addresses reports each pair once, at the earlier text. For that, text must be
        // an element of all.
        if (&other <= &text || !other.area.Touches(text.area)) continue;
        float crossed = 0;
        for (const auto& letter : text.letters)
            for (const auto& across : other.letters) {
                // The overlap of two letters, negative where they are apart. Its smaller side
                // counts as the depth: 8 by 3 pixels is a crossing of 3.
                const Vec2 shared = Vec2(glm::min(letter.max, across.max) - glm::max(letter.min, across.min));
                if (shared.x > 1 && shared.y > 1) crossed = std::max(crossed, std::min(shared.x, shared.y));
            }
        if (crossed > 0)
            text.faults.push_back(
                fmt::format("is crossed by \"{}\" by {:.0f} pixels", other.label->VisibleText(), crossed));
    }
}

void CheckControls(Text& text, const std::vector<Seen>& seen) {
    // The reverse of Visibility: this goes through what was drawn before the label and so lies
    // beneath it.
    for (const auto* each = seen.data(); each < text.seen; ++each) {
        const auto* control = each->graphic->Owner().GetComponent<Selectable>();
        if (!control || Canvas::Of(*control) == Canvas::Of(*text.label)) continue;  // one view lays out both
        const bool isOn = std::ranges::any_of(
            text.letters, [&](const Bounds& letter) { return Cover(*each, Vec2(letter.Centre())) > 0.3f; });
        if (isOn) text.faults.push_back("lies on the button " + control->Owner().Path());
    }
}

}  // namespace

std::vector<Legibility::Flaw> Legibility::Find() {
    const Screen screen;
    std::vector<Text> texts;
    const Vec2 size = Devices::ScreenSize();
    for (const auto& seen : screen.All()) {
        if (!seen.graphic->As<Label>() || seen.graphic->GetColour().a < 0.1f) continue;
        auto text = ReadText(seen);
        // The mask's bounds, or else the screen. Text scrolled out of its list touches no such
        // room and is left out.
        const Bounds room = seen.view.clip ? seen.view.clip->Around() : Bounds{Vec3{0}, Vec3(size, 0)};
        const bool isAway = glm::length(Vec3(seen.toWorld[0])) < 0.05f;  // an animation has made it small
        if (isAway || IsWallpaper(text)) continue;
        const bool isSeen =
            !text.letters.empty() && Bounds{Vec3{0}, Vec3(size, 0)}.Touches(text.area) && room.Touches(text.area);
        if (isSeen) texts.push_back(std::move(text));
    }
    // Words that stand there twice are drawn, as logos are.
    const std::vector<Text> all = texts;
    // Compares with the copy, because the vector shifts its elements while it is being thinned
    // out. Both twins go, as each finds the other. Their centres must be closer than a fifth of
    // the width: under 20 pixels for a text 100 wide.
    std::erase_if(texts, [&](const Text& text) {
        return std::ranges::any_of(all, [&](const Text& other) {
            return other.label != text.label && other.area.Touches(text.area) &&
                   other.label->VisibleText() == text.label->VisibleText() &&
                   glm::length(Vec2(other.area.Centre() - text.area.Centre())) < 0.2f * text.area.Size().x;
        });
    });
    std::vector<Flaw> flaws;
    for (auto& text : texts) {
        CheckSize(text);
        CheckRoom(text);
        CheckCover(text, screen.All());
        // Takes texts itself, not the copy, as it compares addresses; the vector must not grow or
        // shrink during this loop.
        CheckOthers(text, texts);
        CheckControls(text, screen.All());
        for (const auto& fault : text.faults)
            flaws.push_back({text.label->VisibleText(), text.label->Owner().Path(), fault});
    }
    return flaws;
}
