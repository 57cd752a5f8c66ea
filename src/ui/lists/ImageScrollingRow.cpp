/*
 * Shuffles a copy of the pictures and deals them out in turn, one to each container that the base
 * class makes.
 */
#include "ui/lists/ImageScrollingRow.h"

#include "foundation/ListUtility.h"

REGISTER_TYPE(GenericItemContainer);
REGISTER_TYPE(ImageScrollingRow);

void ImageScrollingRow::Awake() {
    ScrollingRow::Awake();
    _randomizedImages = _images;
    ListUtility::Shuffle(_randomizedImages);
    Fill().Forget();
}

void ImageScrollingRow::FillContainer(GenericItemContainer& container) {
    // Without pictures the containers still drift, but stay empty; the remainder below needs a
    // size above zero.
    if (_randomizedImages.empty()) return;
    auto& picture = SceneObject::Create("Image", &container.ChildRoot->Owner());
    picture.AddComponent<RectTransform>().StretchFillParent();
    picture.AddComponent<Image>().SetSprite(
        _randomizedImages[std::size_t(_itemIndex++) % _randomizedImages.size()].Get());
}
