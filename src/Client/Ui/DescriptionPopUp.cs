/*
 * Shows a title and a text in a framed window that opens itself through the scene's screen
 * manager. Build creates the frame and label that SetUp fills, so it must have run first.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui.Widgets;

namespace Duskroll.Ui;

/// <summary>Popup with a title and an explanation.</summary>
public sealed class DescriptionPopUp : Window
{
    /// <summary>
    /// Counted from zero, so 3 selects the fuel texts in both lists.
    /// </summary>
    private const int DefaultEntry = 3;

    private WindowFrame _frame = null!;
    private Label _description = null!;

    /// <summary>Titles by the index of their text; the fourth is the default.</summary>
    [Unused]
    public List<LocalizationKey> TitleKeys { get; } =
    [
        Texts.AboutSilverTitle, Texts.AboutGoldTitle, Texts.AboutTechPointsTitle, Texts.AboutFuelTitle,
    ];

    /// <summary>
    /// Must keep the order of TitleKeys, as one index serves both.
    /// </summary>
    [Unused]
    public List<LocalizationKey> DescriptionKeys { get; } = [Texts.AboutSilver, Texts.AboutGold, Texts.AboutTechPoints, Texts.AboutFuel];

    public void SetUp(string title, string content)
    {
        (_frame.Title, _description.Text) = (title, content);
        // Without a screen manager the texts are set, but nothing opens.
        Utils.FindTypeTag<ScreenManager>()?.AppendNewWindow(this);
    }

    [Unused]
    public void ShowDefault() => SetUp(TitleKeys[DefaultEntry].GetLocalized(), DescriptionKeys[DefaultEntry].GetLocalized());

    protected override void Build() => Children = [_frame = new WindowFrame(this, "", _description = new Label(Look.Body)) { Width = 900 }];
}
