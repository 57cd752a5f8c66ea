// A picture that was just taken, large: to be kept as a file, or to be shared by a link.
#pragma once
#include "engine/ui/Image.h"
#include "foundation/Scopes.h"
#include "garage/PhotoShareScreenBuilder.h"
#include "ui/AnimatedScreen.h"
#include "ui/QvrButton.h"
#include "ui/Toast.h"

class PhotoShareScreen final : public AnimatedScreen {
public:
    static Task<> Show(PhotoShareScreenBuilder builder, CancelToken ct);
    // "Skerrel_Nibbet_Build_2026-05-01_14-03-09.png"
    static std::string FileNameOf(const std::optional<CarBuild>& build, const std::tm& localTime);
    Task<> PreDisposeDestroyAsync() override;
    FIELDS_OF_DERIVED(PhotoShareScreen, AnimatedScreen, _closeButton, _saveImage, _shareBuild, _shareLink, _photoImage,
                      _sharingLocale, _savedLocale, _linkCopiedLocale, _toast)

private:
    void Setup(const PhotoShareScreenBuilder& builder);
    void Save();
    Task<> Share();
    Task<> GetLink(CancelToken ct);

    Ref<QvrButton> _closeButton, _saveImage, _shareBuild, _shareLink;
    Ref<RawImage> _photoImage;
    Ref<LocalizedString> _sharingLocale, _savedLocale, _linkCopiedLocale;
    Ref<Toast> _toast;
    std::optional<PhotoShareScreenBuilder> _builder;
    std::string _cachedLink;
    Scope _backHandler;
};
