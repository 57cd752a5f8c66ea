// Which parts of a car a decal may cover.
#pragma once
#include "foundation/LocalizedString.h"
#include "gamedata/GameDatabaseElement.h"

class SceneObject;

enum class DecalSurfaces { Body, Windows, All, Mixed };
ENUM_NAMES(DecalSurfaces, Body, Windows, All, Mixed)

enum class DecalCategory : std::int32_t {
    None = 0,
    Body = 1,
    FrontArches = 2,
    FrontBumper = 4,
    FullBodyKit = 8,
    Grill = 16,
    Headlights = 32,
    Hood = 64,
    Mirrors = 128,
    QuarterWindow = 256,
    RearArches = 512,
    RearBumper = 1024,
    RearWindow = 2048,
    Roof = 4096,
    SideSkirts = 8192,
    Spoiler = 16384,
    Taillights = 32768,
    WindowsFront = 65536,
    WindowsSides = 131072,
    WindowsRear = 262144,
    AnyNonWindow = 65535,  // with the quarter and rear windows
    AnyWindow = 458752
};
ENUM_NAMES(DecalCategory, None, Body, FrontArches, FrontBumper, FullBodyKit, Grill, Headlights, Hood, Mirrors,
           QuarterWindow, RearArches, RearBumper, RearWindow, Roof, SideSkirts, Spoiler, Taillights, WindowsFront,
           WindowsSides, WindowsRear, AnyNonWindow, AnyWindow)
constexpr DecalCategory operator|(DecalCategory a, DecalCategory b) {
    return DecalCategory(std::int32_t(a) | std::int32_t(b));
}
constexpr DecalCategory operator&(DecalCategory a, DecalCategory b) {
    return DecalCategory(std::int32_t(a) & std::int32_t(b));
}

struct DecalCategoryMetadata {
    ::DecalCategory DecalCategory = ::DecalCategory::None;
    OptionalLocalizedString Name;
    FIELDS(DecalCategoryMetadata, DecalCategory, Name)
};

// What the single categories are called.
class DecalCategoryMetadataList : public GameDatabaseElement {
public:
    const DecalCategoryMetadata* GetMetadata(DecalCategory category) const;

    void AfterRead();  // a category that content does not name is called as in the code
    FIELDS_OF_DERIVED(DecalCategoryMetadataList, GameDatabaseElement, _entries)

private:
    std::vector<DecalCategoryMetadata> _entries;
};

// Components of a car's model say what they are.
class IDecalCategoryProvider {
public:
    virtual ~IDecalCategoryProvider() = default;
    virtual ::DecalCategory DecalCategory() const = 0;
};

class DecalCategoryUtility {
public:
    static const DecalCategoryMetadata* GetMetadata(DecalCategory category);
    // What the nearest provider says, on the object or above it. One that says None is passed over.
    static DecalCategory DetermineCategory(const SceneObject& sceneObject);
};
