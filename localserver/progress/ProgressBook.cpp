/*
 * Finds a player's progress in memory or reads it from the database. The list _latest owns the
 * entries in order of use, and _byAccount points into it, so both have to change together.
 */
#include "localserver/progress/ProgressBook.h"

Progress& ProgressBook::Of(const Uuid& account) {
    if (const auto found = _byAccount.find(account); found != _byAccount.end()) {
        // Splicing moves the entry to the front without copying it, and the iterator in _byAccount
        // stays valid.
        _latest.splice(_latest.begin(), _latest, found->second);
        return *found->second->progress;
    }
    Progress::Parts parts;
    for (auto rows = _database.Query("SELECT part, value FROM progress WHERE account = ?", account.Id()); rows.Next();)
        parts.emplace(rows.Text(0), rows.Text(1));
    return Keep(account, std::make_unique<Progress>(parts));
}

Progress& ProgressBook::Keep(const Uuid& account, std::unique_ptr<Progress> progress) {
    _latest.push_front({account, std::move(progress)});
    _byAccount[account] = _latest.begin();
    // The 2001st entry pushes out the one that was asked for longest ago, and references to that
    // progress end with it.
    if (_latest.size() > MostInMemory) {
        _byAccount.erase(_latest.back().account);
        _latest.pop_back();
    }
    return *_latest.front().progress;
}

void ProgressBook::Write(const Uuid& account, const Progress& progress) {
    for (const auto& [part, value] : progress.ChangedParts())
        _database.Run("REPLACE INTO progress (account, part, value) VALUES (?, ?, ?)", account.Id(), part, value);
}

void ProgressBook::Forget(const Uuid& account) {
    const auto found = _byAccount.find(account);
    if (found == _byAccount.end()) return;
    _latest.erase(found->second);
    _byAccount.erase(found);
}
