#include "engine/net/ThisMachine.h"

#include <boost/asio/ip/address.hpp>

bool IsThisMachine(std::string_view authority) {
    auto host = authority.substr(0, authority.find(':', authority.find(']') + 1));
    if (host.starts_with('[') && host.ends_with(']')) host = host.substr(1, host.size() - 2);
    boost::system::error_code error;
    const auto address = boost::asio::ip::make_address(host, error);
    return error ? host == "localhost" : address.is_loopback();
}
