/*
 * Gathers localization keys in one place, so that code refers to a field instead of repeating the
 * key's text. These are keys, not translations: renaming one means renaming its entry in the
 * content as well.
 */
namespace Duskroll.Garage;

/// The texts of content/texts/*/garage.json.
internal static class Texts
{
    public static readonly LocalizationKey Title = new("garage.title");
    public static readonly LocalizationKey Battle = new("garage.battle");
    public static readonly LocalizationKey Tanks = new("garage.tanks");
    public static readonly LocalizationKey Upgrade = new("garage.upgrade");
    public static readonly LocalizationKey Store = new("garage.store");
    public static readonly LocalizationKey BattlePack = new("garage.battle-pack");
    public static readonly LocalizationKey Missions = new("garage.missions");
    public static readonly LocalizationKey PartUpgrade = new("garage.part-upgrade");
    /// <summary>
    /// Has the ui prefix, unlike the garage keys above.
    /// </summary>
    public static readonly LocalizationKey Cancel = new("ui.cancel");
}
