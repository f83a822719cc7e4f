using System.Globalization;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Social.Legions;

namespace Duskroll.Social.Windows;

/// <summary>Bonus on a legion's war rewards for a range of places.</summary>
public sealed class LeaderboardsRewardRuleItem : Panel
{
    /// <summary>An upper end from here on means that the range is open.</summary>
    private const int Endless = 999_999;

    private readonly Label _places = new(Look.Value) { Anchor = Anchor.Left, Position = new(28, 0), Wraps = false };
    private readonly Label _reward = new(Look.Value with { Color = Look.Good })
    {
        Anchor = Anchor.Right, Position = new(-28, 0), Wraps = false,
    };

    public LeaderboardsRewardRuleItem() : base(Look.Field)
    {
        Height = 64;
        Children = [_places, _reward];
    }

    public void Setup(ClanWarRankRewardData band)
    {
        _places.Text = band.To == band.From ? $"{band.From}" : band.To >= Endless ? $"{band.From}+" : $"{band.From} - {band.To}";
        _reward.Text = $"+{Wording.Percent(band.Amount, "0.##")}";
    }
}
