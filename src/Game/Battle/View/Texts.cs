/*
 * Keeps the keys of battle texts in one place, so that views needn't repeat the raw strings.
 */
namespace Duskroll.Battle.View;

/// The texts of content/texts/*/battle.json.
internal static class Texts
{
    public static readonly LocalizationKey Destroyed = new("battle.destroyed");
    public static readonly LocalizationKey Ready = new("battle.ready");
    public static readonly LocalizationKey Ping = new("battle.ping");
}
