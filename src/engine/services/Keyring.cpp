/*
 * Stores, finds and removes secrets in the desktop's keyring through libsecret, and offers the
 * three functions as Keyring::Current. Each secret is addressed by two attributes, the program's
 * name and the key, so programs of different names do not meet. The calls go through Ask, which
 * first tries the session bus and turns a GError into a KeyringError. Its isThere tells a keyring
 * that refused from a system that has none.
 */
#include "engine/services/Keyring.h"

#include <libsecret/secret.h>

#include <memory>

#include "engine/services/Folders.h"

namespace {

const SecretSchema Schema{"program.secret",
                          SECRET_SCHEMA_NONE,
                          {{"program", SECRET_SCHEMA_ATTRIBUTE_STRING}, {"key", SECRET_SCHEMA_ATTRIBUTE_STRING}, {}},
                          0,
                          nullptr,
                          nullptr,
                          nullptr,
                          nullptr,
                          nullptr,
                          nullptr,
                          nullptr};

// Takes over the error and frees it. The exception copies the message first, since held releases
// it only as the stack unwinds. A bus on which nobody owns the service's name counts as no
// keyring, whatever isThere says.
void ThrowIf(GError* error, bool isThere = true) {
    if (!error) return;
    const std::unique_ptr<GError, decltype(&g_error_free)> held(error, &g_error_free);
    const auto is = [&](GDBusError code) { return g_error_matches(error, G_DBUS_ERROR, code); };
    const bool hasNobody = is(G_DBUS_ERROR_SERVICE_UNKNOWN) || is(G_DBUS_ERROR_NAME_HAS_NO_OWNER);
    throw KeyringError(error->message, isThere && !hasNobody);
}

// Every call takes an error first. Without a bus there is nobody to ask.
template<class Call>
auto Ask(Call call) {
    GError* error = nullptr;
    if (auto* bus = g_bus_get_sync(G_BUS_TYPE_SESSION, nullptr, &error)) g_object_unref(bus);
    ThrowIf(error, false);
    auto answer = call(&error);
    ThrowIf(error);
    return answer;
}

// What stays locked, because its owner sent the question for the password away, is found all the same.
std::optional<std::string> Find(const std::string& key) {
    GList* found = Ask([&](GError** error) {
        const auto flags = SecretSearchFlags(SECRET_SEARCH_UNLOCK | SECRET_SEARCH_LOAD_SECRETS);
        return secret_password_search_sync(&Schema, flags, nullptr, error, "program", Folders::ProgramName().c_str(),
                                           "key", key.c_str(), nullptr);
    });
    // An empty result without an error means that no such secret was saved, which differs from a
    // failure.
    if (!found) return std::nullopt;
    const std::shared_ptr<void> end(nullptr, [=](void*) { g_list_free_full(found, g_object_unref); });
    GError* error = nullptr;
    // Only the first match is read. The list still owns it, so it must live until the text has
    // been copied.
    auto* value = secret_retrievable_retrieve_secret_sync(SECRET_RETRIEVABLE(found->data), nullptr, &error);
    ThrowIf(error);
    if (!value) throw KeyringError("The keyring stays locked", true);
    const std::shared_ptr<void> valueEnd(value, &secret_value_unref);
    gsize size = 0;
    const char* text = secret_value_get(value, &size);
    return std::string(text, size);
}

void Keep(const std::string& key, const std::string& secret) {
    const auto label = Folders::ProgramName() + ": " + key;
    Ask([&](GError** error) {
        return secret_password_store_sync(&Schema, SECRET_COLLECTION_DEFAULT, label.c_str(), secret.c_str(), nullptr,
                                          error, "program", Folders::ProgramName().c_str(), "key", key.c_str(),
                                          nullptr);
    });
}

// Clearing a key that is not there raises no GError, so forgetting twice is harmless.
void Forget(const std::string& key) {
    Ask([&](GError** error) {
        return secret_password_clear_sync(&Schema, nullptr, error, "program", Folders::ProgramName().c_str(), "key",
                                          key.c_str(), nullptr);
    });
}

}  // namespace

// The leading :: picks the functions above; without it the names would mean the members of the
// class.
Keyring Keyring::Current{&::Find, &::Keep, &::Forget};
