#include "localserver/storage/Settings.h"

std::string Settings::Get(std::string_view name) {
    auto rows = _database.Query("SELECT value FROM settings WHERE name = ?", name);
    return rows.Next() ? rows.Text(0) : std::string();
}
void Settings::Set(std::string_view name, std::string_view value) {
    _database.Run("REPLACE INTO settings (name, value) VALUES (?, ?)", name, value);
}
std::string Settings::GetOrSet(std::string_view name, std::string_view first) {
    _database.Run("INSERT OR IGNORE INTO settings (name, value) VALUES (?, ?)", name, first);
    return Get(name);
}
