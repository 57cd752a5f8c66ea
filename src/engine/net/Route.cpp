#include "engine/net/Route.h"

#include <netinet/in.h>
#include <netinet/tcp.h>

#include <cstdlib>
#include <string>

#include "engine/net/ThisMachine.h"

// Whoever changes from cable to phone leaves connections behind that lead nowhere, and nobody says so: they are asked
// now and then whether they still stand, also while only the server has something to say. A line that is silent for six
// seconds, in a tunnel say, goes on.
int Route::EndLostLines(void*, curl_socket_t socket, curlsocktype) {
    constexpr int longest = 10, firstQuestion = 3, nextQuestion = 2;  // seconds
    const auto set = [socket](int level, int option, int value) {
        setsockopt(socket, level, option, &value, sizeof value);
    };
    set(IPPROTO_TCP, TCP_USER_TIMEOUT, longest * 1000);
    set(SOL_SOCKET, SO_KEEPALIVE, 1);
    set(IPPROTO_TCP, TCP_KEEPIDLE, firstQuestion);
    set(IPPROTO_TCP, TCP_KEEPINTVL, nextQuestion);
    return CURL_SOCKOPT_OK;
}

void Route::Take(CURL* transfer, const WebAddress& address) {
    constexpr long longestWay = 8;  // seconds: where a router drops what comes for a server, nobody ever answers
    curl_easy_setopt(transfer, CURLOPT_CONNECTTIMEOUT, longestWay);
    curl_easy_setopt(transfer, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(transfer, CURLOPT_SOCKOPTFUNCTION, &EndLostLines);
    if (IsInThisNetwork(address)) curl_easy_setopt(transfer, CURLOPT_PROXY, "");
}

void Route::TakeForOthers(CURL* transfer, const WebAddress& address) {
    // As plain HTTP, or libcurl would encrypt the connection by itself. So it has to be told which proxy that takes.
    curl_easy_setopt(transfer, CURLOPT_URL, ("http://" + address.authority).c_str());
    curl_easy_setopt(transfer, CURLOPT_CONNECT_ONLY, 1L);
    curl_easy_setopt(transfer, CURLOPT_HTTPPROXYTUNNEL, 1L);
    if (address.isEncrypted) {
        const char* chosen = "";
        for (const char* name : {"ALL_PROXY", "all_proxy", "HTTPS_PROXY", "https_proxy"})  // the last one counts
            if (const char* proxy = std::getenv(name); proxy && *proxy) chosen = proxy;
        curl_easy_setopt(transfer, CURLOPT_PROXY, chosen);
    }
    Take(transfer, address);
}
