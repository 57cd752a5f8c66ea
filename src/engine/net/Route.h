// The way to a server: all that the game says to it goes there alike.
#pragma once
#include <curl/curl.h>

#include "engine/net/WebAddress.h"

class Route {
public:
    static int EndLostLines(void*, curl_socket_t socket, curlsocktype);  // for each connection, as libcurl calls it
    // A proxy that the environment names leads out of the player's network: nothing in there is asked of it.
    static void Take(CURL* transfer, const WebAddress& address);
    // The same for who talks otherwise than by HTTP: the transfer ends with a connection to the server that is theirs.
    static void TakeForOthers(CURL* transfer, const WebAddress& address);
};
