/*
 * Answers each question about the machine afresh from the system: files under /proc and /sys,
 * library calls, SDL for the battery, environment variables for the language. Nothing is cached. A
 * file that is missing reads as empty text, which becomes 0 where a number is asked for.
 */
#include "engine/services/Device.h"

#include <SDL2/SDL.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <cstdlib>
#include <fstream>
#include <thread>

static std::string LineOf(const char* file) {
    std::ifstream stream(file);
    std::string line;
    std::getline(stream, line);
    return line;
}

// Gives the first match, so the first processor listed: "cpu MHz : 2400.000" gives "2400.000",
// which atoi cuts to 2400.
static std::string ProcessorLine(std::string_view name) {
    std::ifstream stream("/proc/cpuinfo");
    for (std::string line; std::getline(stream, line);)
        if (line.starts_with(name) && line.contains(": ")) return line.substr(line.find(": ") + 2);
    return {};
}

std::string Device::Model() { return LineOf("/sys/devices/virtual/dmi/id/product_name"); }

std::string Device::Name() {
    // A name that is cut short may come without its end; the last byte stays zero for that.
    char name[256] = {};
    gethostname(name, sizeof name - 1);
    return name;
}

std::string Device::OperatingSystem() {
    utsname system{};
    uname(&system);
    return std::string(system.sysname) + " " + system.release + " " + system.machine;
}

int Device::ProcessorCount() { return int(std::thread::hardware_concurrency()); }
int Device::ProcessorFrequency() { return std::atoi(ProcessorLine("cpu MHz").c_str()); }
std::string Device::ProcessorType() { return ProcessorLine("model name"); }
// Divides before it multiplies, to keep the numbers small: 4194304 pages of 4096 bytes are 4096 *
// 4 = 16384 MB.
int Device::SystemMemorySize() { return int(sysconf(_SC_PHYS_PAGES) / 1024 * (sysconf(_SC_PAGESIZE) / 1024)); }

static long long OfGraphicsCard(const char* what) {
    std::string text;
    std::ifstream("/sys/class/drm/card0/device/" + std::string(what)) >> text;
    // Base 0 takes both forms: "0x10" is 16, "10" is 10.
    return std::strtoll(text.c_str(), nullptr, 0);
}
int Device::GraphicsVendorId() { return int(OfGraphicsCard("vendor")); }
int Device::GraphicsMemorySize() { return int(OfGraphicsCard("mem_info_vram_total") >> 20); }

InternetReachability Device::Internet() {
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0) return InternetReachability::NotReachable;
    bool isConnected = false;
    for (const auto* one = all; one; one = one->ifa_next) {
        const bool hasAddress =
            one->ifa_addr && (one->ifa_addr->sa_family == AF_INET || one->ifa_addr->sa_family == AF_INET6);
        // Needs a running interface with an IP address besides loopback; whether the internet
        // answers is not tried.
        isConnected |= hasAddress && (one->ifa_flags & IFF_RUNNING) && !(one->ifa_flags & IFF_LOOPBACK);
    }
    freeifaddrs(all);
    return isConnected ? InternetReachability::LocalAreaNetwork : InternetReachability::NotReachable;
}

std::string Device::SystemLanguage() {
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(variable);
        std::string language = value ? value : "";
        // "pt_BR.UTF-8" becomes "pt_BR" here and "pt-BR" below.
        language = language.substr(0, language.find_first_of(".@"));
        if (language.empty()) continue;
        // Ends the search, so LC_ALL=C gives "en" even where LANG names a language.
        if (language == "C" || language == "POSIX") break;
        if (const auto place = language.find('_'); place != language.npos) language[place] = '-';
        return language;
    }
    return "en";
}

std::optional<float> Device::BatteryCharge() {
    int percent = -1;
    SDL_GetPowerInfo(nullptr, &percent);
    // SDL gives -1 where it knows no charge; 57 becomes 0.57.
    return percent < 0 ? std::nullopt : std::optional(float(percent) / 100);
}

bool Device::IsCharging() { return SDL_GetPowerInfo(nullptr, nullptr) == SDL_POWERSTATE_CHARGING; }
