// A map of a part of the skin, so that panels can be drawn and meshed in the plane.
//
// Its grid lines lie close where the skin bends and far apart where it is flat: a mesh on whole grid places needs few
// triangles. The same place in metres is what textures are laid out by.
#pragma once
#include "cooker/cars/Skin.h"

namespace cook {

class Chart {
public:
    struct Size {
        float columns, rows;
    };
    // Seen from the car's long axis at a height, from one z to another: sides, bonnet, roof.
    static Chart AroundAxis(const Skin& skin, float height, float fromZ, float toZ);
    // Seen from a point towards the front (1) or the rear (-1): bumpers and tailgates.
    static Chart AroundPoint(const Skin& skin, Vec3 centre, float facing);
    Chart With(Size size) const;  // the same map with a finer or coarser grid

    Vec2 ToGrid(Vec3 point) const;
    Vec3 ToSkin(Vec2 grid) const;
    Vec2 ToMetres(Vec2 grid) const;
    std::vector<Vec3> Line(Vec3 from, Vec3 to) const;  // straight as seen from the axis or point
    Vec3 NormalAt(Vec3 point) const;
    const Skin& GetSkin() const { return *_skin; }

private:
    static constexpr int Along = 128, Across = 320;
    Chart(const Skin& skin, bool isAxis, Vec3 centre, float facing, Vec2 from, Vec2 to);
    Vec3 Cast(Vec2 angles) const;
    Vec2 AnglesOf(Vec3 point) const;
    Vec2 AnglesAt(Vec2 grid) const;
    template<class Table>
    float Read(const Table& table, Vec2 cell) const;

    const Skin* _skin;
    bool _isAxis;
    Vec3 _centre;
    float _facing;
    Vec2 _from, _to;                                       // angles, or z, that the tables cover
    std::vector<float> _column;                            // by place along
    std::vector<float> _row, _lengthAlong, _lengthAcross;  // by place along and across
};

}  // namespace cook
