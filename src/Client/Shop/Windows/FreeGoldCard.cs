/*
 * Builds a card with a picture, title, amount and a button that starts the video. Show fills in
 * the title and reward from the current placement, so it has to be called again when that changes.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shop.Windows;

/// <summary>Store card for gold that is earned by watching a video.</summary>
public sealed class FreeGoldCard : Panel
{
    private readonly Label _title = new(Texts.FreeGold, Look.Strong with { Size = 22 }) { Wraps = false };
    private readonly Amount _amount = new(Icons.Get("gold"), size: 44) { Align = Anchor.Left, Padding = new(-14, 0, 0, 0) };

    public FreeGoldCard() : base(Look.FreePlate) => Children =
    [
        new Image(Icons.Get("video"))
        {
            Anchor = Anchor.Fill, Margins = new(44, 124, 44, 110), KeepsShape = true, Color = Look.Good, StopsPointer = false,
        },
        new VerticalLayout
        {
            Anchor = Anchor.TopEdge, Margins = new(24, 0), Position = new(0, -18), Spacing = -4,
            Children = [_title, _amount],
        },
        new PriceButton(Texts.WatchAVideo, Look.Plain)
        {
            Anchor = Anchor.BottomEdge, Margins = new(24, 0, 24, 24), Height = 62, Run = StoreWindow.FreeGold.Watch,
        },
    ];

    public void Show()
    {
        var placement = StoreWindow.FreeGold.Placement;
        // Only a limit of 1 per cycle of exactly one day counts as once a day. Two videos a day,
        // one per 12 hours, or a missing placement get the general title.
        _title.Text = placement is { CycleLimit: 1, CycleDuration.TotalDays: 1 } ? Texts.FreeGoldOnceADay : Texts.FreeGold;
        _amount.Text = $"+{placement?.CurrencyReward.HardCurrency}";
    }
}
