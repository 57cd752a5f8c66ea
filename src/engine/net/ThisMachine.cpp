#include "engine/net/ThisMachine.h"

#include <algorithm>
#include <boost/asio/ip/address.hpp>
#include <optional>

using namespace boost::asio::ip;

static std::string_view HostIn(std::string_view authority) {
    const auto host = authority.substr(0, authority.find(':', authority.find(']') + 1));
    return host.starts_with('[') && host.ends_with(']') ? host.substr(1, host.size() - 2) : host;
}
static std::optional<address> AddressIn(std::string_view authority) {
    boost::system::error_code isName;
    const auto found = make_address(HostIn(authority), isName);
    return isName ? std::nullopt : std::optional(found);
}

bool IsThisMachine(std::string_view authority) {
    const auto address = AddressIn(authority);
    return address ? address->is_loopback() : HostIn(authority) == "localhost";
}

bool IsInThisNetwork(std::string_view authority) {
    if (IsThisMachine(authority)) return true;
    const auto address = AddressIn(authority);
    if (!address) return false;
    if (address->is_v6()) return address->to_v6().is_link_local() || (address->to_v6().to_bytes()[0] & 0xFE) == 0xFC;
    constexpr std::pair<unsigned, int> networks[] = {
        {0x0A'00'00'00, 8}, {0xAC'10'00'00, 12}, {0xC0'A8'00'00, 16}, {0xA9'FE'00'00, 16}, {0x64'40'00'00, 10}};
    return std::ranges::any_of(networks, [bits = address->to_v4().to_uint()](const auto& network) {
        return bits >> (32 - network.second) == network.first >> (32 - network.second);
    });
}
