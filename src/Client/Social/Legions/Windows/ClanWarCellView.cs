/*
 * Shows one war as a row with the opponent, both scores and a bar that compares them. Setup fills
 * everything from a single result and decides whether the war is still running. The countdown and
 * the date share one place, and only one of them is active. When the countdown ends, it calls
 * Setup again with the same result, which swaps in the date.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Players.Records.Clans;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Legions.Windows;

/// <summary>A war of a legion: opponent, date and score. The legion's own score comes first.</summary>
public sealed class ClanWarCellView : Panel
{
    /// <summary>
    /// Chosen only by a strictly higher own score, also while the war is running. A draw, such as
    /// 500 to 500, gets the other style.
    /// </summary>
    private static readonly PanelStyle _won = new(new(0x1B2733), new(0x141C24)) { Cut = Look.CutSmall };
    private static readonly PanelStyle _lost = new(Look.Night.Fade(0.92f)) { Cut = Look.CutSmall };
    private static readonly TextStyle _number = Look.Value with { Size = 40, Weight = 800 };

    private readonly BadgeItemUI _opponentBadge = new(78) { Anchor = Anchor.Left, Position = new(18, 0) };
    private readonly Label _opponentName = new(Look.Strong)
    {
        Anchor = Anchor.TopEdge, Margins = new(112, 18, 340, 0), Height = 38, HasMarkup = false, Wraps = false,
    };
    private readonly Label _date = new(Look.Small with { Size = 21 })
    {
        Anchor = Anchor.BottomEdge, Margins = new(112, 0, 340, 18), Height = 32, Wraps = false,
    };
    private readonly Countdown _time = new(Look.Strong with { Size = 21, Color = Look.Ally })
    {
        Anchor = Anchor.BottomEdge, Margins = new(112, 0, 340, 18), Height = 32, Words = Ui.Texts.TimeLeft, Wraps = false,
    };
    private readonly Label _clanScore = new(_number with { Color = Look.Ally })
    {
        // The scores and the colon fit together, measured from the right edge: the opponent's
        // score takes 24 to 154, the colon 156 to 176 and the own score 176 to 326. The texts on
        // the left keep a margin of 340 to stay clear of them.
        Anchor = Anchor.TopRight, Position = new(-176, -12), Size = new(150, 50), Align = Anchor.Right, Wraps = false,
    };
    private readonly Label _opponentScore = new(_number with { Color = Look.Enemy })
    {
        Anchor = Anchor.TopRight, Position = new(-24, -12), Size = new(130, 50), Align = Anchor.Left, Wraps = false,
    };
    private readonly VersusBar _bar = new() { Anchor = Anchor.BottomRight, Position = new(-24, 22), Size = new(300, 15) };

    public ClanWarCellView() : base(_lost)
    {
        Height = 112;
        Children =
        [
            _opponentBadge, _opponentName, _date, _time, _clanScore, _opponentScore, _bar,
            new Label(":", _number)
            {
                Anchor = Anchor.TopRight, Position = new(-156, -10), Size = new(20, 50), Align = Anchor.Centre, Wraps = false,
            },
        ];
    }

    /// <summary>
    /// Can be called repeatedly on the same row, as it sets both the running and the finished state
    /// in full. A result that isn't valid never counts as running, even if its end date lies ahead.
    /// </summary>
    public void Setup(ClanWarResult result)
    {
        var (own, other) = (result.ClanModifiedScore, result.OpponentModifiedScore);
        _opponentBadge.UpdateBadge(result.opponentBadgeBg, result.opponentBadgePattern);
        _opponentName.Text = result.opponentName ?? "";
        (_clanScore.Text, _opponentScore.Text) = ($"{own:N0}", $"{other:N0}");
        _bar.Show(own, other);
        Style = own > other ? _won : _lost;
        // A running war shows the time left instead of its date.
        var isRunning = result.valid && result.endDate > App.ServerTime;
        (_time.Active, _date.Active) = (isRunning, !isRunning);
        (_time.Until, _time.Ended) = (isRunning ? result.endDate : null, () => Setup(result));
        // Also filled during a war, while the label is hidden.
        _date.Text = Wording.Day(result.endDate.ToLastMoment());
    }
}
