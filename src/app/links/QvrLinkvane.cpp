/*
 * Passes an address to the browser if it is a web page, and tries a second time if the first
 * attempt throws.
 */
#include "app/links/QvrLinkvane.h"

#include "engine/core/Waits.h"
#include "engine/services/Browser.h"
#include "foundation/D.h"

static void Log(const std::string& text) { D::Log("Linkvane: " + text); }

// Taken by value so that the coroutine has its own copy, whatever becomes of the caller's string.
Task<> QvrLinkvane::Open(std::string urlToLaunch) {
    Log("Opening URL: " + urlToLaunch);
    if (!Browser::IsWebPage(urlToLaunch)) {
        D::Warn("Linkvane: This is no web page, so it stays closed");
        co_return;
    }
    Log("Platform neither Android nor iOS, falling back to default behavior");
    bool isOpen = true;
    try {
        Browser::Open(urlToLaunch);
    } catch (const std::exception& error) {
        isOpen = false;
        Log("Failed to open URL with exception:" + std::string(error.what()));
        Log("Falling back to default behavior");
    }
    // This call stands outside the try block, so a second failure ends the task with its
    // exception.
    if (!isOpen) Browser::Open(urlToLaunch);  // once more: the first may have woken the browser
    co_await NextFrame();
}
