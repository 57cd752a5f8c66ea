// Builds the panels of one car from its document, at one level of detail.
#pragma once
#include <map>

#include "cooker/cars/CarMesh.h"
#include "cooker/cars/Chart.h"
#include "cooker/cars/Drawing.h"

namespace cook {

struct Detail {
    Chart::Size axis{66, 106}, ends{42, 42};  // grid cells over the whole body, over a bumper with its sides
    float tolerance = 0.0012f;
    int level = 0;  // 0 finest
};
Detail DetailOf(int level);

// What all levels of detail are cut from.
struct CarShape {
    explicit CarShape(const CarDocument& document);
    CarShape(const CarShape&) = delete;
    Skin skin;
    Chart axis, front, rear;
};

struct CarParts {
    CarMesh body, bonnet, front, rear, skirts;
    CarMesh windows[3];  // by WindowPlace
    CarMesh inside;      // wheel wells, floor, seats: what no livery reaches
};

class Bodyshop {
public:
    Bodyshop(const CarDocument& document, const CarShape& shape, const Detail& detail);

    CarParts BuildPanels() const;
    const Skin& GetSkin() const { return _skin; }
    const CarDocument& Document() const { return _document; }
    const Detail& GetDetail() const { return _detail; }
    float FrontAxle() const { return _document.Wheelbase / 2; }
    float ArchRadius() const { return _document.TyreRadius + _document.ArchGap; }
    const Chart& Axis() const { return _axis; }
    CarMesh BuildBonnet(const std::vector<Recess>& recesses) const;
    Path BootEdge() const { return BowPath(_document.Cuts.BootCorner, _document.Cuts.Boot); }  // corner to middle
    // Along the skin at one height, from the middle of an end (1 front, -1 rear) to a place beside it.
    Path AlongEnd(float facing, float height, float toZ) const;

private:
    struct Cut {
        std::vector<Path> outlines;
        std::vector<std::vector<Path>> recesses;
    };
    Path Arch(float axle, float fromDegrees, float toDegrees) const;  // 0 forward, 90 up
    Path Across(const std::vector<Vec3>& corners) const;              // straight on the axis chart
    Path GapPath(float facing) const;                                 // from the arch to where bonnet or boot begin
    Path BowPath(Vec2 corner, float middle) const;                    // in the top view, from the corner to the middle
    void AddPanel(CarMesh& mesh, const Chart& chart, const Path& half, Panel panel, CarMesh* windows,
                  const std::vector<Recess>& recesses) const;
    void AddRecess(CarMesh& mesh, const Chart& chart, const Recess& recess) const;
    void AddWindow(CarMesh& mesh, CarMesh& glass, const Chart& chart, const Window& window) const;
    void AddGrooves(CarMesh& mesh) const;
    std::vector<Path> PathsOf(const Drawing& drawing, const std::vector<Vec2>& points) const;

    CarDocument _document;
    Detail _detail;
    const Skin& _skin;
    Chart _axis, _front, _rear;
};

}  // namespace cook
