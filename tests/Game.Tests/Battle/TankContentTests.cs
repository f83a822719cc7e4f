/*
 * Runs tanks, parts and power-ups from the real game data through a match, where a change to the
 * content can break a test as well as a change to the code. The constructor starts a Host on a
 * manual clock, enters it and sets up the offline battle, and the tests then spawn tanks through
 * _manager. They cover the rules of the match, each tank's readiness, the promises in the
 * descriptions of guns, the state sent over the network and the end of a boost.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;
using Duskroll.Garage;
using Duskroll.Players;

namespace Duskroll.Tests.Battle;

/// <summary>Tanks with the game's own content.</summary>
public sealed class TankContentTests : IDisposable
{
    /// <summary>
    /// Time stands still unless a test calls Advance, so how long an effect lasts doesn't depend on
    /// the speed of the machine.
    /// </summary>
    private readonly ManualTime _time = new();
    private readonly Host _host;
    private readonly Host.Scope _entered;
    private readonly TankNetworkManager _manager;

    public TankContentTests()
    {
        _host = new Host(_time);
        _entered = _host.Enter();
        // Read after Enter, since App gives access to what belongs to the host that has been
        // entered.
        _manager = App.NetworkManager;
        _manager.SetupMatch(new MatchInfo(GameData.Current.OfflineBattle.UniqueId));
    }

    public void Dispose()
    {
        // The scope is left before its host is disposed of, the reverse of the order in the
        // constructor.
        _entered.Dispose();
        _host.Dispose();
    }

    [Fact]
    public void AMatchTakesItsRulesFromItsPlay()
    {
        Assert.Equal(GameMode.DeathMatch, _manager.GameRules!.Mode);
        Assert.Equal(GameData.Current.OnboardingArena, _manager.GetPlayData(GameData.Current.OnboardingArena.UniqueId));
        // An unknown id gives the onboarding battle instead of null or an exception.
        Assert.Equal(GameData.Current.OnboardingBattle, _manager.GetPlayData(UniqueId.Generate()));
    }

    [Fact]
    public void EveryTankIsReadyToFight()
    {
        foreach (var data in _manager.Duroz)
        {
            var tank = Spawn(data);
            tank.Tank = data.CreateItem();
            tank.Reset();
            Assert.True(tank is { IsAlive: true, CanFire: true, MaxSpeed: > 3 }, data.Name);
            // Removed before the next one is spawned at the same place; the check after the loop
            // shows that no tank is left behind.
            _manager.Unspawn(tank.Object);
        }
        Assert.Empty(_manager.SpawnedOnClient);
    }

    /// <summary>The description of a gun's level names the hits that a rival takes with and without it.</summary>
    [Fact]
    public void ABetterGunSavesTheHitThatItsLevelPromises()
    {
        // The two tanks are reused for all the comparisons, which CountHits allows by replacing
        // the attacker's item and refilling the target's energy.
        var (attacker, target, promises) = (Spawn(_manager.Duroz[0]), Spawn(_manager.Duroz[0]), 0);
        foreach (var data in _manager.Duroz)
        {
            for (var level = 1; level <= data.Parts.Muzzle.Count; level++)
            {
                // Level 0 is the gun without upgrades, so the first comparison is 0 against 1. The
                // other parts stay as CreateItem leaves them.
                var (old, better) = (With(level - 1), With(level));
                var told = BattleGain.Describe(old, old.GetBuyablePartUpgrade(TankData.PartName.Muzzle, level));
                // A description that names no rival makes no promise about hits, so there is
                // nothing to compare.
                if (_manager.Duroz.FirstOrDefault(rival => told.StartsWith($"{rival.Title} falls after")) is not { } rival)
                    continue;
                target.Tank = rival.CreateItem();
                Assert.Equal((data.Name, FallsAfter(rival, better, old)), (data.Name, told));
                promises++;
            }

            TankData.Item With(int level)
            {
                var tank = data.CreateItem();
                tank.PartsUpgrades[TankData.PartName.Muzzle] = level;
                return tank;
            }
        }
        // Without this, the test would pass with nothing compared if the wording changed and no
        // description matched.
        Assert.True(promises > 30);

        string FallsAfter(TankData rival, TankData.Item better, TankData.Item old) =>
            Duskroll.Garage.Texts.FallsAfter.GetLocalized(rival.Title, $"{CountHits(better)}", $"{CountHits(old)}");

        int CountHits(TankData.Item tank)
        {
            attacker.Tank = tank;
            target.FullRecover();
            var hits = 0;
            // The hits are played out one at a time because the damage depends on the energy that
            // is left: a full or a nearly empty target can take a different amount. The loop ends
            // only if each hit does some damage.
            for (; target.IsAlive; hits++)
                target.Energy -= target.CalculateDamage(attacker, _manager.StandardAmmo, TankController.TankArea.Front, distance: 18);
            return hits;
        }
    }

    [Fact]
    public void ATankTellsItsStateToWhoeverComes()
    {
        var data = _manager.Duroz[4];
        var sender = Spawn(data);
        var profile = new Profile(App.UserProfileData, UniqueId.Generate()) { Nickname = "Ada", EquippedTank = data.CreateItem() };
        sender.UserProfile = new BattleProfile(3, profile, GameTeam.B) { Stats = { Kills = 2 } };
        sender.Tank = profile.EquippedTank;
        sender.Reset();
        // Energy, pose, speed and kills all differ from those of a fresh tank, so a value that
        // isn't sent shows up in the receiver.
        sender.Energy -= 100;
        sender.ForceState(
            new UserState { Position = new Vector3(1, 0, 2), Rotation = 30, TurretRotation = 70, Velocity = 5, Reload = 1, Shells = 1 });

        var receiver = Spawn(data);
        receiver.Object.Get<NetworkObject>()!.ReadInitialState(new NetworkReader(Written(sender)));
        Assert.Equal(
            (3, GameTeam.B, "Ada", 2), (receiver.UserId, receiver.Team, receiver.UserProfile!.Nickname, receiver.UserProfile.Stats.Kills));
        Assert.Equal((data, sender.Energy, 5f), (receiver.Tank!.Data, receiver.Energy, receiver.Velocity));
        Assert.Equal(new Vector3(1, 0, 2), receiver.Object.Position);
        // The turret's 70 degrees are a direction in the world; added to the hull's 30 they would
        // come out as 100.
        Assert.Equal((30, 70), (MathF.Round(receiver.Object.Angles.Y), MathF.Round(receiver.TurretTransform.Angles.Y)));

        // A state with NaN in it is rejected as a whole.
        var energy = receiver.Energy;
        // The energy of 1 is valid in itself. If it were taken over before the position is
        // checked, the last assertion would see it.
        var broken = new NetworkWriter();
        new UserState { Energy = 1, Position = new Vector3(float.NaN, 0, 0) }.Serialize(broken);
        Assert.Throws<InvalidDataException>(() => receiver.ReadState(new NetworkReader(broken), initial: false));
        Assert.Equal(energy, receiver.Energy);
    }

    [Fact]
    public void APickupBoostsTheTankForItsTime()
    {
        _manager.OfflineMode = true;
        var tank = Spawn(_manager.Duroz[0]);
        tank.Tank = _manager.Duroz[0].CreateItem();
        tank.Reset();
        var plain = tank.CurrentAttributes.BaseDamage;
        _time.Advance(Clock.PhysicsDelta);
        _host.Step();
        tank.ActivatePowerUp(ItemType.DamagePowerUpItem);
        Assert.True(tank.CurrentAttributes.BaseDamage > plain);
        // Runs a second longer than the longest power-up lasts. The clock and the host have to
        // move together, in small steps, for the boost to run out.
        for (var left = _manager.PowerUps.Max(p => p.ActiveTime) + 1; left > 0; left -= 0.3f)
        {
            _time.Advance(0.3);
            _host.Step();
        }
        Assert.Equal(plain, tank.CurrentAttributes.BaseDamage);
    }

    private TankController Spawn(TankData data) => _manager.Spawn(Vector3.Zero, data.PrefabAssetId)!.Get<TankController>()!;

    private static ReadOnlyMemory<byte> Written(TankController tank)
    {
        var writer = new NetworkWriter();
        tank.Object.Get<NetworkObject>()!.WriteInitialState(writer);
        return writer.Memory;
    }
}
