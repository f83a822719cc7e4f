using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage.Windows;
using Duskroll.Players;

namespace Duskroll.Social.Legions.Windows;

/// <summary>Creates the tanks of a legion's members, painted with the legion's pattern and sign.</summary>
internal sealed record LegionTanks(UniqueId Colours, UniqueId Sign)
{
    /// <summary>Number of camouflage patterns at the start of the list; those after them are too conspicuous.</summary>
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

    /// <summary>Picks a tank from the two highest tiers that the rank unlocks; always the same one for a player.</summary>
    private static TankData Choose(RankData? rank, UniqueId person)
    {
        var tanks = GameData.Current.Tanks;
        var open = tanks.Where(tank => !tank.RequiresPremium && tank.UnlockedRank is { } needed && rank != null && rank >= needed)
            .OrderByDescending(static tank => tank.Tier).ToList();
        open.RemoveAll(tank => tank.Tier < open[0].Tier - 1);
        return open.Count == 0 ? tanks[0] : open[person.ToString().Sum(static letter => letter) % open.Count];
    }
}
