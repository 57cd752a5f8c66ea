// The tables of the server's database. A later version adds its steps behind the others: each database remembers how
// many it has had.
#pragma once
#include "localserver/storage/Sqlite.h"

void BringUpToDate(Sqlite& database);
