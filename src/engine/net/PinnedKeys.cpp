#include "engine/net/PinnedKeys.h"

#include <map>
#include <mutex>

static std::mutex Mutex;
static auto& Keys() {
    static auto& keys = *new std::map<std::string, std::string, std::less<>>;  // by "https://host:port"
    return keys;
}

static std::string_view OriginOf(std::string_view url) {
    const auto host = url.find("://");
    return host == url.npos ? url : url.substr(0, url.find_first_of("/?#", host + 3));
}

std::string PinnedKeys::Trust(const std::string& address) {
    const auto mark = address.find('#');
    if (mark == address.npos) return address;
    const std::scoped_lock lock(Mutex);
    Keys().insert_or_assign(std::string(OriginOf(address)), address.substr(mark + 1));
    return address.substr(0, mark);
}

std::string PinnedKeys::Of(std::string_view url) {
    const std::scoped_lock lock(Mutex);
    const auto found = Keys().find(OriginOf(url));
    return found == Keys().end() ? "" : found->second;
}
