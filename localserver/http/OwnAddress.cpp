#include "localserver/http/OwnAddress.h"

#include <ifaddrs.h>
#include <net/if.h>

#include <algorithm>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/udp.hpp>
#include <filesystem>
#include <fstream>
#include <memory>
#include <set>
#include <sstream>
#include <tuple>

using boost::asio::ip::address, boost::asio::ip::address_v4, boost::asio::ip::address_v6, boost::asio::ip::udp;

// Nothing is sent to find it out.
static std::set<address> AddressesThatLeadOut() {
    std::set<address> all;
    boost::asio::io_context context;
    for (const char* elsewhere : {"192.0.2.1", "2001:db8::1"}) {
        const udp::endpoint there(boost::asio::ip::make_address(elsewhere), 9);
        udp::socket socket(context);
        boost::system::error_code error;
        socket.open(there.protocol(), error);
        if (!error) socket.connect(there, error);
        if (!error) all.insert(socket.local_endpoint().address());
    }
    return all;
}

static std::set<address> TemporaryAddresses() {
    std::set<address> all;
    std::ifstream table("/proc/net/if_inet6");
    for (std::string line; std::getline(table, line);) {
        std::string digits, number, length, scope;
        unsigned flags = 0;
        std::istringstream(line) >> digits >> number >> length >> scope >> std::hex >> flags;
        constexpr unsigned temporary = 1;
        if (digits.size() != 32 || !(flags & temporary)) continue;
        for (std::size_t colon = 28; colon > 0; colon -= 4) digits.insert(colon, ":");
        all.insert(boost::asio::ip::make_address(digits));
    }
    return all;
}

std::vector<OwnAddress> OwnAddress::All() {
    ifaddrs* list = nullptr;
    if (getifaddrs(&list) != 0) return {};
    const std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> owned(list, freeifaddrs);
    const auto leadingOut = AddressesThatLeadOut(), temporary = TemporaryAddresses();
    std::set<std::string> waysOut;
    std::vector<std::pair<std::string, OwnAddress>> found;
    for (const auto* one = list; one; one = one->ifa_next) {
        if (!one->ifa_addr || !(one->ifa_flags & IFF_RUNNING) || one->ifa_flags & IFF_LOOPBACK) continue;
        OwnAddress own{.isOfTunnel = (one->ifa_flags & IFF_POINTOPOINT) != 0};
        if (one->ifa_addr->sa_family == AF_INET) {
            const auto& known = reinterpret_cast<const sockaddr_in&>(*one->ifa_addr);
            own.address = address_v4(ntohl(known.sin_addr.s_addr));
        } else if (one->ifa_addr->sa_family == AF_INET6) {
            address_v6::bytes_type bytes;
            std::ranges::copy(reinterpret_cast<const sockaddr_in6&>(*one->ifa_addr).sin6_addr.s6_addr, bytes.begin());
            own.address = address_v6(bytes);
            if (own.address.to_v6().is_link_local()) continue;
        } else {
            continue;
        }
        const std::string name = one->ifa_name;
        own.isOfBridge = std::filesystem::exists("/sys/class/net/" + name + "/bridge");
        own.isTemporary = temporary.contains(own.address);
        if (leadingOut.contains(own.address)) waysOut.insert(name);
        found.emplace_back(name, own);
    }
    std::vector<OwnAddress> all;
    for (auto& [name, own] : found) {
        own.leadsOut = waysOut.contains(name);
        all.push_back(own);
    }
    return all;
}

address OwnAddress::BestOf(const std::vector<OwnAddress>& all) {
    const auto drawbacks = [](const OwnAddress& own) {
        return std::tuple(own.isOfTunnel, !own.leadsOut, own.isOfBridge, own.address.is_v6(), own.isTemporary);
    };
    const auto best = std::ranges::min_element(all, {}, drawbacks);
    return best == all.end() ? address_v4::loopback() : best->address;
}
