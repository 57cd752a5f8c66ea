#include <fcntl.h>
#include <glib.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <sys/wait.h>

#include <csignal>
#include <filesystem>

#include "engine/core/Log.h"
#include "engine/frame/App.h"
#include "engine/services/AppLinks.h"
#include "engine/services/Browser.h"
#include "engine/services/Build.h"
#include "engine/services/Clipboard.h"
#include "engine/services/CrashReports.h"
#include "engine/services/Device.h"
#include "engine/services/Files.h"
#include "engine/services/Folders.h"
#include "engine/services/ProtectedStorage.h"
#include "engine/services/SecretFile.h"
#include "engine/services/ShareSheet.h"

namespace {

namespace fs = std::filesystem;
using testing::HasSubstr;
using testing::Not;

class ServiceTests : public testing::Test {
protected:
    ServiceTests() {
        // The folder member already has its value here, although it is declared below, because
        // member initializers run before the constructor's body. Creating "settings" creates the
        // folder above it as well.
        fs::create_directories(folder / "settings");
        Folders::Set(folder, folder / "cache", folder);
        Log::SetConsole(false);
    }
    ~ServiceTests() override {
        Log::SetConsole(true);
        fs::remove_all(folder);
    }
    // The process id keeps test runs side by side apart. Tests within one process share the path,
    // which is why the destructor removes it.
    fs::path folder = fs::temp_directory_path() / ("services-" + std::to_string(getpid()));
};

TEST_F(ServiceTests, SecretsWithoutAKeyringLieEncryptedForTheirOwnerAlone) {
    // A bus address that leads nowhere makes the keyring unreachable, so the secrets have to go to
    // files.
    setenv("DBUS_SESSION_BUS_ADDRESS", "unix:path=/nowhere", true);
    EXPECT_EQ(ProtectedStorage::Load("token"), std::nullopt);
    ProtectedStorage::Save("token", "s3cret");
    ProtectedStorage::Save("other", "x");
    EXPECT_EQ(ProtectedStorage::Load("token"), "s3cret");
    ProtectedStorage::Delete("other");
    EXPECT_EQ(ProtectedStorage::Load("other"), std::nullopt);
    for (const char* name : {"secrets", "settings/secrets.key"}) {
        struct stat status{};
        ASSERT_EQ(stat((folder / name).c_str(), &status), 0);
        // The mask leaves only the permission bits; 0600 lets the owner read and write and gives
        // nobody else anything.
        EXPECT_EQ(status.st_mode & 0777, 0600u);
        EXPECT_THAT(Files::Read(folder / name), Not(HasSubstr("s3cret")));
    }
    auto file = Files::Read(folder / "secrets");
    // One flipped bit in the last byte must be enough to have the file refused. Load then returns
    // nothing, as for an unknown name, and IsDamaged tells the two apart.
    file.back() ^= 1;
    Files::Save(folder / "secrets", file);
    EXPECT_EQ(ProtectedStorage::Load("token"), std::nullopt);
    EXPECT_TRUE(ProtectedStorage::IsDamaged());
    ProtectedStorage::Save("token", "n3w");
    EXPECT_FALSE(ProtectedStorage::IsDamaged());
    // The next save starts a new file, while the damaged one is kept byte for byte under another
    // name.
    EXPECT_EQ(Files::Read(folder / "secrets.corrupt"), file);
}

TEST_F(ServiceTests, AKeyringThatDoesNotAnswerIsNoEmptyOne) {
    std::map<std::string, std::string> keyring;
    std::optional<KeyringError> silence;
    // Each replaced keyring function calls this first, so setting silence makes all three throw
    // and resetting it lets them answer again.
    const auto ask = [&] {
        if (silence) throw *silence;
    };
    const auto systems =
        std::exchange(Keyring::Current,
                      Keyring{[&](const std::string& key) {
                                  ask();
                                  // Asks contains first, because indexing a map with an unknown
                                  // key would add an empty entry.
                                  return keyring.contains(key) ? std::optional(keyring[key]) : std::nullopt;
                              },
                              [&](const std::string& key, const std::string& secret) { ask(), keyring[key] = secret; },
                              [&](const std::string& key) { ask(), keyring.erase(key); }});
    const KeyringError isLocked("locked", true), isNowhere("no bus", false);

    silence = isLocked;
    EXPECT_THROW(ProtectedStorage::Load("token"), KeyringError);  // it may be in there
    // Without a bus, and with nothing stored there yet, the secret counts as absent. After the
    // save below, the same error has to be passed on instead.
    silence = isNowhere;
    EXPECT_EQ(ProtectedStorage::Load("token"), std::nullopt);
    silence.reset();
    ProtectedStorage::Save("token", "s3cret");
    EXPECT_THAT(keyring, testing::ElementsAre(std::pair("token", "s3cret")));
    for (const auto& silent : {isLocked, isNowhere}) {
        silence = silent;
        EXPECT_THROW(ProtectedStorage::Load("token"), KeyringError);  // it is in there
    }
    // Saving to a locked keyring does not throw, but loading still does. The newer value must be
    // what comes back once the keyring answers.
    silence = isLocked;
    ProtectedStorage::Save("token", "newer");
    EXPECT_THROW(ProtectedStorage::Load("token"), KeyringError);
    silence.reset();
    EXPECT_EQ(ProtectedStorage::Load("token"), "newer");
    ProtectedStorage::Delete("token");
    EXPECT_EQ(ProtectedStorage::Load("token"), std::nullopt);
    // The lambdas refer to local variables, so they must be out of use before the test returns.
    Keyring::Current = systems;
}

TEST_F(ServiceTests, OnlyWebPagesAndMailOpen) {
    std::string opened;
    // Notes the address and reports success, so no browser starts.
    const auto opener = std::exchange(Browser::Opener, [&](const std::string& url) { return opened = url, true; });
    for (const char* url : {"https://example.org/a?b#c", "HTTP://example.org", "mailto:help@example.org"}) {
        Browser::Open(url);
        EXPECT_EQ(opened, url);
    }
    // Besides foreign schemes, this refuses what a command line could take for an option or a
    // path, an https address without slashes, one with a space, and an empty one.
    for (const char* url :
         {"file:///etc/passwd", "javascript:alert(1)", "--help", "/bin/sh", "https:x", "https://a b", "", "smb://x"})
        EXPECT_THROW(Browser::Open(url), std::invalid_argument) << url;
    Browser::Opener = opener;
}

TEST_F(ServiceTests, ASecondStartHandsItsLinkOver) {
    App::Reset();
    EXPECT_TRUE(AppLinks::Begin("play://first"));
    EXPECT_EQ(AppLinks::LaunchLink(), "play://first");
    std::string heard;
    const auto subscription = AppLinks::OnLink.Subscribe([&](const std::string& link) { heard = link; });
    if (const auto child = fork(); child == 0) {
        // The child turns its result into an exit code, 0 if Begin returned false because the
        // first start is still running. It leaves with _exit so that it neither goes on with the
        // parent's tests nor runs its exit handlers.
        _exit(AppLinks::Begin("play://second") ? 1 : 0);
    } else {
        int status = -1;
        waitpid(child, &status, 0);
        EXPECT_EQ(status, 0);
    }
    // The link comes from another process, so frames are pumped until it is heard, with a
    // millisecond's sleep after each and an end after 2000 tries.
    for (int i = 0; i < 2000 && heard.empty(); ++i) App::Pump(), usleep(1000);
    EXPECT_EQ(heard, "play://second");
    AppLinks::End();
    EXPECT_TRUE(AppLinks::Begin(""));
    AppLinks::End();
}

TEST_F(ServiceTests, WhereTheirPathIsTooLongTheGamePlaysWithoutLinks) {
    // The folder name of 120 characters is what makes the path too long.
    Folders::Set(folder / std::string(120, 'h'), folder / "cache", folder);
    EXPECT_TRUE(AppLinks::Begin("play://first"));
    if (const auto child = fork(); child == 0) {
        // The exit codes are the other way round than in the test above: here the second start
        // must be allowed to play too.
        _exit(AppLinks::Begin("play://second") ? 0 : 1);
    } else {
        int status = -1;
        waitpid(child, &status, 0);
        EXPECT_EQ(status, 0);
    }
    AppLinks::End();
}

TEST_F(ServiceTests, ReportsHoldTheLinesBeforeAnException) {
    CrashReports::Begin();
    CrashReports::SetLogBufferSize(2);
    CrashReports::SetMetadata("Build", "1.2.3");
    const auto fail = [] { Log::Exception(std::make_exception_ptr(std::runtime_error("Out of road"))); };
    // The buffer holds two lines and the exception takes one of them, so "two" stays in the report
    // and "one" drops out.
    Log::Info("one"), Log::Info("two"), fail();
    const auto reports = [&] { return std::distance(fs::directory_iterator(CrashReports::Folder()), {}); };
    ASSERT_EQ(reports(), 1);
    const auto text = Files::Read(fs::directory_iterator(CrashReports::Folder())->path());
    EXPECT_THAT(text, testing::AllOf(HasSubstr("Build: 1.2.3"), HasSubstr("two"), HasSubstr("Out of road"),
                                     Not(HasSubstr("one"))));
    CrashReports::SetExceptionCapture(false);
    fail();
    EXPECT_EQ(reports(), 1);
    CrashReports::SetExceptionCapture(true);
    // With the first report these would make 16, but no more than 10 are kept.
    for (int i = 0; i < 15; ++i) fail();
    EXPECT_EQ(reports(), 10);
}

TEST_F(ServiceTests, ExceptionsAreLoggedWithTheirType) {
    std::string type;
    const int sink = Log::AddSink([&](const LogEntry& entry) { type = entry.type; });
    Log::Exception(std::make_exception_ptr(std::out_of_range("Out of road")));
    EXPECT_EQ(type, "std::out_of_range");
    Log::Error("no exception");
    EXPECT_EQ(type, "");
    Log::RemoveSink(sink);
}

TEST_F(ServiceTests, PicturesGoWhereTheDesktopKeepsThem) {
    const auto save = [] {
        // GLib remembers the user's folders, so changes to the environment or to user-dirs.dirs
        // show only after a reload.
        g_reload_user_special_dirs_cache();
        const fs::path file = ShareSheet::SharePicture("PNG", "a/../b.png");
        EXPECT_EQ(Files::Read(file), "PNG");
        // The picture lies one folder below the pictures folder, so two steps up lead there. Had
        // "a/../" been kept in the path, they would end elsewhere.
        return file.parent_path().parent_path();
    };
    // Copied into a string, because the pointer from getenv may not outlast the setenv below.
    const std::string home = getenv("HOME");
    setenv("HOME", folder.c_str(), true);
    setenv("XDG_CONFIG_HOME", folder.c_str(), true);
    EXPECT_EQ(save(), folder / "Pictures") << "none is named";
    Files::Save(folder / "user-dirs.dirs", "XDG_PICTURES_DIR=\"" + (folder / "Schöne Bilder").string() + "\"\n");
    EXPECT_EQ(save(), folder / "Schöne Bilder");
    unsetenv("XDG_CONFIG_HOME");
    setenv("HOME", home.c_str(), true);
}

// As a full disk does it: there is no page of the file under what is written.
TEST_F(ServiceTests, MappedFilesLastWithoutRoomOnTheDisk) {
    const auto before = std::signal(SIGBUS, SIG_DFL);
    Files::OutliveFullDisk();
    Files::Save(folder / "shaders", "");
    const int file = open((folder / "shaders").c_str(), O_RDWR | O_CLOEXEC);
    auto* const mapped = static_cast<char*>(mmap(nullptr, 100, PROT_READ | PROT_WRITE, MAP_SHARED, file, 0));
    // The file is empty, so this write raises SIGBUS, which would end the process under the
    // default handling set above. After OutliveFullDisk the write must go through and be readable.
    mapped[50] = 'x';
    EXPECT_EQ(mapped[50], 'x');
    munmap(mapped, 100);
    close(file);
    std::signal(SIGBUS, before);
}

TEST_F(ServiceTests, SmallOnes) {
    ShareSheet::ShareLink("https://example.org");
    EXPECT_EQ(Clipboard::Text(), "https://example.org");
    setenv("LC_ALL", "pt_BR.UTF-8", true);
    // The encoding is dropped and the underscore becomes a hyphen; the "C" locale names no
    // language and gives "en".
    EXPECT_EQ(Device::SystemLanguage(), "pt-BR");
    setenv("LC_ALL", "C.UTF-8", true);
    EXPECT_EQ(Device::SystemLanguage(), "en");
    unsetenv("LC_ALL");
    EXPECT_EQ(std::ranges::count(Build::Version(), '.'), 2);
    EXPECT_GT(Device::SystemMemorySize(), 100);
    EXPECT_GT(Device::ProcessorCount(), 0);
}

}  // namespace
