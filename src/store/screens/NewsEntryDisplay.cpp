/*
 * Fills one news card from its item. Each optional part is switched on or off by whether the item
 * has content for it, and the category shows as one of four badges.
 */
#include "store/screens/NewsEntryDisplay.h"

#include "app/links/QvrLinkvane.h"
#include "gamedata/GameDatabase.h"
#include "ui/texts/CommonLocalization.h"

REGISTER_TYPE(NewsEntryDisplay);

void NewsEntryDisplay::Setup(const NewsItem& item, bool isNew) {
    TitleText->SetText(item.Title);
    PostedAgoText->SetText(GameDatabase::First<CommonLocalization>().DateAndTime.LocalizePointInTime(
        item.Date(), LocalizedPointInTimeFormat::PresetShort()));
    GeneralCategoryBadge->SetActive(item.Category == NewsCategory::General);
    ContentCategoryBadge->SetActive(item.Category == NewsCategory::Content);
    FeatureCategoryBadge->SetActive(item.Category == NewsCategory::Features);
    EarlyAccessCategoryBadge->SetActive(item.Category == NewsCategory::EarlyAccess);
    NewRoot->SetActive(isNew);

    const bool hasImage = item.Image.IsSet();
    ImageRoot->SetActive(hasImage);
    if (hasImage) Picture.Show(item.Image);
    // A video needs a picture to stand on: a link without an image shows no play icon and leaves
    // the button inactive.
    const bool hasVideo = hasImage && !StringUtility::IsBlank(item.ImageVideoLink);
    VideoPlayIcon->SetActive(hasVideo);
    ImageButton->SetInteractable(hasVideo);
    // Added in either case; without a video the button takes no clicks. The link is copied into
    // the handler.
    ImageButton->OnClick.Add(this, [link = item.ImageVideoLink] { QvrLinkvane::Open(link).Forget(); });

    BodyTextRoot->SetActive(!item.Body.empty());
    BodyText->SetText(item.Body);
    DeepLinkOpenButton->Owner().SetActive(!item.DeepLinkUrl.empty());
}
