/*
 * Shows one title with one text in a window. Build makes the heading and the label that SetUp
 * fills, so it must have run before SetUp or ShowDefault is called. ShowDefault takes its pair
 * from the two key lists and goes through SetUp as well.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;

namespace Duskroll.Ui;

/// A title and an explanation.
public sealed class DescriptionPopUp : Window
{
    /// <summary>
    /// Counts from zero, so both lists need at least four entries.
    /// </summary>
    private const int DefaultEntry = 3;

    private Heading _title = null!;
    private Label _description = null!;

    /// The titles and texts that belong together, by their places; the fourth is the default.
    public List<LocalizationKey> TitleKeys { get; } = [Texts.AboutSilverTitle, Texts.AboutGoldTitle, Texts.AboutTechPointsTitle, Texts.AboutFuelTitle];

    public List<LocalizationKey> DescriptionKeys { get; } = [Texts.AboutSilver, Texts.AboutGold, Texts.AboutTechPoints, Texts.AboutFuel];

    public void SetUp(string title, string content)
    {
        (_title.Title, _description.Text) = (title, content);
        // Without a ScreenManager the texts are still set, but the window is not appended.
        Utils.FindTypeTag<ScreenManager>()?.AppendNewWindow(this);
    }

    public void ShowDefault() => SetUp(TitleKeys[DefaultEntry].GetLocalized(), DescriptionKeys[DefaultEntry].GetLocalized());

    protected override void Build() => Children =
    [
        new Panel(Look.Window)
        {
            Width = 900,
            Components = { new VerticalLayout { Padding = new(44, Heading.StripHeight + 40, 44, 48) } },
            Children =
            [
                _title = new Heading(),
                _description = new Label(Look.Body with { Align = TextAlign.Left }),
                new CloseButton { Clicked = Back },
            ],
        },
    ];
}
