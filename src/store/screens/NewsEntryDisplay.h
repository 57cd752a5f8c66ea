// The card of one piece of news. What the item lacks does not show.
#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "gamedata/texts/NewsFeed.h"
#include "store/ItemIcon.h"
#include "ui/QvrButton.h"

// Holds the parts of a news card and fills them in Setup. The card opens video links by itself,
// but leaves the item's deep link to its owner, who attaches to OnDeepLinkOpen and decides what
// happens to the screen around it.
class NewsEntryDisplay final : public Component {
public:
    // Hands out the button's own event, so handlers added here live on the button.
    Event<>& OnDeepLinkOpen() const { return DeepLinkOpenButton->OnClick(); }
    void Setup(const NewsItem& item, bool isNew);
    FIELDS(NewsEntryDisplay, TitleText, PostedAgoText, ImageButton, GeneralCategoryBadge, ContentCategoryBadge,
           FeatureCategoryBadge, EarlyAccessCategoryBadge, VideoPlayIcon, NewRoot, DeepLinkOpenButton, ImageRoot,
           Picture, BodyTextRoot, BodyText)

private:
    Ref<Label> TitleText, PostedAgoText;
    Ref<Button> ImageButton;
    Ref<SceneObject> GeneralCategoryBadge, ContentCategoryBadge, FeatureCategoryBadge, EarlyAccessCategoryBadge;
    Ref<SceneObject> VideoPlayIcon, NewRoot;
    Ref<QvrButtonBase> DeepLinkOpenButton;
    Ref<SceneObject> ImageRoot;
    ItemIcon Picture;
    Ref<SceneObject> BodyTextRoot;
    Ref<Label> BodyText;
};
