// How far an address leads. Names lead anywhere, as name servers like it.
#pragma once
#include "engine/net/WebAddress.h"

// "127.0.0.1:7700", "[::1]", "localhost": nobody else can listen there.
bool IsThisMachine(const WebAddress& address);
// "192.168.1.20:7700" and others that every home and office uses anew, too: nobody outside could find them.
bool IsInThisNetwork(const WebAddress& address);
