/*
 * Judges how near a host is by its text alone. Nothing is looked up, so a name other than
 * "localhost" counts as outside.
 */
#include "engine/net/ThisMachine.h"

#include <algorithm>
#include <boost/asio/ip/address.hpp>
#include <optional>

using namespace boost::asio::ip;

static std::optional<address> NumberOf(const WebAddress& address) {
    boost::system::error_code isName;
    const auto found = make_address(address.host, isName);
    return isName ? std::nullopt : std::optional(found);
}

bool IsThisMachine(const WebAddress& address) {
    const auto number = NumberOf(address);
    return number ? number->is_loopback() : address.host == "localhost";
}

bool IsInThisNetwork(const WebAddress& address) {
    if (IsThisMachine(address)) return true;
    const auto number = NumberOf(address);
    if (!number) return false;
    // The mask drops the lowest bit, so a first byte of 0xFC or 0xFD matches.
    if (number->is_v6()) return number->to_v6().is_link_local() || (number->to_v6().to_bytes()[0] & 0xFE) == 0xFC;
    constexpr std::pair<unsigned, int> networks[] = {
        {0x0A'00'00'00, 8}, {0xAC'10'00'00, 12}, {0xC0'A8'00'00, 16}, {0xA9'FE'00'00, 16}, {0x64'40'00'00, 10}};
    return std::ranges::any_of(networks, [bits = number->to_v4().to_uint()](const auto& network) {
        return bits >> (32 - network.second) == network.first >> (32 - network.second);
    });
}
