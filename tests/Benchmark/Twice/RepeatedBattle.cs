using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Hud;
using Duskroll.Battle.View.Tanks;
using Duskroll.Data;
using Duskroll.Players.Records;
using Duskroll.Social.Chat;
using Duskroll.Tests.Rooms;

namespace Duskroll.Benchmark.Twice;

/// <summary>A battle that takes the same course each time it is played with the same seed, even if a player is away for a while: on the
/// server, AI controllers drive the players' tanks, too. The seed decides on additional cards, shells and hits.</summary>
internal sealed class RepeatedBattle
{
    public const int StepsPerSecond = 30;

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
    private readonly Interference _interference;

    /// <summary>When the player plays each of his cards.</summary>
    private readonly List<int> _cardSteps;
    private RoomPlayer? _other;
    private int _step;

    private RepeatedBattle(string play, int seed, Absence absence)
    {
        _random = new Random(seed);
        _match = new RoomMatch(play, isPlain: false, change: Equip, seed: (ulong)seed);
        _interference = new Interference(_match, _random);
        // The players' tanks are driven on the server, whether they are there or not.
        _match.Match.Server!.Handle(BattleMessages.UserInputs, static _ => { });
        _cardSteps = [.. Enumerable.Range(0, 3).Select(i => _random.Next(15 + (50 * i), 30 + (50 * i)) * StepsPerSecond)];
        _player = new AbsentPlayer(_match, absence, new Random(seed + (int)absence), _cardSteps);
    }

    /// <summary>The player's tank, skill, shells and cards.</summary>
    public string Equipment { get; private set; } = "";

    public IReadOnlyList<string> Absences => _player.Absences;

    public List<BattleMoment> Moments { get; } = [];

    /// <summary>Warnings and errors that were logged, without those of a player who came back after the end.</summary>
    public IEnumerable<string> Problems => _match.Logged
        .Where(static line => _levels.Any(line.StartsWith) && !line.Contains("the room failed: error 3", StringComparison.Ordinal))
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
        _other = _match.Join(1);
        _match.StepUntil(() => _player.Game.TrueTank != null && _other.TrueTank != null);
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
                _interference.Cause();
            }
            Step();
        }
        _match.StepUntilWorked(() => _match.Reports.Count > 0);
        for (var last = _step + Aftermath; _step < last; _step++)
            Step();
        AddMoment(isEnd: true);
    }

    private void Step()
    {
        _player.Step(_step);
        Follow(_player.Game);
        Follow(_other!);
        _match.Step();
        // The accounts are told on another thread, and the battle goes on meanwhile.
        if (_step % Interval == 0 && _match.Match.IsRunning)
            AddMoment(isEnd: false);
    }

    private void AddMoment(bool isEnd)
    {
        // Without a result, the player came back too late.
        var isThere = isEnd ? _player.Game.Manager.Result != null : _player.StepsPresent >= StepsToSettle;
        Moments.Add(new BattleMoment(
            _step / StepsPerSecond, isEnd ? "" : BattleContent.DescribeTruth(_match), isThere ? BattleContent.Describe(_player.Game) : null,
            BattleContent.Describe(_other!), isEnd));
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

    private void PlayCard(int slot)
    {
        if (_player.Game.TrueTank is not { IsAlive: true } tank)
            return;
        var place = tank.Object.Position;
        _player.Game.Do(() => _player.Game.Host.Scenes.Find<GameplayBattleDeck>()!.Play(slot, place));
    }
}
