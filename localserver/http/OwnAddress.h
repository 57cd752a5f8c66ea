// By which address others reach this machine. It may have many: of bridges to what runs within it, and of tunnels that
// lead to other networks than the one in which friends sit.
#pragma once
#include <boost/asio/ip/address.hpp>
#include <vector>

struct OwnAddress {
    boost::asio::ip::address address;
    bool isOfTunnel = false, isOfBridge = false;
    bool leadsOut = false;     // what is sent to the rest of the world goes there
    bool isTemporary = false;  // IPv6 has some that are new every day

    static std::vector<OwnAddress> All();
    static boost::asio::ip::address BestOf(const std::vector<OwnAddress>& all);  // this machine's own where it has none
};
