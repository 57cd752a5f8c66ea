/*
 * Compares the login that the game holds with the accounts in the server's database, which it
 * opens itself, and issues a new token where the two do not fit. With several signed-in players it
 * throws their names first; the next run calls again with Chosen set.
 */
#include "start/HomeLogin.h"

#include <algorithm>
#include <filesystem>

#include "backend/LoginToken.h"
#include "localserver/accounts/Accounts.h"
#include "localserver/storage/Schema.h"
#include "localserver/storage/Settings.h"
#include "start/HomeProgress.h"

void HomeLogin::Check(const std::function<LocalJsonStorage(const std::string& server)>& storageOf) {
    const auto folder = HomeProgress::Folder();
    std::error_code notOurs;
    std::filesystem::permissions(folder, std::filesystem::perms::owner_all, notOurs);  // older games let others read it
    if (!std::filesystem::exists(folder + "/server.sqlite")) return;
    ServerDatabase database(folder);
    const auto server = Settings(database).Get("server_name");
    if (server.empty()) return;
    Accounts accounts(database);
    LoginToken login(storageOf(server), folder);
    // A held token has to belong to an account. Where none is held, all is well unless it counts
    // as lost.
    if (login.IsHeld() ? accounts.FindByToken(login.Token()).has_value() : !login.IsLost()) return;

    const auto records = accounts.SignedIn();
    const auto logIn = [&](const AccountRecord& record) { login.Save(accounts.IssueToken(record)); };
    // The choice is emptied as it is read, so it counts for one check. An id that no record has
    // leads on to the cases below.
    const auto chosen = std::ranges::find(records, std::exchange(Chosen, {}),
                                          [](const auto& record) { return record.account.Id.Id(); });
    if (chosen != records.end()) return logIn(*chosen);
    if (records.empty()) return;
    if (records.size() == 1) logIn(records.front());
    std::vector<HomePlayer> players;
    for (const auto& record : records) players.push_back({record.account.Id.Id(), record.account.Username});
    throw LostLoginError(std::move(players));
}
