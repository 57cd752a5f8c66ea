// What the decal editor's parts share: what the decal covers, and on which side of the car it lies.
#include "cars/visuals/livery/DecalReceiver.h"
#include "customisation/livery/DecalLayerEditScreen.h"
#include "gamedata/items/CarItems.h"

using ScreenState = DecalLayerEditScreen::ScreenState;

// Brings the layer's categories in line with this car, then picks the first plane without a camera
// movement.
ScreenState::ScreenState(const Ref<::CarDefinition>& carDefinition,
                         const Ref<::DecalPlacementCamera>& decalPlacementCamera,
                         const Ref<::DecalManager>& decalManager, const Ref<::DecalProjector>& decalProjector,
                         ItemDisplayQueryResolverRef queryResolver)
    : CarDefinition(carDefinition),
      DecalPlacementCamera(decalPlacementCamera),
      DecalManager(decalManager),
      DecalProjector(decalProjector),
      QueryResolver(std::move(queryResolver)) {
    // Gathers the union of what the car's receivers cover, which Mixed surfaces are cut down to
    // below.
    for (const auto* receiver : decalProjector->Owner().Root().GetAllInChildren<DecalReceiver>(true))
        CategoriesPresentOnCar = CategoriesPresentOnCar | receiver->DecalCategory();
    // Layers may come from elsewhere, and from other models.
    const auto categories = decalProjector->DecalCategories();
    switch (decalProjector->DecalSurfaces()) {
        case DecalSurfaces::Windows: {
            using enum DecalCategory;
            const auto whole = {WindowsFront, WindowsSides, WindowsRear, AnyWindow};
            // A window layer keeps its categories only if they equal one entry of the list
            // exactly. WindowsFront alone stays; a combination that is not listed becomes
            // AnyWindow.
            if (std::ranges::find(whole, categories) == whole.end()) decalProjector->SetDecalCategories(AnyWindow);
            break;
        }
        case DecalSurfaces::Mixed:
            // Mixed keeps the layer's own choice, less the categories that no receiver here has.
            decalProjector->SetDecalCategories(categories & CategoriesPresentOnCar);
            break;
        default:
            decalProjector->SetDecalCategories(CategoriesFor(decalProjector->DecalSurfaces()));
    }
    DetermineAndSetActivePlane(true);
    // Listening starts after the first plane is set, so opening a layer does not replace its
    // stored categories with those of the plane.
    OnActivePlaneChanged.Add([this] { ApplyCategoryOnEnter(); });  // from the next one on
}

void ScreenState::SetDecalDefinition(const Ref<DecalDefinition>& definition) {
    if (DecalProjector->DecalDefinition() == definition) return;
    DecalProjector->SetDecalDefinition(definition);
    OnDecalProjectorChanged(ChangeFlags::DecalDefinition);
}

// Raises no event itself but tells whether anything changed, so that a caller can join this with
// other changes in one event.
bool ScreenState::ChangeCategories(DecalCategory categories) {
    if (DecalProjector->DecalCategories() == categories) return false;
    DecalProjector->SetDecalCategories(categories);
    return true;
}

void ScreenState::SetDecalCategory(DecalCategory categories) {
    if (ChangeCategories(categories)) OnDecalProjectorChanged(ChangeFlags::DecalCategories);
}

DecalCategory ScreenState::CategoriesFor(DecalSurfaces surfaces) const {
    using enum DecalCategory;
    switch (surfaces) {
        case DecalSurfaces::Body:
            return AnyNonWindow;
        case DecalSurfaces::Windows:
            return AnyWindow;
        case DecalSurfaces::All:
            return AnyNonWindow | AnyWindow;
        default:
            // Mixed starts from the parts this car really has, without its windows.
            return CategoriesPresentOnCar & AnyNonWindow;
    }
}

void ScreenState::SetDecalSurfaces(DecalSurfaces surfaces) {
    if (DecalProjector->DecalSurfaces() == surfaces) return;
    DecalProjector->SetDecalSurfaces(surfaces);
    // Surfaces and categories are both set before the one event, so listeners never see the new
    // surfaces with the old categories.
    const bool changesCategories = ChangeCategories(CategoriesFor(surfaces));
    OnDecalProjectorChanged(changesCategories ? ChangeFlags::DecalSurfaces | ChangeFlags::DecalCategories
                                              : ChangeFlags::DecalSurfaces);
    // Comes after the surfaces are set, because they decide which planes are searched. The camera
    // glides to the new plane.
    DetermineAndSetActivePlane(false);
}

void ScreenState::DetermineAndSetActivePlane(bool instant) {
    // Only Windows uses the window planes; All and Mixed are placed by the others.
    const auto& planes = DecalProjector->DecalSurfaces() == DecalSurfaces::Windows
                             ? DecalManager->WindowsPlacementPlanesContainer
                             : DecalManager->PlacementPlanesContainer;
    SetActivePlane(
        DecalPlacementPlanesContainer::TryGetMostAlignedPlane(PosAndRot(DecalProjector->Owner()), {planes}).Plane,
        instant);
}

void ScreenState::SetActivePlane(const Ref<DecalPlacementPlane>& plane, bool instant) {
    // With no plane found, or the same one again, the decal and camera stay put and no event is
    // raised.
    if (!plane || plane == ActivePlane) return;
    // The old plane's rotation is taken out and the new one's put in: a decal at 30 degrees within
    // the old plane is at 30 degrees within the new. This needs the old ActivePlane, so it comes
    // before the assignment. On an instant change the rotation is left to SnapToPlane.
    auto& decal = DecalProjector->Owner();
    // It keeps its angle within the planes.
    if (!instant && ActivePlane)
        decal.SetRotation(plane->Owner().Rotation() * glm::inverse(ActivePlane->Owner().Rotation()) * decal.Rotation());
    // The state and the camera get the same plane, and the camera gets it before it is told to
    // move.
    ActivePlane = DecalPlacementCamera->ActivePlane = plane;
    instant ? DecalPlacementCamera->SnapToTarget() : DecalPlacementCamera->SmoothToTarget();
    plane->SnapToPlane(decal, true, false);
    // Raised last, as ApplyCategoryOnEnter reads the new ActivePlane.
    OnActivePlaneChanged();
}

// A plane may bring its own category. The plane's setting wins over its container's, and if
// neither sets one, the decal keeps what it has.
void ScreenState::ApplyCategoryOnEnter() {
    auto category = DecalCategory::None;
    for (const auto& container :
         {DecalManager->PlacementPlanesContainer, DecalManager->WindowsPlacementPlanesContainer}) {
        // The container that holds the active plane gives the fallback, and the search ends there
        // even if it sets none.
        if (std::ranges::find(container->Planes, ActivePlane) == container->Planes.end()) continue;
        if (container->SetDecalCategoryOnEnter) category = container->CategoryOnEnter;
        break;
    }
    if (ActivePlane->SetDecalCategoryOnEnter) category = ActivePlane->CategoryOnEnter;
    if (category != DecalCategory::None) SetDecalCategory(category);
}

// A pack that is already selected stays. Otherwise the first compatible pack with the decal in it
// is taken, and none is selected if no pack has it.
void ScreenState::SelectPackOfDecal() {
    if (SelectedDecalPack) return;
    for (const auto& pack : CarItems::GetAllCompatibleItems<DecalPackDefinition>(*CarDefinition))
        if (std::ranges::count(pack->DecalDefinitions, DecalProjector->DecalDefinition()) > 0) {
            SelectedDecalPack = pack;
            return;
        }
}
