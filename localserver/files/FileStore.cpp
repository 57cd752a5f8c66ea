#include "localserver/files/FileStore.h"

#include <openssl/crypto.h>
#include <openssl/hmac.h>

#include <charconv>
#include <fstream>

#include "engine/data/Hash.h"
#include "engine/services/Files.h"

static constexpr std::size_t MostUnkept = 4;
static constexpr std::chrono::minutes LongestUnkept{30};  // addresses are good for half of it

// "/files/NAME/LARGEST/UNTIL/SIGNATURE". Nothing may be written to an address without a largest size.
struct FileStore::Address {
    std::string name;
    std::size_t largest = 0;
    std::int64_t until = 0;  // ticks of DateTime
};

FileStore::FileStore(const std::string& folder, std::string secret, const std::set<std::string>& kept)
    : _uploads(folder + "/uploads"), _kept(folder + "/kept"), _secret(std::move(secret)) {
    std::filesystem::create_directories(_uploads);
    std::filesystem::create_directories(_kept);
    for (const auto& file : std::filesystem::directory_iterator(_kept))
        if (!kept.contains(file.path().filename().string())) std::filesystem::remove(file.path());
    ClearUploads();
}

void FileStore::ClearUploads() const {
    const auto old = std::filesystem::file_time_type::clock::now() - LongestUnkept;
    std::error_code ignored;
    for (const auto& file : std::filesystem::directory_iterator(_uploads))
        if (file.last_write_time(ignored) < old) std::filesystem::remove(file.path(), ignored);
}

std::string FileStore::Write(const Address& address) const {
    const auto text = fmt::format("{}{}/{}/{}", Start, address.name, address.largest, address.until);
    std::array<unsigned char, EVP_MAX_MD_SIZE> signature{};
    unsigned size = 0;
    HMAC(EVP_sha256(), _secret.data(), int(_secret.size()), reinterpret_cast<const unsigned char*>(text.data()),
         text.size(), signature.data(), &size);
    return text + "/" + HashOf({reinterpret_cast<const char*>(signature.data()), size});
}

std::string FileStore::UploadPath(const std::string& owner, const std::string& name, std::size_t largest,
                                  DateTime until) {
    if (std::filesystem::space(_uploads).available < largest)  // else it is brought in vain
        throw std::system_error(std::make_error_code(std::errc::no_space_on_device), _uploads);
    auto& unkept = _unkept[owner];
    unkept.push_back(name);
    if (unkept.size() > MostUnkept) {
        std::error_code ignored;
        std::filesystem::remove(_uploads + "/" + unkept.front(), ignored);
        unkept.pop_front();
    }
    const std::ofstream place(_uploads + "/" + name);  // where there is none, nothing can be brought
    return Write({name, largest, until.time_since_epoch().count()});
}
std::string FileStore::DownloadPath(const std::string& name, DateTime until) const {
    return Write({name, 0, until.time_since_epoch().count()});
}

std::optional<FileStore::Address> FileStore::Read(const HttpCall& call) const {
    std::array<std::string_view, 4> parts;
    std::string_view rest = std::string_view(call.path).substr(Start.size());
    for (auto& part : parts) {
        part = rest.substr(0, rest.find('/'));
        rest.remove_prefix(std::min(part.size() + 1, rest.size()));
    }
    Address address{std::string(parts[0])};
    std::from_chars(parts[1].data(), parts[1].data() + parts[1].size(), address.largest);
    std::from_chars(parts[2].data(), parts[2].data() + parts[2].size(), address.until);
    const auto expected = Write(address);
    if (expected.size() != call.path.size() || CRYPTO_memcmp(expected.data(), call.path.data(), expected.size()) != 0)
        return std::nullopt;
    return address;
}

bool FileStore::TakeRoom(const std::string& machine, std::size_t bytes, DateTime now) {
    constexpr std::size_t leastOnDisk = 4 << 10;
    return _bytes.Of(machine).Take(now, double(std::max(bytes, leastOnDisk)));
}

HttpServer::Handler::Room FileStore::RoomFor(const HttpCall& call, DateTime now) {
    const auto address = Read(call);
    if (!address || address->largest == 0) return {};
    auto size = address->largest;
    const auto length = call.headers.Get("Content-Length");
    std::from_chars(length.data(), length.data() + length.size(), size);
    if (!TakeRoom(call.machine, size, now)) return {};
    return {address->largest, _uploads + "/" + address->name};
}

HttpAnswer FileStore::Answer(const HttpCall& call, DateTime now) const {
    const auto address = Read(call);
    const bool isUpload = address && address->largest > 0;
    if (!address || now.time_since_epoch().count() > address->until || call.method != (isUpload ? "PUT" : "GET"))
        return HttpAnswer::Failure(HttpStatusCode::Forbidden, "That address is not good, or no more.");
    if (!isUpload) return {.type = "application/octet-stream", .file = _kept + "/" + address->name};
    const auto place = _uploads + "/" + address->name;
    if (!std::filesystem::exists(place)) return HttpAnswer::Failure(HttpStatusCode::Forbidden, "It came too late.");
    // There is none where the server had no room for it, even if nothing was sent.
    if (!call.file) return HttpAnswer::Failure(HttpStatusCode::RequestEntityTooLarge, "The request is too large.");
    try {
        call.file->MoveTo(place);
        return {};
    } catch (const std::exception&) {
        return HttpAnswer::Failure(HttpStatusCode::InsufficientStorage, "The file cannot be stored.");
    }
}

static std::string ReadIfThere(const std::string& path) {
    std::error_code ignored;  // of names that no file could have
    return std::filesystem::exists(path, ignored) ? Files::Read(path) : std::string();
}
std::string FileStore::ReadUpload(const std::string& name) const {
    const bool isName = !name.empty() && name.find_first_not_of("0123456789abcdef-") == name.npos;
    return isName ? ReadIfThere(_uploads + "/" + name) : std::string();
}
std::string FileStore::ReadKept(const std::string& name) const { return ReadIfThere(_kept + "/" + name); }
bool FileStore::HasKept(const std::string& name) const { return std::filesystem::exists(_kept + "/" + name); }

std::filesystem::file_time_type FileStore::TimeOfKept(const std::string& name) const {
    std::error_code ignored;
    return std::filesystem::last_write_time(_kept + "/" + name, ignored);
}

void FileStore::Keep(const std::string& upload, const std::string& name) const {
    std::filesystem::rename(_uploads + "/" + upload, _kept + "/" + name);
}
void FileStore::Add(const std::string& name, std::string_view content) const {
    Files::Save(_kept + "/" + name, content);
}
void FileStore::Remove(const std::string& name) const {
    std::error_code ignored;
    std::filesystem::remove(_kept + "/" + name, ignored);
}
