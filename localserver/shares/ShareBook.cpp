#include "localserver/shares/ShareBook.h"

#include "gamedata/json/JsonSerialisation.h"

bool ShareBook::Has(const std::string& id) { return _database.Query("SELECT 1 FROM shares WHERE id = ?", id).Next(); }

void ShareBook::Add(ShareKind kind, const std::string& id, const Share& share) {
    _database.Run("INSERT INTO shares (id, kind, account, build, created_at) VALUES (?, ?, ?, ?, ?)", id, int(kind),
                  share.account, JsonSerialisation::Serialise(share.build), share.createdAt.time_since_epoch().count());
}

std::optional<Share> ShareBook::Look(ShareKind kind, const std::string& id) {
    _database.Run("UPDATE shares SET views = views + 1 WHERE id = ? AND kind = ?", id, int(kind));
    auto rows = _database.Query("SELECT account, build, views, created_at FROM shares WHERE id = ? AND kind = ?", id,
                                int(kind));
    if (!rows.Next()) return std::nullopt;
    return Share{rows.Text(0), JsonSerialisation::Deserialize<CarBuild>(rows.Text(1)), int(rows.Number(2)),
                 DateTime(TimeSpan(rows.Number(3)))};
}
