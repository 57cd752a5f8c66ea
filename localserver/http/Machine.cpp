#include "localserver/http/Machine.h"

#include <algorithm>

using namespace boost::asio::ip;

address Machine::Unmapped(const address& address) {
    const bool isMapped = address.is_v6() && address.to_v6().is_v4_mapped();
    return isMapped ? make_address_v4(v4_mapped, address.to_v6()) : address;
}

std::string Machine::At(const address& address) {
    const auto plain = Unmapped(address);
    if (plain.is_v4()) return plain.to_string();
    auto bytes = plain.to_v6().to_bytes();
    std::fill(bytes.begin() + 6, bytes.end(), 0);
    return address_v6(bytes).to_string();
}
