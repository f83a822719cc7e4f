/*
 * Store entry that shows the battle pack's fill, score, remaining time and crate. Build arranges
 * the widgets once; Refresh then rewrites them from the manager's current pack. The button opens
 * the battle pack window and buys nothing itself.
 */
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Windows;

/// <summary>The battle pack on the store's page of crates. It has to be filled with score before it can be bought.</summary>
public sealed class BattlePackListItem : ProfileWidget
{
    private readonly Panel _plate = new(Look.Plate) { Anchor = Anchor.Fill, Masks = true };
    private readonly Label _level = new(Look.Strong with { Size = 22 }) { Anchor = Anchor.TopLeft, Position = new(24, -18), Wraps = false };
    private readonly Meter _progress = new() { Anchor = Anchor.TopLeft, Position = new(24, -118), Size = new(350, 18) };
    private readonly Label _points = new(Look.Value) { Anchor = Anchor.TopLeft, Position = new(24, -146), Wraps = false };
    private readonly Countdown _timeLeft = new(Look.Small)
    {
        Anchor = Anchor.TopLeft, Position = new(24, -188), Words = Texts.Waits, Warns = true, Wraps = false,
    };
    private readonly PriceButton _open = new("", Look.Plain)
    {
        Anchor = Anchor.BottomLeft, Position = new(24, 24), Size = new(350, 62), Clicked = BattlePackWindow.Open,
    };
    private readonly ChestOpener _crate = new() { Anchor = Anchor.Right, Position = new(-30, 6), Size = new(370, 300), Yaw = 196 };
    /// <summary>
    /// Crate now in the view, kept so that Refresh can tell whether the model has to change.
    /// </summary>
    private ChestData? _shown;

    /// <summary>True while there is a battle pack.</summary>
    public static bool IsThere => BattlePackManager.Instance?.HasLoaded == true;

    protected override void Build()
    {
        // Asks the manager again when the time runs out, so the item goes only if no pack is
        // loaded by then.
        _timeLeft.Ended = () => Active = IsThere;
        _plate.Children =
        [
            _level, new Label(Texts.FillsWithScore, Look.Small) { Anchor = Anchor.TopLeft, Position = new(24, -58), Size = new(350, 50) },
            _progress, _points, _timeLeft, _open, _crate,
        ];
        Children = [_plate];
    }

    protected override void Refresh(LocalProfile profile)
    {
        // Needs both a pack and its metadata; otherwise the last contents stay.
        if (BattlePackManager.Instance?.CurrentPack is not { Metadata: { } kind } pack)
            return;
        _plate.Style = pack.CanBeOpened ? Look.GoodPlate : Look.Plate;
        _level.Text = Texts.BattlePack;
        (_progress.Value, _progress.Mark) = (pack.FillPercentage, 0.5f);
        _points.Text = $"{pack.Points:N0} / {pack.PointsToOpen:N0}";
        _timeLeft.Until = pack.Expiry;
        if (pack.CanBeOpened)
            _open.ShowPrice(Store.Currency.Hard, pack.CostToOpen);
        else
            _open.Note = Texts.OpensFrom.GetLocalized($"{pack.MinPointsToOpen:N0}");
        // The pattern matches even null and just names the result. Show builds a new model, so it
        // is skipped while the crate is the same.
        if (kind.Prizes.FindCrate(App.Chests) is var crate && crate != _shown)
            _crate.Show(_shown = crate);
        // Has to come after Show, which resets the gap to 0. A gap of 0.14 turns the lid by 14 of
        // its 100 degrees.
        _crate.Gap = pack.CanBeOpened ? 0.14f : 0;
    }
}
