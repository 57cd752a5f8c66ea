// A convex part of the screen outside of which nothing is drawn.
#pragma once
#include <memory>
#include <vector>

#include "engine/glyphs/UiMesh.h"

// Cuts what lies below its object.
class IClipper {
public:
    virtual std::vector<Vec2> ClipOutline() const = 0;  // convex, in the world

protected:
    ~IClipper() = default;
};

class ClipShape {
public:
    enum class Where { Inside, Outside, Across };

    // The part of a shape, or of everything, that lies within an outline.
    static std::shared_ptr<const ClipShape> Cut(const ClipShape* outer, std::vector<Vec2> outline);

    bool IsEmpty() const { return _outline.size() < 3; }
    friend bool operator==(const ClipShape&, const ClipShape&) = default;
    Where Test(const Bounds& bounds) const;
    Bounds Around() const;
    // Adds what is left of the triangles, whose vertices begin at `first`.
    void CutTriangles(std::vector<UiVertex>& vertices, const std::vector<std::uint32_t>& triangles, std::uint32_t first,
                      std::vector<std::uint32_t>& indices) const;

private:
    std::vector<Vec2> _outline;  // counter-clockwise
};
