/*
 * Collects what a player level unlocks by comparing it with the unlock level of each mode, map and
 * feature. The result is produced lazily, so game data and profile rules are read while the caller
 * enumerates, and again on each new enumeration. The order of the blocks is the order of
 * importance: modes, cards, customs, ammo, maps.
 */
using Duskroll.Battle.Net;
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players;

namespace Duskroll.Ui;

/// <summary>Content that is unlocked by a player level.</summary>
public sealed record LevelOpening(Picture Picture, string Name, string Note)
{
    /// <summary>Everything that a level unlocks, the most important first.</summary>
    public static IEnumerable<LevelOpening> Of(PlayerLevelData level)
    {
        foreach (var mode in App.AllLevelUnlockablesDatas.OfType<ModeData>().Where(mode => mode.UnlockedLevel == level))
            yield return new(mode.Thumbnail ?? Icons.Get("flag"), mode.Title, Events.Texts.ModeOpens);
        var rules = App.UserProfileData;
        if (rules.PowerUpUnlockLevel == level)
            yield return new(new("cards/shield"), Events.Texts.Cards, Events.Texts.CardsOpen);
        // Customs have no picture of their own: the first pattern lends its thumbnail, and the
        // star steps in if there are no patterns or the first has no thumbnail.
        if (rules.CustomUnlockLevel == level)
            yield return new(
                GameData.Current.Patterns.FirstOrDefault()?.Thumbnail ?? Icons.Get("star"), Events.Texts.Customs, Events.Texts.CustomsOpen);
        if (rules.AmmoUnlockLevel == level)
            yield return new(new("ammo/fire-shell"), Events.Texts.Ammo, Events.Texts.AmmoOpens);
        foreach (var map in GameData.Current.Maps.Where(map => map.UnlockedLevel == level))
            yield return new(map.Thumbnail ?? Icons.Get("flag"), map.Name, Events.Texts.MapOpens);
    }
}
