/*
 * Adds to the purchase window what only orders need: the photo, and at the right the tank that
 * tokens buy, with a count and a meter. MakeMore creates these widgets when the base class builds
 * the window. ShowRewards fills them after it has passed the texts and both bundles on to the base
 * class.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows;

public sealed partial class HighMilitaryWindow
{
    private Label _tank = null!;
    private Label _tokens = null!;
    private Meter _meter = null!;

    protected override Picture Photo { get; } = new("events/full-pay") { PointsAhead = true };

    protected override IEnumerable<Widget> MakeMore() =>
    [
        _tank = new Label(Look.Title with { Size = 24, Color = Look.AmberLight })
        {
            Anchor = Anchor.TopRight, Position = new(-44, -320), Size = new(500, 34), Align = Anchor.Right, Wraps = false,
        },
        _tokens = new Label(Look.Strong with { Size = 25 })
        {
            Anchor = Anchor.TopRight, Position = new(-44, -354), Size = new(500, 36), Align = Anchor.Right, Wraps = false,
        },
        _meter = new Meter { Anchor = Anchor.TopRight, Position = new(-44, -402), Size = new(300, 16) },
    ];

    private void ShowRewards(LocalProfile profile, Email.Annex all, Email.Annex current, int levels)
    {
        var (title, note) = _isGear ? (Texts.SeasonGear, Texts.SeasonGearNote) : (Texts.FullPay, Texts.FullPayNote);
        Describe(title, note, Texts.AllLevels.GetLocalized($"{levels}"));
        ShowRewards(all, current);
        var tank = GameData.Current.Tanks.FirstOrDefault(static tank => tank.RequiresMilitaryToken);
        // Looks at the tokens of the whole row, not just those available at once. A player who has
        // the tank, or a bundle without tokens, hides all three widgets.
        var isWanted = tank != null && !profile.HasTank(tank) && all.militaryToken > 0;
        _tank.Active = _tokens.Active = _meter.Active = isWanted;
        if (!isWanted)
            return;
        (_tank.Text, _tokens.Text) = (tank!.Title, Texts.TokensOf.GetLocalized($"{all.militaryToken}", $"{tank.RequireMilitaryNumber}"));
        // The share of the price that this purchase alone covers, without the tokens the player
        // already has: 30 of 120 give 0.25. The cast comes before the division, which keeps the
        // fraction.
        _meter.Value = (float)all.militaryToken / tank.RequireMilitaryNumber;
    }
}
