/*
 * Gathers the localization keys for the screens around a battle, so that these name a field
 * instead of repeating a string. The part before the dot matches the name of the text file, and
 * the rest must match an entry in it.
 */
namespace Duskroll.Battle.Entry;

/// The texts of content/texts/*/start.json and battle-end.json.
internal static class Texts
{
    public static readonly LocalizationKey Result = new("battle-end.result");
    public static readonly LocalizationKey Kills = new("battle-end.kills");
    public static readonly LocalizationKey Deaths = new("battle-end.deaths");
    public static readonly LocalizationKey Accuracy = new("battle-end.accuracy");
    public static readonly LocalizationKey Damage = new("battle-end.damage");
    public static readonly LocalizationKey Distance = new("battle-end.distance");
    public static readonly LocalizationKey Score = new("battle-end.score");
    public static readonly LocalizationKey Rewards = new("battle-end.rewards");
    /// <summary>
    /// Stands before the silver that a player without VIP could have had.
    /// </summary>
    public static readonly LocalizationKey WithVip = new("battle-end.with-vip");
    public static readonly LocalizationKey LevelUp = new("battle-end.level-up");
    public static readonly LocalizationKey RankUp = new("battle-end.rank-up");
    public static readonly LocalizationKey Continue = new("battle-end.continue");

    public static readonly LocalizationKey Battle = new("start.battle");
    /// <summary>
    /// Used by both the start screen and the scene after a battle, so a new wording shows in both.
    /// </summary>
    public static readonly LocalizationKey AnotherBattle = new("start.another-battle");
    public static readonly LocalizationKey Controls = new("start.controls");
    public static readonly LocalizationKey Quit = new("start.quit");
}
