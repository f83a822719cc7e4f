/*
 * Turns one measured region into a clickable list row: `Setup` fills in name, ping, colour and
 * click action, while the static methods derive text and colour from the ping alone, so a ping can
 * look the same without a row.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui.Widgets;

namespace Duskroll.Server.Windows;

/// <summary>A region with its ping: green is good, yellow noticeable, red bad.</summary>
public sealed class RegionItem : InfoRow
{
    private const double Good = 200;
    private const double Felt = 400;

    private readonly Label _time;

    public RegionItem() : this(new Label(Look.Value) { Wraps = false })
    {
    }

    private RegionItem(Label time) : base("", "", time) => _time = time;

    public static string TimeOf(RegionPing region) => $"{region.Time:0} {Battle.Texts.Milliseconds}";

    /// <summary>
    /// A limit belongs to the better colour: 200 is still green, 201 gold, 400 still gold and 401
    /// red.
    /// </summary>
    public static Color ColorOf(RegionPing region) => region.Time > Felt ? Look.Bad : region.Time > Good ? Look.Gold : Look.Good;

    public void Setup(RegionPing region, Action<RegionPing> selected)
    {
        Title = App.CommonLocalizedTexts.GetRegion(region.Region);
        (_time.Text, _time.Color) = (TimeOf(region), ColorOf(region));
        IsChosen = region == App.ServerRegion;
        Clicked = () => selected(region);
    }
}
