namespace Duskroll.Ui;

/// The texts of content/texts/*/ui.json.
internal static class Texts
{
    public static readonly LocalizationKey Ok = new("ui.ok");
    public static readonly LocalizationKey Cancel = new("ui.cancel");
    public static readonly LocalizationKey Yes = new("ui.yes");
    public static readonly LocalizationKey No = new("ui.no");
    public static readonly LocalizationKey LeaveTitle = new("ui.leave-title");
    public static readonly LocalizationKey LeaveMessage = new("ui.leave-message");
    public static readonly LocalizationKey Skills = new("ui.skills");
    public static readonly LocalizationKey NoSkill = new("ui.no-skill");
}
