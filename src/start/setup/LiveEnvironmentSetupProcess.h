// The set-up that players get. It asks the details service which game server serves this build, whether the build may
// play and whether the harbour is open, and then sees to the content.
#pragma once
#include "backend/GameServerTransportFactory.h"
#include "gamedata/packs/PackDownloader.h"
#include "start/StartTexts.h"
#include "start/setup/IEnvironmentSetupProcess.h"

// PreparePack repeats TryPreparePack until a pass ends with a version or fails for a reason that
// is not the pack's. Between passes the save file carries the memory: where the content came from,
// or nothing once ForgetPack has run.
class LiveEnvironmentSetupProcess final : public IEnvironmentSetupProcess {
public:
    explicit LiveEnvironmentSetupProcess(std::shared_ptr<GameServerDetailsTransport> gameServerDetailsTransport)
        : _gameServerDetailsTransport(std::move(gameServerDetailsTransport)) {}
    Task<Output> Execute(Ref<EnvironmentSetupBackgroundScreen> backgroundScreen, CancelToken ct) override;

    static void PurgeCache();                                      // of all content that was downloaded
    static LocalJsonStorage StorageOf(const std::string& server);  // by its name

    // One for the device: which server served it last, and the content that came from there.
    struct SaveData {
        static constexpr const char* FileName = "$LiveEnvironmentSetupProcess.SaveData";
        std::string GameServerName;
        // While this is false, the choice of an address does not look at the version.
        // TryPreparePack sets it together with the two fields below, after the database has
        // loaded, and ForgetPack resets all three.
        bool HasDownloadedPack = false;
        SemVer DownloadedPackVersion;
        // The address the downloader reported as active. HasMoved takes an empty one to mean that
        // the last pass worked from the server's list.
        std::string DownloadedPackUri;
        FIELDS(SaveData, GameServerName, HasDownloadedPack, DownloadedPackVersion, DownloadedPackUri)
    };

private:
    using SaveFile = std::shared_ptr<FileHandle<SaveData>>;
    struct Connection {
        GameServerDetailsForBuildResponse Details;
        // Shared, since the coroutines take it by value: what one of them changes is seen by all
        // who hold the same handle.
        SaveFile File;
    };
    static LocalJsonStorage GetRootStorageForProcess();

    Task<Connection> ConnectToGameServer(SemVer buildVersion, LocalJsonStorage localStorage, CancelToken ct);
    Task<> ConfigureFirebase(SemVer buildVersion, LocalJsonStorage localStorage, CancelToken ct);
    Task<> ValidateBuildVersion(SemVer buildVersion, CancelToken ct);
    Task<> EndAtOlderServer(SemVer buildVersion, SemVer serverVersion, CancelToken ct);
    Task<> LockOutdatedBuild(SemVer latestVersion, CancelToken ct);
    static Task<> EndProgram(CancelToken ct);  // nothing of the game goes on behind it
    std::string WayToUpdate(const DialogLocale& note, SemVer latestVersion) const;
    Task<> WaitForEndOfMaintenance(SemVer buildVersion, MaintenanceState maintenance, CancelToken ct);

    // The content; ends with its version.
    Task<SemVer> PreparePack(SemVer buildVersion, std::vector<PlatformDownload> platformDownloads, SaveFile saveFile,
                             CancelToken ct);
    // One pass without a second try or a note to the player. It throws, and PreparePack decides
    // what the failure means.
    Task<SemVer> TryPreparePack(SemVer buildVersion, std::vector<PlatformDownload> platformDownloads, SaveFile saveFile,
                                CancelToken ct);
    // Gives either the one saved address, if the server still accepts that version, or the whole
    // list for this platform.
    Task<std::vector<std::string>> DeterminePackDownloadUriOptions(SemVer buildVersion,
                                                                   std::vector<PlatformDownload> platformDownloads,
                                                                   SaveFile saveFile, CancelToken ct);
    Task<> DownloadInView(Ref<PackDownloader> downloader, DownloadDetails details, CancelToken ct);
    static void ForgetPack(FileHandle<SaveData>& file);
    // Returns normally after the note, so that PreparePack can go round again. It clears saved
    // content unless the connection is to blame.
    Task<> ExplainPackFailure(std::exception_ptr failure, SaveFile saveFile, CancelToken ct);

    Task<> WaitForLogos(CancelToken ct) const;
    Scope ShowLoading(const Ref<LocalizedString>& description) const;
    Task<DialogOptionRef> ShowDialog(std::string title, std::string body, std::vector<DialogOptionRef> options,
                                     bool isError, CancelToken ct) const;
    // With a single button there is nothing to choose between, so the option that ShowDialog
    // returns is dropped.
    Task<> ShowNote(std::string title, std::string body, const Ref<LocalizedString>& button, bool isError,
                    CancelToken ct) const {
        co_await ShowDialog(std::move(title), std::move(body), {DialogOption::Create(TextOf(button))}, isError,
                            std::move(ct));
    }

    std::shared_ptr<GameServerDetailsTransport> _gameServerDetailsTransport;
    // May be null, so it is tested before use.
    Ref<EnvironmentSetupBackgroundScreen> _backgroundScreen;
    HeldAsset<StartTexts> _texts{StartTexts::ContentKey};
};

// Asks the transport factory at each Create, so that the preferences of that run decide which
// details service the new process talks to.
class LiveEnvironmentSetupProcessFactory final : public EnvironmentSetupProcessFactory {
public:
    explicit LiveEnvironmentSetupProcessFactory(std::shared_ptr<GameServerDetailsTransportFactory> transports)
        : _transports(std::move(transports)) {}
    std::shared_ptr<IEnvironmentSetupProcess> Create(
        const QvrBootstrapperPreferences& bootstrapperPreferences) const override {
        return MakeOwned<LiveEnvironmentSetupProcess>(_transports->Create(bootstrapperPreferences));
    }

private:
    std::shared_ptr<GameServerDetailsTransportFactory> _transports;
};
