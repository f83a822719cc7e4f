/*
 * Turns a tank's contact with trigger colliders into collected items and map events. The deciding
 * side handles an item in Collect, which applies and counts it, then either calls CollectedLoot
 * directly when offline or sends a TankLoot message. CollectedLoot handles the presentation, and
 * for the local player it ends by refreshing the loot totals from the profile's statistics.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim.Pickups;
using Duskroll.Battle.Sim.Staging;
using Duskroll.Data;
using Duskroll.Engine.Physics;
using Duskroll.Players;

namespace Duskroll.Battle.Sim;

// Collecting items and triggering the map's events.
public sealed partial class TankController
{
    public void TriggerEntered(Collider own, Collider other)
    {
        if (IsDead)
            return;
        var role = Role;
        // An item collected after the match would be missing in its result.
        if (role.Decides && _networkManager.IsRunning && other.Object.Get<Item>() is { Collided: false } item)
            Collect(item);
        // Map events are visual only.
        if (role.Presents && other.Object.Get<MapEventTrigger>() is { } trigger)
            trigger.RunEvent(Object, _velocity);
    }

    /// <summary>Shows the effect of a collected item.</summary>
    public void CollectedLoot(ItemType type)
    {
        // Collect counts only on the deciding side, so a client adds the item to its own
        // statistics here, before ShowLoot reads them.
        if (IsClient)
            UserProfile?.Stats.AddCollected(type);
        // A fix pack only plays on the model; every other type, currencies included, goes to
        // ActivatePowerUp.
        if (type == ItemType.FixPackItem)
            _tankBody.Pickup(type);
        else
            ActivatePowerUp(type);
        if (!IsLocalPlayer)
            return;
        // Without a profile there is no league to take amounts from, so the accolade is skipped,
        // but sound and totals still follow.
        if (App.UserProfile is { League: var league } player)
        {
            // These amounts are only displayed. Coins are priced as one pickup, with multiplier 1
            // for players without VIP; unlisted types count as score.
            var (accolade, amount) = type switch
            {
                ItemType.FixPackItem => (KillAccolades.HealthPickUp, 0),
                ItemType.SoftCurrencyItem => (KillAccolades.CoinPickUp, BattlePay.OfPickups(
                    league, 1, player.HasVip ? player.Data.BattleRewardMultiplier : 1)),
                ItemType.HardCurrencyItem => (KillAccolades.DiamondPickUp, league.RewardDropHard),
                ItemType.DamagePowerUpItem => (KillAccolades.DamagePowerUp, 0),
                ItemType.FireRatePowerUpItem => (KillAccolades.FireRatePowerUp, 0),
                ItemType.GasItem => (KillAccolades.GasPickUp, league.RewardDropGas),
                _ => (KillAccolades.Score, league.RewardDropScore),
            };
            _gameHud.ShowAccolade(accolade, amount, "");
        }
        _gameHud.PlayPickUpItemSound();
        ShowLoot();
    }

    private void Collect(Item item)
    {
        // Set before anything else, because TriggerEntered skips items already marked, so another
        // contact can't collect this one twice.
        item.Collided = true;
        item.ApplyEffect(this);
        item.Object.Destroy();
        UserProfile?.Stats.AddCollected(item.Type);
        if (_offlinePlay)
            CollectedLoot(item.Type);
        else
            _networkManager.SendTo(this, BattleMessages.TankLoot, new PowerUpEvent(UserId, item.Type));
    }

    private void ShowLoot()
    {
        if (UserProfile?.Stats is { } stats)
        {
            // Passes running totals rather than increments, so calling it again doesn't inflate
            // the display.
            _gameHud.SetScoreWindowLoot(
                stats.GetCollected(ItemType.SoftCurrencyItem), stats.GetCollected(ItemType.HardCurrencyItem),
                stats.GetCollected(ItemType.ScoreItem), stats.GetCollected(ItemType.GasItem));
        }
    }
}
