// Files that players bring and others fetch: drives of races and photos. An address is all that it takes: it names one
// file, says until when it is good, and is signed with the server's secret.
//
// What was brought can be replaced until it is kept. From then on it has another name, which nobody can write to. A
// player may have a few uploads that are not kept yet: the next one takes the place of the oldest.
#pragma once
#include <deque>
#include <filesystem>
#include <map>
#include <set>

#include "foundation/DateTime.h"
#include "localserver/http/HttpServer.h"
#include "localserver/realtime/Allowance.h"

class FileStore {
public:
    // Clears away what nobody needs any more: all but those kept files, and uploads from days ago.
    FileStore(const std::string& folder, std::string secret, const std::set<std::string>& kept);

    std::string UploadPath(const std::string& owner, const std::string& name, std::size_t largest, DateTime until);
    std::string DownloadPath(const std::string& name, DateTime until) const;

    static bool IsOne(std::string_view path) { return path.starts_with(Start); }
    HttpServer::Handler::Room RoomFor(const HttpCall& call, DateTime now);
    // Whether a machine may bring so much more, in a file or what goes with one.
    bool TakeRoom(const std::string& machine, std::size_t bytes, DateTime now);
    HttpAnswer Answer(const HttpCall& call, DateTime now) const;

    // Names of uploads come from outside. Empty where nothing was brought.
    std::string ReadUpload(const std::string& name) const;
    void Keep(const std::string& upload, const std::string& name) const;
    void Add(const std::string& name, std::string_view content) const;  // kept from the beginning
    std::string ReadKept(const std::string& name) const;                // empty where there is none
    bool HasKept(const std::string& name) const;
    std::filesystem::file_time_type TimeOfKept(const std::string& name) const;
    void Remove(const std::string& name) const;
    void ClearUploads() const;  // those that nobody has kept in time

private:
    static constexpr std::string_view Start = "/files/";
    struct Address;
    std::string Write(const Address& address) const;
    std::optional<Address> Read(const HttpCall& call) const;

    std::string _uploads, _kept, _secret;
    std::map<std::string, std::deque<std::string>> _unkept;  // names of uploads by their owners, the newest last
    Allowances _bytes{64 << 20, 16 << 10};                   // that a machine may bring
};
