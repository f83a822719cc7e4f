using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Net.Modes;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Ammo;
using Duskroll.Battle.Sim.Bots;
using Duskroll.Battle.Sim.PowerUps;
using Duskroll.Battle.View.Hud;
using Duskroll.Battle.View.Tanks;
using Duskroll.Data;
using Duskroll.Engine.Physics;
using Duskroll.Players.Records;
using Duskroll.Social.Chat;
using Duskroll.Tests.Rooms;

namespace Duskroll.Benchmark.Twice;

/// <summary>A battle that takes the same course each time it is played with the same seed, even if a player is away for a while: on the
/// server, AI controllers drive the players' tanks, too. The seed decides on additional cards, shells and hits.</summary>
internal sealed class RepeatedBattle
{
    private const int StepsPerSecond = 30;

    /// <summary>Maximum duration of a battle in steps, with the time until its end is reported.</summary>
    private const int LongestBattle = 330 * StepsPerSecond;

    /// <summary>Steps between two looks at the screen.</summary>
    private const int Interval = 3 * StepsPerSecond;

    /// <summary>Steps after which a player who has returned sees everything: energy bars of new tanks appear after some seconds.</summary>
    private const int StepsToSettle = 7 * StepsPerSecond;

    /// <summary>Steps in which the room is still open after the end.</summary>
    private const int Aftermath = 7 * StepsPerSecond;

    private static readonly string[] _levels = ["Warning", "Error"];

    private readonly Random _random;
    private readonly RoomMatch _match;
    private readonly AbsentPlayer _player;
    private readonly List<PowerUpCardData> _cards;
    private readonly List<AmmoData> _ammo;

    /// <summary>When the player plays each of his cards.</summary>
    private readonly List<int> _cardSteps;
    private RoomPlayer? _witness;
    private int _step;

    private RepeatedBattle(string play, int seed, Absence absence)
    {
        _random = new Random(seed);
        _match = new RoomMatch(play, isPlain: false, change: Equip, seed: (ulong)seed);
        using (_match.Room.Host.Enter())
        {
            _cards = [.. GameData.Current.Cards.Where(static card => card.ToSpawn != null)];
            _ammo = [.. GameData.Current.Ammo.Where(static ammo => ammo.AmmoSkill?.SpecialAmmo.AmmoPrefab != null)];
        }
        _match.Match.Server!.Handle(BattleMessages.UserInputs, static _ => { });
        _cardSteps = [.. Enumerable.Range(0, 3).Select(i => _random.Next(15 + (50 * i), 30 + (50 * i)) * StepsPerSecond)];
        _player = new AbsentPlayer(_match, seat: 0, absence, new Random(seed + (int)absence), _cardSteps);
    }

    /// <summary>The player's tank, skill, shells and cards.</summary>
    public string Equipment { get; private set; } = "";

    public IReadOnlyList<string> Absences => _player.Absences;

    public List<BattleMoment> Moments { get; } = [];

    /// <summary>Warnings and errors that were logged.</summary>
    public IEnumerable<string> Problems => _match.Logged.Where(static line => _levels.Any(line.StartsWith))
        .Select(static line => line.Split('\n')[0]).Distinct();

    public static RepeatedBattle Play(string play, int seed, Absence absence)
    {
        var battle = new RepeatedBattle(play, seed, absence);
        using var _ = battle._match;
        battle.Play();
        return battle;
    }

    private void Play()
    {
        _witness = _match.Join(1);
        _match.StepUntil(() => _player.Game.TrueTank != null && _witness.TrueTank != null);
        using (_match.Room.Host.Enter())
        {
            foreach (var player in _match.Match.ValidPlayers)
                BotFactory.AddBot(player.TankController!, _match.Match.GameRules!.Mode, 1, NullBotChatHandler.Instance);
        }
        var next = StepsPerSecond;
        for (; _step < LongestBattle && _match.Reports.Count == 0; _step++)
        {
            if (_cardSteps.IndexOf(_step) is >= 0 and var slot)
                PlayCard(slot);
            if (_step == next)
            {
                next += _random.Next(10, 60);
                Interfere();
            }
            Step();
        }
        _match.StepUntilWorked(() => _match.Reports.Count > 0);
        for (var last = _step + Aftermath; _step < last; _step++)
            Step();
        Moments.Add(new BattleMoment(_step / StepsPerSecond, "", BattleContent.DescribeEnd(_player.Game), IsEnd: true));
    }

    private void Step()
    {
        _player.Step(_step);
        Follow(_player.Game);
        Follow(_witness!);
        _match.Step();
        // The accounts are told on another thread, and the battle goes on meanwhile.
        if (_step % Interval != 0 || !_match.Match.IsRunning)
            return;
        var seen = _player.StepsPresent < StepsToSettle ? null : BattleContent.Describe(_player.Game);
        Moments.Add(new BattleMoment(_step / StepsPerSecond, DescribeTruth(), seen));
    }

    /// <summary>Moves the player's own tank as on the server: his game sends no inputs that it could predict.</summary>
    private static void Follow(RoomPlayer player) => player.Do(() =>
    {
        player.Manager.GameHud.LimitTime = 0;
        if (player is not { Tank: { IsAlive: true } tank, TrueTank: { } driven })
            return;
        player.Host.Scenes.Find<InputController>()?.Enabled = false;
        var (hull, turret) = (driven.Object.Angles.Y, driven.TurretTransform.Angles.Y);
        tank.ForceState(new()
        {
            Position = driven.Object.Position, Rotation = hull, Velocity = driven.Velocity, TurretRotation = turret,
            TurretTargetRotation = turret, Reload = driven.ReloadPercent, Shells = driven.Shells,
        });
        tank.TurretAngle(turret - hull);
    });

    /// <summary>Equips an account at random.</summary>
    private void Equip(UserProfile account)
    {
        using var host = new Host(new ManualTime());
        var data = host.Get<GameData>();
        var (tank, skill) = (Choose(data.Tanks), Choose(data.Skills));
        var ammo = data.Ammo.Where(static ammo => !ammo.Standard).OrderBy(_ => _random.Next()).Take(3).ToList();
        var cards = data.Cards.Where(static card => card.ToSpawn != null).OrderBy(_ => _random.Next()).Take(3).ToList();
        account.activeTankId = tank.UniqueId;
        account.duroz = [new() { tankId = tank.UniqueId, partsLevels = new(), techSkill = skill.UniqueId }];
        (account.activePatternId, account.activeDecalId) = (Choose(data.Patterns).UniqueId, Choose(data.Decals).UniqueId);
        account.equippedAmmos = [.. ammo.Select(static ammo => ammo.UniqueId)];
        account.ammoCollection = ammo.ToDictionary(static ammo => ammo.UniqueId, static _ => 500);
        account.battleDeck = [.. cards.Select(static card => (UniqueId?)card.UniqueId)];
        account.cardCollection = cards.ToDictionary(static card => card.UniqueId, static _ => 2);
        account.finishedChestsTutorial = true;
        if (Equipment.Length == 0)
            Equipment = string.Join(", ", ((IEnumerable<DataRecord>)[tank, skill, .. ammo, .. cards]).Select(static record => record.Name));
    }

    private T Choose<T>(IReadOnlyList<T> choices) => choices[_random.Next(choices.Count)];

    private void PlayCard(int slot) => _player.Game.Do(() =>
    {
        if (_player.Game.Tank is { IsAlive: true } tank)
            _player.Game.Host.Scenes.Find<GameplayBattleDeck>()!.Play(slot, tank.Object.Position);
    });

    /// <summary>Lets something happen on the server that bots don't do often enough, every third time to the player's tank.</summary>
    private void Interfere()
    {
        var (what, who, whom, which) = (_random.Next(6), _random.Next(100), _random.Next(100), _random.Next(100));
        using var _ = _match.Room.Host.Enter();
        var tanks = _match.Match.SpawnedOnServer.Values.Where(static client => client is { IsValid: true, TankController.IsAlive: true })
            .Select(static client => client.TankController!).OrderBy(static tank => tank.UserId).ToList();
        if (tanks.Count < 2)
            return;
        var own = tanks.Find(tank => _match.Match.SpawnedOnServer[tank.UserId].Seat == _match.Seats[0]);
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
                var item = _match.Match.GetAllSpawnedItems().Where(static item => item is { Destroyed: false, Collided: false })
                    .ElementAtOrDefault(which % 5);
                if (item?.Object.GetBelow<Collider>() is { } collider)
                    actor.TriggerEntered(collider, collider);
                break;
            case 5 when Utils.FindTypeTag<CaptureTheFlagController>() is { FlagA: { } flagA, FlagB: { } flagB }:
                actor.Object.Position = (actor.Team == GameTeam.A ? flagB : flagA).Object.Position;
                break;
            case 5 when _match.Match.ConquestController is { } area:
                actor.Object.Position = area.Object.Position;
                break;
        }

        TankController Find(int number) => number % 3 == 0 && own != null ? own : tanks[number % tanks.Count];
    }

    private string DescribeTruth()
    {
        using var _ = _match.Room.Host.Enter();
        return string.Join(
            '\n', _match.Match.SpawnedOnServer.Values.Where(static client => client.IsValid).OrderBy(static client => client.PlayerId)
                .Select(static client => (client.TankController!, client.UserProfile))
                .Select(static ((TankController Tank, BattleProfile Profile) client) => $"{client.Profile.Nickname} {client.Tank.Energy}"
                    + $" {client.Tank.Object.Position:F0} {client.Profile.Stats.Score} {client.Profile.Stats.Kills}"));
    }
}
