/*
 * Adds events to a running match on the server: cards, special ammo, damage, picked-up items, and
 * tanks moved to flags or to the conquest area. The constructor collects the usable cards and ammo
 * once, and each call of Cause then draws one kind of event and two tanks. If the event's
 * condition doesn't hold, nothing happens in that call.
 */
using Duskroll.Battle.Net.Modes;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Ammo;
using Duskroll.Battle.Sim.PowerUps;
using Duskroll.Data;
using Duskroll.Engine.Physics;
using Duskroll.Tests.Rooms;

namespace Duskroll.Benchmark.Twice;

/// <summary>Causes what bots don't do often enough in a battle, every third time to the first player's tank.</summary>
internal sealed class Interference
{
    private readonly RoomMatch _match;
    private readonly Random _random;
    private readonly List<PowerUpCardData> _cards;
    private readonly List<AmmoData> _ammo;

    public Interference(RoomMatch match, Random random)
    {
        (_match, _random) = (match, random);
        using var _ = match.Room.Host.Enter();
        // The player plays his own cards himself.
        _cards =
        [
            .. GameData.Current.Cards.Where(
                card => card.ToSpawn != null && match.Seats[0].Account.battleDeck?.Contains(card.UniqueId) != true),
        ];
        // Only ammo with a prefab, which Fire needs below.
        _ammo = [.. GameData.Current.Ammo.Where(static ammo => ammo.AmmoSkill?.SpecialAmmo.AmmoPrefab != null)];
    }

    public void Cause()
    {
        // All four are drawn before any check, so each call uses up the same number of draws,
        // whatever the state of the battle.
        var (what, who, whom, which) = (_random.Next(6), _random.Next(100), _random.Next(100), _random.Next(100));
        using var _ = _match.Room.Host.Enter();
        // Sorted, so that a number picks the same tank regardless of the dictionary's order.
        var tanks = _match.Match.SpawnedOnServer.Values.Where(static client => client is { IsValid: true, TankController.IsAlive: true })
            .Select(static client => client.TankController!).OrderBy(static tank => tank.UserId).ToList();
        if (tanks.Count < 2)
            return;
        // Null while the first player's tank is destroyed or absent, since only living tanks are
        // listed.
        var first = tanks.Find(tank => _match.Match.SpawnedOnServer[tank.UserId].Seat == _match.Seats[0]);
        var (actor, target) = (Find(who), Find(whom));
        switch (what)
        {
            // A tank's energy bar has place for three cards.
            case 0 or 1 when _match.Room.Host.Scenes.FindAll<PowerUpControllerBase>().Count(effect => effect.Caster == actor) < 2:
                _match.Match.UsePowerUp(_cards[which % _cards.Count], actor, target.Object.Position);
                break;
            case 2 when actor != target:
                var ammo = _ammo[which % _ammo.Count];
                SpecialAmmoController.Fire(ammo.AmmoSkill!.SpecialAmmo.AmmoPrefab, actor, target, ammo);
                break;
            case 3 when actor != target:
                target.InflictDamage(target.MaxEnergy / 3, actor, null);
                break;
            case 4:
                // Picks among the first five items: 13 gives index 3, and with only two items
                // there, nothing happens.
                var item = _match.Match.GetAllSpawnedItems().Where(static item => item is { Destroyed: false, Collided: false })
                    .ElementAtOrDefault(which % 5);
                if (item?.Object.GetBelow<Collider>() is { } collider)
                    actor.TriggerEntered(collider, collider);
                break;
            case 5 when Utils.FindTypeTag<CaptureTheFlagController>() is { FlagA: { } flagA, FlagB: { } flagB }:
                // Puts the tank at the other team's flag: team A's goes to flag B.
                actor.Object.Position = (actor.Team == GameTeam.A ? flagB : flagA).Object.Position;
                break;
            // Only reached when there aren't two flags.
            case 5 when _match.Match.ConquestController is { } area:
                actor.Object.Position = area.Object.Position;
                break;
        }

        // Multiples of 3 give the first player's tank if it lives. Others go by index: with four
        // tanks, 7 gives index 3.
        TankController Find(int number) => number % 3 == 0 && first != null ? first : tanks[number % tanks.Count];
    }
}
