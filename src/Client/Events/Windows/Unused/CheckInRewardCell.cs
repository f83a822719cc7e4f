/*
 * Draws one day of a calendar as a fixed-size cell with number, picture, title and tick. Setup
 * derives everything from its arguments and keeps no state, so it can be called again to change
 * the look, as CheckInRewardsWindow does when it stamps today's reward. The picture and title come
 * from XmasEventCell.FaceOf.
 */
using Duskroll.Crates;
using Duskroll.Engine.Interface;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows.Unused;

/// <summary>A day of the long calendar.</summary>
public sealed class CheckInRewardCell : Panel
{
    /// <summary>Minimum amount of gold for a highlighted cell.</summary>
    private const int MuchGold = 40;

    private static readonly PanelStyle _collected = Look.Plate with { Top = Look.Night, Bottom = Look.Night };

    private readonly Label _indexLabel = new(Look.Title with { Size = 22 })
    {
        Anchor = Anchor.TopEdge, Margins = new(0, 12, 0, 0), Height = 32, Align = Anchor.Centre, Wraps = false,
    };
    private readonly Image _thumbnail = new() { Anchor = Anchor.Fill, Margins = new(30, 48, 30, 64), StopsPointer = false };
    private readonly Image _money = new() { Anchor = Anchor.BottomRight, Position = new(-12, 56), Size = new(52), StopsPointer = false };
    private readonly Label _titleLabel = new(Look.Value with { Size = 24 })
    {
        Anchor = Anchor.BottomEdge, Margins = new(6, 0, 6, 16), Height = 36, Align = Anchor.Centre, Wraps = false,
    };
    private readonly Image _collectedPanel = new(Icons.Get("tick")) { Size = new(96), Color = Look.Good, StopsPointer = false };

    public CheckInRewardCell() : base(Look.Plate)
    {
        Size = new(220, 214);
        Children = [_indexLabel, _thumbnail, _money, _titleLabel, _collectedPanel];
    }

    public void Setup(CheckInReward reward, int index, bool collected, bool highlighted, bool hasNewReward)
    {
        // Today's reward looks uncollected until its stamp has been animated.
        var (isTaken, isToday) = highlighted && hasNewReward ? (false, false) : (collected, highlighted);
        // The crates are passed from best to worst; the parameters share one type, so a swapped
        // pair would compile and show the wrong crate.
        var face = XmasEventCell.FaceOf(
            reward.diamondCrate, reward.platinumCrate, reward.goldCrate, reward.silverCrate, reward.bronzeCrate, reward.hardCurrency,
            reward.softCurrency);
        (_indexLabel.Text, _thumbnail.Picture, _titleLabel.Text) = ($"{index + 1}", face.Picture, face.Title);
        // The small coin appears only when a crate fills the main picture and currency comes with
        // it. Otherwise the currency is already the main picture.
        _money.Picture = face.Crate != null && (reward.hardCurrency > 0 || reward.softCurrency > 0)
            ? Icons.Get(reward.hardCurrency > 0 ? "gold" : "silver")
            : null;
        _money.Active = _money.Picture != null;
        // A bronze crate alone is not special. 40 gold is, 39 is not.
        var isSpecial = reward.goldCrate > 0 || reward.silverCrate > 0 || reward.platinumCrate > 0 || reward.diamondCrate > 0
            || reward.hardCurrency >= MuchGold;
        // Today outranks taken, and taken outranks special, so a collected day with a gold crate
        // turns dark.
        Style = isToday ? Look.ChosenPlate : isTaken ? _collected : isSpecial ? Look.GoldPlate : Look.Plate;
        (_collectedPanel.Active, _thumbnail.Alpha) = (isTaken, isTaken ? 0.35f : 1);
    }
}
