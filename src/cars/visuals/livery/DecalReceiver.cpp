/*
 * Decides how large a receiver's livery texture is and hands the texture to its mesh renderer.
 * Sizes are worked out anew at each call from the set size, the driver and the current
 * multipliers, so HasChanges also notices when only those change. SetCarComponents must come
 * before SetDecalTexture, which does nothing without a manager.
 */
#include "cars/visuals/livery/DecalReceiver.h"

#include <bit>

#include "cars/CarManager.h"
#include "cars/visuals/livery/DecalResolution.h"
#include "foundation/EnumUtility.h"

REGISTER_TYPE(DecalReceiver);
REGISTER_TYPE(DecalCategoryProvider);

// 600 lies between 512 and 1024 and gives 512; 768 is halfway and goes up to 1024. Zero and less
// give 1.
static int ClosestPowerOfTwo(int value) {
    const int above = int(std::bit_ceil(unsigned(std::max(value, 1)))), below = std::max(above / 2, 1);
    return above - value <= value - below ? above : below;
}

int DecalReceiver::ResolvedSize(int size) const {
    // Without a driver the car counts as another player's.
    const bool isLocalPlayer = _carDriver && _carDriver->IsLocalPlayer;
    const float multiplier = DecalResolution::GetResolutionMultiplier(isLocalPlayer);
    return ClosestPowerOfTwo(int(std::nearbyint(float(size) * multiplier)));
}

::DecalCategory DecalReceiver::DecalCategory() const {
    // Worked out at the first call and then kept, so the object must be in its place in the car by
    // then.
    if (!_decalCategoryResolutionRun) {
        _resolvedDecalCategory = DecalCategoryUtility::DetermineCategory(Owner());
        _decalCategoryResolutionRun = true;
    }
    return _resolvedDecalCategory;
}

void DecalReceiver::SetCarComponents(const CarComponents& carComponents) {
    _decalReceiverMpb.SetManager(carComponents.CarManager->MaterialPropertyManager());
}

void DecalReceiver::SetDecalTexture(const Texture* texture) {
    if (!_decalReceiverMpb.HasManager()) return;
    _decalReceiverMpb.Prepare({}, {_meshRenderer.Get()}).DecalTexture.Set(texture);
}

void DecalReceiver::ClearDecalTexture() {
    // One texture, made at first use and shared by the receivers.
    static const Owned<Texture> fallback = [] {
        auto texture = MakeOwned<Texture>(TextureShape{});
        texture->SetName("Fallback Decal Texture");
        texture->Filter = TextureFilter::Point;
        return texture;
    }();
    SetDecalTexture(fallback.get());
}

bool DecalReceiver::HasChanges() const {
    return DecalBehaviour::HasChanges() || Width() != _lastWidth || Height() != _lastHeight ||
           DecalCategory() != _lastResolvedDecalCategory;
}

void DecalReceiver::ApplyChanges() {
    DecalBehaviour::ApplyChanges();
    _lastWidth = Width(), _lastHeight = Height(), _lastResolvedDecalCategory = DecalCategory();
}

void DecalReceiver::OnValidate() {
    DecalBehaviour::OnValidate();
    // Copied before the rounding, so that both sides come out alike: 100 becomes 128, and 10 is
    // raised to MinSize.
    if (_locked) _height = _width;
    _width = std::max(ClosestPowerOfTwo(_width), MinSize), _height = std::max(ClosestPowerOfTwo(_height), MinSize);
    _meshRenderer = Owner().GetComponent<::MeshRenderer>();
}

std::vector<::DecalCategory> DecalCategoryProvider::GetDecalCategories() {
    return EnumUtility::GetSingleOrZeroBitFlags<::DecalCategory>();
}
