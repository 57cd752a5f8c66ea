/*
 * Looks up what decal categories are called and finds the category of a scene object by climbing
 * its parents. AfterRead completes the list so that None and every single category has one entry.
 */
#include "gamedata/items/DecalCategory.h"

#include "engine/scene/SceneObject.h"
#include "gamedata/GameDatabase.h"

const DecalCategoryMetadata* DecalCategoryMetadataList::GetMetadata(DecalCategory category) const {
    // Matches the exact value, so a combination of flags gives null unless it has an entry itself.
    // The pointer leads into the list.
    const auto found = std::ranges::find(_entries, category, &DecalCategoryMetadata::DecalCategory);
    return found == _entries.end() ? nullptr : &*found;
}

void DecalCategoryMetadataList::AfterRead() {
    for (const auto& [name, value] : EnumNamesOf(DecalCategory{})) {
        const auto category = DecalCategory(value);
        // At most one bit set lets None and single flags pass, but not AnyWindow, which has three.
        if (std::popcount(std::uint32_t(value)) <= 1 && !GetMetadata(category))
            _entries.push_back({category, std::string(name)});
    }
    // Of duplicates the first stays, in the order of the list.
    std::vector<DecalCategoryMetadata> first;
    for (auto& entry : _entries)
        if (std::ranges::find(first, entry.DecalCategory, &DecalCategoryMetadata::DecalCategory) == first.end())
            first.push_back(std::move(entry));
    _entries = std::move(first);
}

const DecalCategoryMetadata* DecalCategoryUtility::GetMetadata(DecalCategory category) {
    return GameDatabase::First<DecalCategoryMetadataList>().GetMetadata(category);
}

DecalCategory DecalCategoryUtility::DetermineCategory(const SceneObject& sceneObject) {
    for (const auto* object = &sceneObject; object; object = object->Parent()) {
        const auto* provider = object->GetComponent<IDecalCategoryProvider>();
        if (provider && provider->DecalCategory() != DecalCategory::None) return provider->DecalCategory();
    }
    return DecalCategory::None;
}
