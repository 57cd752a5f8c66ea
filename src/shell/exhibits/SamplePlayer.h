// A player in the middle of the game, for pictures of screens: three cars, a Yorune at level 7 with parts on it
// and a contract for another one.
#pragma once
#include "model/player/GameData.h"

CurrencyBundle SampleWallet();
void MakeSamplePlayersRich();  // 9,999,999 of each currency
GameDataDto SamplePlayerData();
Owned<GameData> MakeSamplePlayer();
