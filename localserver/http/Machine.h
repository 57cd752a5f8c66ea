// What counts as one machine, wherever one could ask for too much: with IPv6 everybody has as many addresses as they
// like, and a line may have all that begin with the same 48 bits.
#pragma once
#include <boost/asio/ip/address.hpp>
#include <string>

class Machine {
public:
    static std::string At(const boost::asio::ip::address& address);
    static boost::asio::ip::address Unmapped(const boost::asio::ip::address& address);  // an IPv4 one within IPv6
};
