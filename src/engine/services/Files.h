// Reading and writing whole files. Writing replaces a file only when the new one is complete: whatever fails on the way
// - a full disk, a crash - leaves what was there.
#pragma once
#include <string>
#include <string_view>
#include <system_error>

class Files {
public:
    static std::string Read(const std::string& path);  // throws std::filesystem::filesystem_error
    enum class Access { Everybody, OwnerOnly };
    // Throws std::filesystem::filesystem_error.
    static void Save(const std::string& path, std::string_view content, Access access = Access::Everybody);
    // The same in two steps, for content that comes bit by bit: write to the place, then publish it.
    static std::string TemporaryBeside(const std::string& path);
    static void Publish(const std::string& temporary, const std::string& path);

    static bool IsDiskFull(const std::system_error& failure);  // or the user's share of it
    static bool IsForbidden(const std::system_error& failure);
    // From now on, what libraries write into files that they have mapped stays in memory where the disk is full:
    // graphics drivers keep shaders so, and the program would end.
    static void OutliveFullDisk();
};
