// The places on a car that take parts: content/cars/slots.json. A part belongs to the slot that its name begins with,
// "hood_vent" to "hood", where "hood_stock" is the factory's. The definitions call that slot "slot_hood".
#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "cooker/cars/CarMesh.h"
#include "cooker/cars/Skin.h"

namespace cook {

class Job;

// Where its name hangs in the garage: on the skin, over the factory's part.
struct SlotLabel {
    View On = View::Top;
    Vec2 At{0.5f};         // shares of the part, from its lower left in that view
    Vec3 Facing{0, 1, 0};  // whatever faces a side hangs on the other one, too
    FIELDS(SlotLabel, On, At, Facing)
};

// How its parts are photographed, as Shot has it.
struct SlotPicture {
    float Turn = 0, Raise = 0, Reach = 0.3f;  // the reach is a share of the car's length
    std::optional<Vec3> Target;  // shares of half the width, the height and half the length; none: the parts' middle
    FIELDS(SlotPicture, Turn, Raise, Reach, Target)
};

struct BodySlot {
    std::optional<SlotLabel> Label;
    int LiverySize = 512;
    std::vector<std::string> Covers;  // the slots that a kit takes: "kit_wide_front" is its piece in "front"
    SlotPicture Picture;
    FIELDS(BodySlot, Label, LiverySize, Covers, Picture)
};

using Mods =
    std::map<std::string, std::vector<std::string>>;  // with the parts that each consists of: a kit has several

class BodySlots {
public:
    explicit BodySlots(Job& job);

    const std::map<std::string, BodySlot>& All() const { return _slots; }
    const BodySlot& Of(const std::string& part) const;
    Mods ModsOf(const std::map<std::string, CarMesh>& parts) const;
    static std::string FactoryPart(const std::string& slot) { return slot + "_stock"; }
    // What the factory fits, but for what the mod takes the place of.
    std::vector<std::string> FactoryParts(const std::string& mod = {}) const;

private:
    std::map<std::string, BodySlot> _slots;
};

}  // namespace cook
