// The records of the player's progress that content can name.
#include "model/metagame/BenchmarkData.h"
#include "model/metagame/BlackmarketData.h"
#include "model/metagame/CurrencyOffer.h"
#include "model/metagame/CurrencyPurchase.h"
#include "model/metagame/DynamicDifficultyData.h"
#include "model/metagame/FirstContract.h"
#include "model/metagame/LiveryData.h"
#include "model/metagame/MailDefinition.h"
#include "model/metagame/MetagameData.h"
#include "model/metagame/TutorialData.h"

// A further record of this kind that content should name needs both its include above and a line
// here. The portions of an offer have lines of their own beside CurrencyOfferData. ChatSettings,
// by contrast, is registered in the source file that holds its methods.
REGISTER_TYPE(MetagameData);
REGISTER_TYPE(DynamicDifficultyData);
REGISTER_TYPE(BenchmarkData);
REGISTER_TYPE(BlackmarketData);
REGISTER_TYPE(LiveryData);
REGISTER_TYPE(TutorialData);
REGISTER_TYPE(MailDefinition);
REGISTER_TYPE(FirstContract);
REGISTER_TYPE(OfferRacePassPortion);
REGISTER_TYPE(OfferContractTokenPortion);
REGISTER_TYPE(OfferCashPortion);
REGISTER_TYPE(CurrencyOfferData);
REGISTER_TYPE(SingleCurrencyRegularPurchase);
REGISTER_TYPE(CurrencyBundlePurchase);
