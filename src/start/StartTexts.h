// What the game says before its database is there to be asked.
#pragma once
#include "engine/assets/Assets.h"
#include "engine/assets/DataAsset.h"
#include "ui/Dialog.h"

class StartTexts final : public DataAsset {
public:
    static constexpr const char* ContentKey = "ui/start/Texts";

    Ref<LocalizedString> ErrorTitle, ConnectionError, SomethingWentWrong, NoRoom, DamagedProgress, RestoredProgress,
        RenewedLogin, WhoPlays, AlreadyOpen, SilentKeyring, Ok, Retry, Quit;
    Ref<LocalizedString> NobodyThere, ForeignKey;                     // {0} the address that the player gave
    Ref<LocalizedString> NoAccess;                                    // {0} the folder
    Ref<LocalizedString> Connecting, ValidatingBuild, PreparingPack;  // while it waits
    Ref<LocalizedString> UpdateButton, StartDownloadButton, CorruptPackError;
    Ref<LocalizedString> InMaintenanceTitle, InMaintenanceBodyMessageFormatted, InMaintenanceBodyNoMessage;
    DialogLocale BuildOutdated, BuildUpdateAvailable;  // {0} the newest version
    DialogLocale ServerOutdated;                       // {0} this game's version, {1} the server's
    std::string UpdateSite;                            // where that one is to be had, or none
    Ref<LocalizedString> WhereToUpdate;                // says it then
    DialogLocale PackDownloadRequired;                 // {0} its size
    FIELDS(StartTexts, ErrorTitle, ConnectionError, SomethingWentWrong, NoRoom, DamagedProgress, RestoredProgress,
           RenewedLogin, WhoPlays, AlreadyOpen, SilentKeyring, Ok, Retry, Quit, NobodyThere, ForeignKey, NoAccess,
           Connecting, ValidatingBuild, PreparingPack, UpdateButton, StartDownloadButton, CorruptPackError,
           InMaintenanceTitle, InMaintenanceBodyMessageFormatted, InMaintenanceBodyNoMessage, BuildOutdated,
           BuildUpdateAvailable, ServerOutdated, UpdateSite, WhereToUpdate, PackDownloadRequired)
};
