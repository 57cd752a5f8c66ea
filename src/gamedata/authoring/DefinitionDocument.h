// Authored definitions: content/definitions/. A document lists them by type and id.
//
//   {
//       "MissionDefinition": {
//           "mis_jump": { "Title": "Missions.mis_jump", "Trackable": "trk_jump_performed", "Target": 5 },
//           ...
//
// What several things have alike is written once, with the values of each in braces. A text may be a product.
//
//   {
//       "for each tier": { "tier_street": { "price": 1 }, "tier_club": { "price": 3 } },
//       "UpgradeDefinition": {
//           "{tier}_intake": { "InstallationCost": { "cur_cash": "500 * {price}" }, ... },
//
// "{release}" is midnight on the day on which the content is cooked, "{release + 11}" eleven days later.
#pragma once
#include "engine/data/Json.h"
#include "foundation/DateTime.h"

struct DefinitionDocument {
    std::string Path;  // for messages: "definitions/missions.json"
    JsonValue Json;

    // With everything written out. Throws AssetError, which names the entry.
    static DefinitionDocument Read(std::string path, std::string_view text, DateTime release);
};
