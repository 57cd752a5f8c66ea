/*
 * Splits an address with curl's URL parser; text that it refuses leaves the fields at their
 * defaults.
 */
#include "engine/net/WebAddress.h"

#include <curl/curl.h>

#include <memory>

WebAddress::WebAddress(const std::string& text) {
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parts(curl_url(), curl_url_cleanup);
    if (curl_url_set(parts.get(), CURLUPART_URL, text.c_str(), CURLU_GUESS_SCHEME) != CURLUE_OK) return;
    const auto get = [&](CURLUPart part) {
        char* found = nullptr;
        curl_url_get(parts.get(), part, &found, CURLU_DEFAULT_PORT);
        const std::unique_ptr<char, decltype(&curl_free)> owned(found, curl_free);
        return std::string(found ? found : "");
    };
    isEncrypted = get(CURLUPART_SCHEME) == "https";
    host = get(CURLUPART_HOST);
    authority = host + ':' + get(CURLUPART_PORT);
    key = get(CURLUPART_FRAGMENT);
    // Only now, since the authority above needs the brackets to set the port apart: "[::1]:7700",
    // but host "::1".
    if (host.starts_with('[')) host = host.substr(1, host.size() - 2);
}
