// A few definitions for the rules on cars: a car with its parts, upgrades, paints and prices.
#pragma once

// Prices are told apart by their amounts.
inline constexpr const char* SmallGarage = R"({
    "OfferCashPortion": { "some_cash": { "CashRewarded": 120, "CreditCost": 25 } },
    "CurrencyOfferData": { "offers": { "CashPortionOptions": ["some_cash"] } },
    "LobbyCodeValidationRules": { "lobby": {} },
    "DistrictDefinition": { "hill": { "KeyContracts": [{}] } },
    "CurrencyDefinition": { "cash": {}, "pass": {}, "token": {}, "credit": {} },
    "CurrencyTypes": {
        "currencies": { "Cash": "cash", "RacePasses": "pass", "ContractTokens": "token", "Credits": "credit" }
    },
    "SlotDefinition": { "hood": {}, "bumper": {}, "spoiler": {} },
    "ModDefinition": {
        "stock_hood": { "PrimarySlot": "hood" },
        "stock_front": { "PrimarySlot": "hood", "AdditionalSlots": ["bumper"] },
        "stock_spoiler": { "PrimarySlot": "spoiler" },
        "sticker": {},
        "wide_bumper": { "PrimarySlot": "bumper", "InstallationCost": { "cash": 1 } },
        "vented_hood": { "PrimarySlot": "hood", "InstallationCost": { "cash": 2 } }
    },
    "UpgradeDefinition": {
        "turbo": { "GrantedPerformanceRank": 50, "InstallationCost": { "cash": 10 } },
        "intake": { "GrantedPerformanceRank": 20, "InstallationCost": { "cash": 20 } }
    },
    "WheelDefinition": {
        "rim": { "StockRimSize": 0.5, "StockSpokeColor": "#FF0000", "StockRimColor": "#FF0000" },
        "spinner": { "IsSpinner": true }
    },
    "TireDefinition": { "tire": {} },
    "PaintFinishDefinition": { "solid": {}, "matte": {}, "rim_solid": {}, "rim_metallic": {} },
    "BodyPaintFinishTypes": {
        "finishes": { "Solid": "solid", "SolidApplyCost": { "cash": 100 }, "Matte": "matte", "MatteApplyCost": { "cash": 200 } }
    },
    "WheelPaintFinishTypes": { "rim_finishes": { "Solid": "rim_solid", "Metallic": "rim_metallic" } },
    "CamberDefinition": { "flat": {}, "leaning": { "InstallationCost": { "cash": 1000 } } },
    "CamberTypes": { "cambers": { "Stock": "flat" } },
    "SuspensionDefinition": { "high": {}, "low": {} },
    "SuspensionTypes": { "suspensions": { "Stock": "high", "Slammed": "low" } },
    "NeonLayoutDefinition": { "dark": { "InstallationCost": { "cash": 2000 } }, "bright": {} },
    "NeonPulseStyleDefinition": { "steady": {} },
    "NeonDualColorStyleDefinition": { "single": {} },
    "CarBuildDefaults": {
        "defaults": {
            "StockBodyPaintFinish": "solid", "StockBodyColor": "#102030", "StockRimPaintFinish": "solid",
            "StockSpokePaintFinish": "solid", "StockSuspension": "high", "StockCamber": "flat",
            "StockNeonLayout": "dark", "StockNeonPrimaryColor": { "h": 0.5, "s": 1, "v": 1, "a": 1 }, "StockNeonPulseStyle": "steady", "StockNeonDualColorStyle": "single"
        }
    },
    "DecalDefinition": { "star": { "ComplexityMultiplier": 2 }, "moon": {} },
    "DecalPackDefinition": { "stars": { "DecalDefinitions": ["star"] }, "moons": { "DecalDefinitions": ["moon"] } },
    "LiveryData": {
        "livery": {
            "MinComplexityPerDecalLayer": 0.1, "MaxComplexityPerDecalLayer": 10, "MaxLiveryComplexity": 10,
            "ComplexitySoftRegionLower": 1, "ComplexitySoftRegionUpper": 1,
            "AdditionalLowComplexityLiveryCost": { "cash": 5000 }, "AdditionalMediumComplexityLiveryCost": { "cash": 6000 },
            "AdditionalHighComplexityLiveryCost": { "cash": 7000 }
        }
    },
    "MetagameData": {
        "metagame": {
            "PerformanceRankRangeStart": 100, "PerformanceRankRangeEnd": 600,
            "WheelChangeCost": { "cash": 10000 }, "BadgeChangeCost": { "cash": 20000 }
        }
    },
    "LevelProgressionPathDefinition": { "path": { "Levels": [
        { "XpToLevelUp": 100 }, { "XpToLevelUp": 200 }, { "XpToLevelUp": 900 }, { "XpToLevelUp": 900 }, {}, {}] } },
    "TierDefinition": {
        "street": { "BasePerformanceRank": 150 },
        "club": {
            "BasePerformanceRank": 250,
            "CarPurchaseRequirements": {
                "HasRequirements": true, "RequiredCarCount": 2, "OnlyCountCarsAboveLevelIndex": 4,
                "AllowCarsFromAnyTier": false, "OnlyCountCarsFromTiers": ["street"],
                "BypassRequirementsForDealers": ["friend"]
            }
        }
    },
    "CarDealerDefinition": { "dealer": { "SoldCars": ["car", "fast"] }, "friend": { "SoldCars": ["gift"] } },
    "RaceTypeDefinition": { "sprint": {}, "circuit": {}, "hunt": {} },
    "RaceTypes": { "races": { "Sprint": "sprint", "Circuit": "circuit", "MarkerHunt": "hunt" } },
    "RaceDefinition": {
        "quay_sprint": { "RaceType": "sprint" }, "hill_sprint": { "RaceType": "sprint" },
        "ring": { "RaceType": "circuit" }, "search": { "RaceType": "hunt" }
    },
    "MilestoneTypes": { "milestones": {} },
    "CarItemCompatibilityGroup": {
        "common": { "Included": ["tire"], "AsReward": { "3": ["spinner"] }, "BlackMarket": { "turbo": {} } },
        "items": {
            "Inherits": ["common"],
            "Included": ["stock_hood", "stock_front", "stock_spoiler", "sticker", "rim"],
            "ByContract": { "2": ["vented_hood", "turbo"], "3": ["wide_bumper"] },
            "AsReward": { "2": ["intake"] }
        }
    },
    "CarDefinition": {
        "car": {
            "Company": "maker", "TierDefinition": "street", "ItemCompatibility": "items",
            "StockColorOptions": [{ "IsDefault": true }, { "HasLivery": true }]
        },
        "bare": { "Company": "maker", "TierDefinition": "street" },
        "fast": { "Company": "maker", "TierDefinition": "club" },
        "gift": { "Company": "maker", "TierDefinition": "club" }
    },
    "CompanyDefinition": { "maker": { "Name": { "text": "Maker" } } },
    "GarageDefinition": { "shed": {} }
})";
