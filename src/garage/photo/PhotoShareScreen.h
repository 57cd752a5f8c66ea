// A picture that was just taken, large: to be kept as a file, or to be shared by a link.
#pragma once
#include "engine/ui/Image.h"
#include "foundation/Scopes.h"
#include "garage/LinkSharingScreen.h"
#include "garage/PhotoShareScreenBuilder.h"
#include "ui/QvrButton.h"

class PhotoShareScreen final : public LinkSharingScreen {
public:
    static Task<> Show(PhotoShareScreenBuilder builder, CancelToken ct);
    // "Skerrel_Nibbet_Build_2026-05-01_14-03-09.png"
    static std::string FileNameOf(const std::optional<CarBuild>& build, const std::tm& localTime);
    FIELDS_OF_DERIVED(PhotoShareScreen, LinkSharingScreen, _closeButton, _saveImage, _shareBuild, _shareLink,
                      _photoImage, _savedLocale)

private:
    void Setup(const PhotoShareScreenBuilder& builder);
    void Save();
    void Share();

    Ref<QvrButton> _closeButton, _saveImage, _shareBuild, _shareLink;
    Ref<RawImage> _photoImage;
    Ref<LocalizedString> _savedLocale;
    std::optional<PhotoShareScreenBuilder> _builder;
};
