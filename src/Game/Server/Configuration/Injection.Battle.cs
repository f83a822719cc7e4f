/*
 * Overwrites game modes and power-up cards, with ids and names from the configuration turned into
 * the records and enum members that the game uses.
 */
using Duskroll.Data;
using Duskroll.Players.Records;

namespace Duskroll.Server.Configuration;

internal sealed partial class Injection
{
    private void Write(ModeData mode, Metagame.Mode told)
    {
        mode.EnergyCost = told.energyCost;
        mode.UnlockedLevel = GetUnlockedLevelData(told.levelUnlocked);
        mode.Tournament = _data.Tournaments.Get(told.tournament);
        mode.BattleTimeSeconds = told.battleTimeSeconds;
        mode.WaitTimeSeconds = told.waitTimeSeconds;
        // Unknown maps are dropped without a log entry, but a missing list throws.
        mode.PossibleMaps = [.. Known(Required(told.possibleMaps), _data.Maps)];
    }

    private static void Write(PowerUpCardData card, PowerUpCard told)
    {
        card.Tier = told.tier;
        card.CardRarity = Member<PowerUpCardData.Rarity>(told.rarity);
        card.Disabled = told.disabled;
    }
}
