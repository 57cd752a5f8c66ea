#include "app/links/QvrLinkvane.h"

#include "engine/core/Waits.h"
#include "engine/services/Browser.h"
#include "foundation/D.h"

Task<> QvrLinkvane::Open(std::string urlToLaunch) {
    D::Log("Linkvane: Opening URL: " + urlToLaunch);
    if (Browser::IsWebPage(urlToLaunch))
        Browser::Open(urlToLaunch);
    else
        D::Warn("Linkvane: This is no web page, so it stays closed");
    co_await NextFrame();
}
