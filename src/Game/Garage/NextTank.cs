using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Garage;

/// <summary>The tank that a player works towards, and how much he has of what it takes: score until its rank opens it, then
/// silver.</summary>
public sealed record NextTank(TankData Tank, RankData? Rank, long Has, long Needs)
{
    /// <summary>Of the tier above his best one the one that fights as it does; later the best that he lacks. None for who has them
    /// all.</summary>
    public static NextTank? Of(LocalProfile player)
    {
        // What he drives for one mission changes no plans.
        var own = player.Inventory.OfType<TankData.Item>().OrderByDescending(static tank => tank.Tier)
            .ThenByDescending(tank => tank == player.EquippedTank).FirstOrDefault();
        var (best, role) = (own?.Tier ?? 0, own?.Data.Role);
        var next = GameData.Current.Tanks.Where(
            tank => tank.IsReleased && tank.BaseStoreInfo.SoftCurrency.HasValue && !player.HasTank(tank))
            .OrderBy(tank => tank.Tier > best ? tank.Tier : int.MaxValue - tank.Tier).ThenByDescending(tank => tank.Role == role)
                .FirstOrDefault();
        return next == null ? null
            : !player.IsRankUnlocked(next) ? new(next, next.UnlockedRank, player.Stats.Score, next.UnlockedRank!.ScoreNeeded)
            : new(next, null, player.SoftCurrency, App.Store.GetPrice(next.CreateItem()).Value);
    }
}
