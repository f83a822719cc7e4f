/*
 * Draws one day of a Christmas calendar and decides how a reward is pictured. Setup asks FaceOf
 * for picture, title and crate, then picks layout and colours by whether there is a crate and
 * whether the day is to come, collected or being rewarded. FaceOf is static and takes plain
 * amounts, so CheckInRewardCell uses it for its own reward type.
 */
using Duskroll.Crates;
using Duskroll.Engine.Interface;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows;

/// <summary>A day of the Christmas calendar. Today's is larger and green.</summary>
public sealed class XmasEventCell : Panel
{
    private static readonly PanelStyle _activeColor = Look.Plate;
    private static readonly PanelStyle _inactiveColor = Look.Plate with { Top = Look.Steel.Fade(0.9f), Bottom = Look.Night.Fade(0.9f) };
    private static readonly PanelStyle _golden = Look.GoldPlate;
    private static readonly PanelStyle _highlight = Look.GoodPlate with { Border = 4 };

    private readonly Label _dayLabel = new(Look.Heading with { Size = 26 })
    {
        Anchor = Anchor.TopEdge, Margins = new(0, 12, 0, 0), Height = 34, Align = Anchor.Centre, Wraps = false,
    };
    private readonly Image _collectedPanel = new(Icons.Get("tick"))
    {
        Size = new(76), Position = new(0, 4), Color = Look.Good, StopsPointer = false,
    };
    private readonly Label _titleLabel = new(Look.Value with { Size = 24 })
    {
        Anchor = Anchor.BottomEdge, Margins = new(4, 0, 4, 14), Height = 32, Align = Anchor.Centre, Wraps = false,
    };

    public XmasEventCell() : base(_activeColor)
    {
        Size = new(133, 186);
        Children = [_dayLabel, Thumbnail, _titleLabel, _collectedPanel];
    }

    internal Image Thumbnail { get; } = new() { Anchor = Anchor.Fill, Margins = new(20, 50, 20, 54), StopsPointer = false };

    /// <summary>Picture and title of a calendar's reward: its best crate, otherwise gold, otherwise silver.</summary>
    public static (Picture? Picture, string Title, ChestData? Crate) FaceOf(
        int? diamond, int? platinum, int? gold, int? silver, int? bronze, int? hardCurrency, int? softCurrency)
    {
        // Only the best crate counts: one gold and two silver crates show the Legendary one. A
        // null amount compares as false, just like zero.
        ChestData.Type? type = diamond > 0 ? ChestData.Type.Diamond : platinum > 0 ? ChestData.Type.Platinum : gold
            > 0 ? ChestData.Type.Legendary
            : silver > 0 ? ChestData.Type.Rare : bronze > 0 ? ChestData.Type.Common : null;
        // If App.Chests has no crate of that type, the currency below is shown and Crate is null,
        // so callers treat the day as one without a crate.
        if (type is { } kind && App.Chests.FirstOrDefault(crate => crate.ChestType == kind) is { } crate)
            return (crate.Thumbnail, crate.Title, crate);
        // Silver is the last resort, used even when there is no positive amount at all.
        return hardCurrency > 0 ? (Icons.Get("gold"), $"x{hardCurrency}", null) : (Icons.Get("silver"), $"x{softCurrency}", null);
    }

    public static (Picture? Picture, string Title, ChestData? Crate) FaceOf(XmasEventReward reward) =>
        FaceOf(
            reward.diamondCrate, reward.platinumCrate, reward.goldCrate, reward.silverCrate, reward.bronzeCrate, reward.hardCurrency,
            reward.softCurrency);

    /// <summary><paramref name="active"/> is true for days to come.</summary>
    public void Setup(XmasEventReward reward, int index, bool active, bool collected, bool isReward)
    {
        var (picture, title, crate) = FaceOf(reward);
        var isCrate = crate != null;
        (_dayLabel.Text, Thumbnail.Picture, _titleLabel.Text, _titleLabel.Active) = ($"{index + 1}", picture, title, !isCrate);
        // A crate's title is hidden, so its picture may reach lower. Otherwise the title takes up
        // 14 + 32 = 46 from the bottom, and a margin of 54 keeps the picture 8 above it.
        Thumbnail.Margins = isCrate ? new(8, 48, 8, 26) : new(24, 50, 24, 54);
        // The granted reward outranks the crate, and the crate outranks the day's state, so a past
        // crate day stays golden and only its picture fades.
        Style = isReward ? _highlight : isCrate ? _golden : active ? _activeColor : _inactiveColor;
        // The picture is opaque for coming days and the granted reward, 0.4 for collected days and
        // 0.25 for missed ones. The tick stays off while the day is shown as the granted reward,
        // even if it is collected.
        _dayLabel.Color = isReward ? Look.Good : active ? Look.Ink : Look.Muted;
        (_collectedPanel.Active, Thumbnail.Alpha) = (collected && !isReward, active || isReward ? 1 : collected ? 0.4f : 0.25f);
    }
}
