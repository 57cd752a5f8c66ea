#include "cooker/cars/Bodyshop.h"

#include <algorithm>

#include "cooker/cars/Panel.h"

namespace cook {
namespace {

Skin MakeSkin(const CarDocument& car) {
    const float axle = car.Wheelbase / 2, arch = car.TyreRadius + car.ArchGap;
    return Skin(car.Tub, car.Cabin, car.Ridges,
                {{axle, car.TyreRadius, arch, car.Flare.x}, {-axle, car.TyreRadius, arch, car.Flare.y}}, car.Blend);
}

void Append(Path& path, Path more) {
    for (Vec3 point : more) {
        if (path.empty() || glm::length(path.back() - point) > 0.001f) path.push_back(point);
    }
}
Path Reversed(Path path) {
    std::ranges::reverse(path);
    return path;
}
// Closes a right half whose ends lie in the middle with its mirror picture.
Path Whole(const Path& half) {
    Path whole = half;
    Append(whole, Reversed(Mirrored(half)));
    while (glm::length(whole.back() - whole.front()) < 0.002f) whole.pop_back();
    return whole;
}

}  // namespace

Detail DetailOf(int level) {
    switch (level) {
        case 0:
            return {};
        case 1:
            return {{20, 30}, {12, 13}, 0.006f, 1};
        default:
            return {{11, 17}, {7, 7}, 0.022f, level};
    }
}

CarShape::CarShape(const CarDocument& car)
    : skin(MakeSkin(car)),
      axis(Chart::AroundAxis(skin, car.AxisHeight, -car.Length / 2 + 0.12f, car.Length / 2 - 0.12f)),
      front(Chart::AroundPoint(skin, {0, std::min(0.46f, car.AxisHeight + 0.05f), car.Wheelbase / 2 - 0.1f}, 1)),
      rear(Chart::AroundPoint(skin, {0, 0.56f, -car.Wheelbase / 2 + 0.1f}, -1)) {}

Bodyshop::Bodyshop(const CarDocument& document, const CarShape& shape, const Detail& detail)
    : _document(document),
      _detail(detail),
      _skin(shape.skin),
      _axis(shape.axis.With(detail.axis)),
      _front(shape.front.With(detail.ends)),
      _rear(shape.rear.With(detail.ends)) {}

Path Bodyshop::Arch(float axle, float from, float to) const {
    Path path;
    const int steps = std::max(2, int(std::abs(to - from) / 2.5f));
    for (int i = 0; i <= steps; ++i) {
        const float angle = glm::radians(from + (to - from) * float(i) / float(steps));
        path.push_back(_skin.Seen(View::Side, {axle + std::cos(angle) * ArchRadius(),
                                               _document.TyreRadius + std::sin(angle) * ArchRadius()}));
    }
    return path;
}

Path Bodyshop::Across(const std::vector<Vec3>& corners) const {
    Path path;
    for (std::size_t i = 0; i + 1 < corners.size(); ++i) Append(path, _axis.Line(corners[i], corners[i + 1]));
    return path;
}

Path Bodyshop::GapPath(float facing) const {
    const auto& cuts = _document.Cuts;
    const bool isFront = facing > 0;
    const float angle = isFront ? cuts.FrontGap : 180 - cuts.RearGap;
    std::vector<Vec3> corners{Arch(facing * FrontAxle(), angle, angle + 0.1f).front()};
    for (Vec2 via : isFront ? cuts.FrontGapVia : cuts.RearGapVia) corners.push_back(_skin.Seen(View::Side, via));
    corners.push_back(_skin.Seen(View::Top, isFront ? cuts.BonnetCorner : cuts.BootCorner));
    return Across(corners);
}

Path Bodyshop::BowPath(Vec2 corner, float middle) const {
    std::vector<Vec2> line;
    for (int i = 0; i <= 40; ++i) {
        const float x = corner.x * (1 - float(i) / 40), share = x / corner.x;
        line.push_back({x, middle + (corner.y - middle) * share * share});
    }
    return OnSkin(_skin, View::Top, line);
}

Path Bodyshop::AlongEnd(float facing, float height, float toZ) const {
    Path path;
    const float centre = facing * (FrontAxle() - 0.1f);
    for (int i = 0; i <= 240; ++i) {
        const float angle = glm::radians(float(i) * 0.5f);
        path.push_back(_skin.Along({0, height, centre}, {std::sin(angle), 0, facing * std::cos(angle)}));
        if ((path.back().z - toZ) * facing < 0) break;
    }
    return path;
}

std::vector<Path> Bodyshop::PathsOf(const Drawing& drawing, const std::vector<Vec2>& points) const {
    const auto path = OnSkin(_skin, drawing.On, Draw(points, drawing.Rounding));
    if (drawing.IsMiddle) return {path};
    return {path, Reversed(Mirrored(path))};
}

void Bodyshop::AddRecess(CarMesh& mesh, const Chart& chart, const Recess& recess) const {
    const auto points = OutlineOf(recess);
    PanelStyle style{{recess.Surface, recess.Tint.Rgb()}, -recess.Depth, -0.004f, 0, _detail.tolerance};
    if (recess.Depth > 0)
        for (const auto& path : PathsOf(recess, points)) CutPanel(mesh, chart, {path}, style);
    for (const auto& inlay : recess.Inlays) {
        if (_detail.level > 1 && inlay.Surface == CarSurface::Trim) continue;
        for (int k = 0; k < inlay.Repeat; ++k) {
            auto shape = OutlineOf(inlay);
            for (auto& point : shape) point += inlay.Step * float(k);
            const auto outer = PathsOf(inlay, shape);
            Drawing ring = inlay;
            ring.Rounding = std::max(inlay.Rounding - inlay.Ring, 0.0f);
            const auto inner = inlay.Ring <= 0 ? std::vector<Path>{}
                                               : PathsOf(ring, shape.size() == 1 ? shape : Inset(shape, inlay.Ring));
            style = {{inlay.Surface, inlay.Tint.Rgb()},
                     inlay.Rise - recess.Depth,
                     0,
                     _detail.level > 1 ? 0 : inlay.Rise,
                     _detail.tolerance};
            for (std::size_t i = 0; i < outer.size(); ++i) {
                std::vector<Path> outlines{outer[i]};
                if (!inner.empty()) outlines.push_back(inner[i]);
                CutPanel(mesh, chart, outlines, style);
            }
        }
    }
}

void Bodyshop::AddWindow(CarMesh& mesh, CarMesh& glass, const Chart& chart, const Window& window) const {
    const auto points = OutlineOf(window);
    const auto outer = PathsOf(window, points), inner = PathsOf(window, Inset(points, window.Seal));
    for (std::size_t i = 0; i < outer.size(); ++i) {
        const Finish seal{CarSurface::Trim, Vec3{0.006f}};
        CutPanel(mesh, chart, {outer[i], inner[i]},
                 {seal, -0.003f, -0.004f, _detail.level > 0 ? 0 : 0.01f, _detail.tolerance});
        CutPanel(glass, chart, {inner[i]},
                 {{CarSurface::Glass, Vec3{0.012f, 0.014f, 0.02f}}, -0.006f, -0.002f, 0, _detail.tolerance});
    }
}

void Bodyshop::AddPanel(CarMesh& mesh, const Chart& chart, const Path& half, Panel panel, CarMesh* windows,
                        const std::vector<Recess>& recesses) const {
    std::vector<Path> outlines{Whole(half)};
    PanelStyle style{{}, 0, 0.003f, _detail.level > 1 ? 0.0f : 0.014f, _detail.tolerance, mesh.NewIsland({})};
    std::vector<float> hems{style.hem};
    for (const auto& recess : recesses) {
        if (recess.In != panel) continue;
        if (recess.Depth > 0)
            for (auto& path : PathsOf(recess, OutlineOf(recess)))
                outlines.push_back(std::move(path)), hems.push_back(recess.Depth + 0.004f);
        AddRecess(mesh, chart, recess);
    }
    for (const auto& window : _document.Windows) {
        if (window.In != panel) continue;
        for (auto& path : PathsOf(window, OutlineOf(window)))
            outlines.push_back(std::move(path)), hems.push_back(0.008f);
        AddWindow(mesh, windows[int(window.Place)], chart, window);
    }
    style.hems = hems;
    CutPanel(mesh, chart, outlines, style);
    if (panel == Panel::Body && _detail.level < 2) AddGrooves(mesh);
}

// Lines that are too fine to cut: dark strips on the skin.
void Bodyshop::AddGrooves(CarMesh& mesh) const {
    // Above a panel that may stand out from the skin by its tolerance.
    constexpr float HalfWidth = 0.0035f;
    const float lift = 0.0045f + _detail.tolerance;
    const Finish gap{CarSurface::Gap, Vec3{0.003f}};
    const int smoothing = mesh.NewSmoothing();
    for (const auto& groove : _document.Grooves) {
        const bool isClosed = groove.Points.size() == 1 || groove.IsMiddle;
        const auto right = OnSkin(_skin, groove.On, Draw(OutlineOf(groove), groove.Rounding, isClosed));
        for (const auto& path :
             groove.IsMiddle ? std::vector<Path>{right} : std::vector<Path>{right, Mirrored(right)}) {
            const std::size_t count = path.size(), last = isClosed ? count : count - 1;
            const auto isStraight = [&](std::size_t from, std::size_t to) {
                const Vec3 start = path[from], way = glm::normalize(path[to % count] - start);
                for (std::size_t k = from + 1; k < to; ++k)
                    if (glm::length(glm::cross(path[k] - start, way)) > _detail.tolerance) return false;
                return true;
            };
            for (std::size_t i = 0, next; i < last; i = next) {
                next = i + 1;
                while (next < last && next < i + 12 && isStraight(i, next + 1)) ++next;
                const auto edge = [&](std::size_t k, float side) {
                    const Vec3 place = path[k % count], normal = _skin.Normal(place);
                    const Vec3 along = isClosed ? path[(k + 1) % count] - path[(k + count - 1) % count]
                                                : path[std::min(k + 1, count - 1)] - path[k > 0 ? k - 1 : 0];
                    const Vec3 across = glm::normalize(glm::cross(normal, along)) * (side * HalfWidth);
                    return Corner{place + across + normal * lift, {}, normal};
                };
                mesh.Quad(edge(i, -1), edge(next, -1), edge(next, 1), edge(i, 1), gap, -1, smoothing);
            }
        }
    }
}

CarMesh Bodyshop::BuildBonnet(const std::vector<Recess>& recesses) const {
    const auto& cuts = _document.Cuts;
    const Path cowl = BowPath(cuts.CowlCorner, cuts.Cowl), front = BowPath(cuts.BonnetCorner, cuts.BonnetFront);
    Path outline = Reversed(cowl);
    Append(outline, Across({cowl.front(), front.front()}));
    Append(outline, front);
    CarMesh bonnet;
    AddPanel(bonnet, _axis, outline, Panel::Bonnet, nullptr, recesses);
    return bonnet;
}

CarParts Bodyshop::BuildPanels() const {
    CarParts parts;
    const auto& cuts = _document.Cuts;
    const float axle = FrontAxle(), radius = ArchRadius(), wheel = _document.TyreRadius;
    const Path cowl = BowPath(cuts.CowlCorner, cuts.Cowl), bonnetFront = BowPath(cuts.BonnetCorner, cuts.BonnetFront);
    const Path boot = BowPath(cuts.BootCorner, cuts.Boot);
    const Path bonnetSide = Across({cowl.front(), bonnetFront.front()});
    const Path frontGap = GapPath(1), rearGap = GapPath(-1);
    // Where the arch meets a level below the axle.
    const auto archEnd = [&](float height) {
        return glm::degrees(std::asin(std::clamp((height - wheel) / radius, -0.95f, 0.95f)));
    };

    Path body = Reversed(cowl);
    Append(body, bonnetSide);
    Append(body, Reversed(frontGap));
    const float skirt = archEnd(cuts.SkirtTop);
    Append(body, Arch(axle, cuts.FrontGap, 180 - skirt));
    const Path sill = Across({body.back(), Arch(-axle, skirt, skirt + 1).front()});
    Append(body, sill);
    Append(body, Arch(-axle, skirt, 180 - cuts.RearGap));
    Append(body, rearGap);
    Append(body, boot);
    AddPanel(parts.body, _axis, body, Panel::Body, parts.windows, _document.Details);

    parts.bonnet = BuildBonnet(_document.Details);

    const auto endPath = [&](float facing, float floor, float gapAngle, const Path& gap, const Path& top) {
        Path path = Reversed(top);
        Append(path, Reversed(gap));
        const float low = archEnd(floor);
        Append(path, facing > 0 ? Arch(axle, gapAngle, low) : Arch(-axle, 180 - gapAngle, 180 - low));
        Append(path, Reversed(AlongEnd(facing, floor, path.back().z)));
        path.back().x = 0;
        return path;
    };
    AddPanel(parts.front, _front, endPath(1, cuts.FrontFloor, cuts.FrontGap, frontGap, bonnetFront), Panel::Front,
             parts.windows, _document.Details);

    // The rear end is one outline, parted between tail and bumper.
    const auto split = std::ranges::find_if(rearGap, [&](Vec3 point) { return point.y > cuts.BumperTop; });
    const Path lowGap(rearGap.begin(), split), highGap(split, rearGap.end());
    const Path parting = AlongEnd(-1, cuts.BumperTop, highGap.front().z);
    AddPanel(parts.rear, _rear, endPath(-1, cuts.RearFloor, cuts.RearGap, lowGap, Reversed(parting)), Panel::Rear,
             parts.windows, _document.Details);
    Path tail = Reversed(boot);
    Append(tail, Reversed(highGap));
    Append(tail, Reversed(parting));
    AddPanel(parts.body, _rear, tail, Panel::Tail, parts.windows, _document.Details);

    const float low = archEnd(cuts.SkirtFloor);
    Path skirts = sill;
    Append(skirts, Arch(-axle, skirt, low));
    Append(skirts, Across({skirts.back(), Arch(axle, 180 - low, 180 - low + 1).front()}));
    Append(skirts, Arch(axle, 180 - low, 180 - skirt));
    const PanelStyle style{{}, 0, 0.003f, _detail.level > 1 ? 0.0f : 0.03f, _detail.tolerance};
    CutPanel(parts.skirts, _axis, {skirts}, style);
    CutPanel(parts.skirts, _axis, {Reversed(Mirrored(skirts))}, style);
    return parts;
}

}  // namespace cook
