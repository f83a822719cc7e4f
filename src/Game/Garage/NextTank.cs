using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Garage;

/// <summary>The next tank to buy, with the progress towards it: score until its rank is reached, then silver.</summary>
public sealed record NextTank(TankData Tank, RankData? Rank, long Has, long Needs)
{
    /// <summary>Chooses a tank of the next tier with the same role as the player's best one, or the best missing one at the top tier. Tanks
    /// whose requirements he doesn't meet are left out. Null when he owns all others.</summary>
    public static NextTank? Of(LocalProfile player)
    {
        // The equipped tank may have been chosen only for a mission, so the best one counts.
        var own = player.Inventory.OfType<TankData.Item>().OrderByDescending(static tank => tank.Tier)
            .ThenByDescending(tank => tank == player.EquippedTank).FirstOrDefault();
        var (best, role) = (own?.Tier ?? 0, own?.Data.Role);
        var next = GameData.Current.Tanks.Where(
            tank => tank.IsReleased && tank.BaseStoreInfo.SoftCurrency.HasValue && !player.HasTank(tank)
                && player.MeetsRequirements(tank))
            .OrderBy(tank => tank.Tier > best ? tank.Tier : int.MaxValue - tank.Tier).ThenByDescending(tank => tank.Role == role)
                .FirstOrDefault();
        return next == null ? null
            : !player.IsRankUnlocked(next) ? new(next, next.UnlockedRank, player.Stats.Score, next.UnlockedRank!.ScoreNeeded)
            : new(next, null, player.SoftCurrency, App.Store.GetPrice(next.CreateItem()).Value);
    }
}
