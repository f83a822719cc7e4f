using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage.Windows;
using Duskroll.Players;

namespace Duskroll.Social.Legions.Windows;

/// <summary>What the people of a legion drive where it shows itself: all in one paint, with the sign of their badge.</summary>
internal sealed record LegionTanks(UniqueId Colours, UniqueId Sign)
{
    /// <summary>The first patterns hide a tank, the others show it off.</summary>
    private const int PlainPatterns = 5;

    public Parade.Entry Place(RankData? rank, UniqueId person, (Vector2 Place, float Yaw) at)
    {
        var data = App.UserProfileData;
        var (paint, sign) =
            (Math.Max(0, App.ClanBadgeBackgrounds.IndexOf(Colours)) % PlainPatterns, App.ClanBadgePatterns.Get(Sign)?.Sprite);
        return new(
            Choose(rank, person), at.Place, at.Yaw, data.TankPatterns.ElementAtOrDefault(paint),
            data.TankDecals.FirstOrDefault(decal => Equals(decal.Thumbnail, sign)));
    }

    /// <summary>One of the two best tiers that a rank opens, for the same person always the same.</summary>
    private static TankData Choose(RankData? rank, UniqueId person)
    {
        var tanks = GameData.Current.Tanks;
        var open = tanks.Where(tank => !tank.RequiresPremium && tank.UnlockedRank is { } needed && rank != null && rank >= needed)
            .OrderByDescending(static tank => tank.Tier).ToList();
        open.RemoveAll(tank => tank.Tier < open[0].Tier - 1);
        return open.Count == 0 ? tanks[0] : open[person.ToString().Sum(static letter => letter) % open.Count];
    }
}
