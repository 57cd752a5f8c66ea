// What a new contract holds: races and challenges by chance, from where the car may drive. As far as there is a choice,
// none that the car has in another contract, one that the player has never driven, and places apart from each other.
#pragma once
#include "localserver/progress/Progress.h"
#include "model/ContractOffer.h"

class ContractDraw {
public:
    static ContractDto Draw(const Progress& progress, const CarDto& car, const ContractOffer& offer, ContractType type,
                            DateTime now);
    static DateTime SignedAt(const Contract& contract);
};
