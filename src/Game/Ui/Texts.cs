/*
 * Gives the menu's text keys one place and a checked name, so that other code uses a field instead
 * of repeating the string. A key is not yet a text: DescriptionPopUp calls GetLocalized on it when
 * it shows one.
 */
namespace Duskroll.Ui;

/// The texts of content/texts/*/ui.json.
internal static class Texts
{
    /// <summary>
    /// The compiler does not check the string, so it must match the entry in the text files.
    /// </summary>
    public static readonly LocalizationKey Ok = new("ui.ok");
    public static readonly LocalizationKey Cancel = new("ui.cancel");
    public static readonly LocalizationKey Yes = new("ui.yes");
    public static readonly LocalizationKey No = new("ui.no");
    public static readonly LocalizationKey LeaveTitle = new("ui.leave-title");
    public static readonly LocalizationKey LeaveMessage = new("ui.leave-message");
    public static readonly LocalizationKey Skills = new("ui.skills");
    public static readonly LocalizationKey NoSkill = new("ui.no-skill");
    /// <summary>
    /// From here on, titles and texts go in pairs, which DescriptionPopUp lists in this same order.
    /// </summary>
    public static readonly LocalizationKey AboutSilverTitle = new("ui.about-silver-title");
    public static readonly LocalizationKey AboutSilver = new("ui.about-silver");
    public static readonly LocalizationKey AboutGoldTitle = new("ui.about-gold-title");
    public static readonly LocalizationKey AboutGold = new("ui.about-gold");
    public static readonly LocalizationKey AboutTechPointsTitle = new("ui.about-tech-points-title");
    public static readonly LocalizationKey AboutTechPoints = new("ui.about-tech-points");
    public static readonly LocalizationKey AboutFuelTitle = new("ui.about-fuel-title");
    public static readonly LocalizationKey AboutFuel = new("ui.about-fuel");
}
