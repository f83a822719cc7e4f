using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui;

namespace Duskroll.Events.Windows;

public sealed partial class SevenDayCheckIn
{
    /// <summary>Returns a picture and a caption for a bundle; they describe its last reward.</summary>
    public static CheckinItemInfo GetTitleAndImage(Email.Annex reward) => Describe(reward).LastOrDefault(new CheckinItemInfo(null, ""));

    private static IEnumerable<CheckinItemInfo> Describe(Email.Annex reward)
    {
        var data = App.UserProfileData;
        foreach (var entry in reward.tokens)
        {
            if (data.TankTokenDatas.Get(entry.id) is { } token)
                yield return new(token.Thumbnail, $"x{entry.amount}");
        }
        foreach (var (amount, icon) in Amounts(reward))
        {
            if (amount > 0)
                yield return new(Icons.Get(icon), icon == "silver" ? $"x{amount:N0}" : $"x{amount}");
        }
        foreach (var id in reward.patterns)
        {
            if (data.TankPatterns.Get(id) is { } pattern)
                yield return new(pattern.Thumbnail, pattern.Title);
        }
        foreach (var id in reward.decals)
        {
            if (data.TankDecals.Get(id) is { } decal)
                yield return new(decal.Thumbnail, decal.Title);
        }
        foreach (var entry in reward.ammos)
        {
            if (data.Ammo.Get(entry.id) is { } shells)
                yield return new(shells.Thumbnail, $"x{entry.amount}");
        }
        foreach (var entry in reward.powerUpCards.Values)
        {
            if (data.PowerUpCards.Get(entry.id) is { } card)
                yield return new(card.Thumbnail, $"x{entry.amount}");
        }
        foreach (var id in reward.unlimitedEnergies)
        {
            if (App.UnlimitedEnergyPacks.Get(id) is { } fuel)
                yield return new(new("fuel/free"), Utils.FormatTimeSpanShortestTimeLeft(fuel.Duration));
        }
        foreach (var id in reward.chests)
        {
            if (App.Chests.Get(id) is { } crate)
                yield return new(crate.Thumbnail, crate.Title);
        }
    }

    private static (int Amount, string Icon)[] Amounts(Email.Annex reward) =>
    [
        (reward.luckyTicket, "ticket"), (reward.militaryToken, "military-token"),
        (reward.hardCurrency, "gold"), (reward.softCurrency, "silver"), (reward.energy, "fuel"),
        (reward.techTreePoints, "global-tech-points"),
        (reward.localTechTreePoints, "tech-points"), (reward.score, "scores"), (reward.vipPoints, "vip"),
    ];

    /// <summary>Picture and caption of a reward.</summary>
    public readonly record struct CheckinItemInfo(Picture? Image, string TitleOrNumber);
}
