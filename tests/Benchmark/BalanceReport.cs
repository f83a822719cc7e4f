using System.Globalization;
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Bots;
using Duskroll.Data;
using Duskroll.Tests.Battle;

namespace Duskroll.Benchmark;

/// <summary>Lets two teams of bots fight, each with a random card, ammo and skill, and prints the win rate of each: run it after changing
/// their values. Teams without one shouldn't win much more often than others, and nothing should be without effect.</summary>
internal sealed class BalanceReport
{
    public const string Name = "balance";

    private static readonly string[] _maps = ["Harvest Ridge", "Quarry Nine", "Saltmarsh Crossing", "Station Twelve", "Old Harbour"];
    private static readonly string[] _tanks = ["Hawthorn", "Skimmer", "Bulwark"];

    private static readonly List<string> _nothing = [""];

    private readonly Dictionary<string, Tally> _tallies = [];

    /// <summary>Options: the number of battles (default 500), and the cards, ammo or skills to try. A single one fights against teams
    /// without any.</summary>
    public static void Run(List<string> options)
    {
        var log = Console.Error;
        Console.SetError(TextWriter.Null);
        var battles = options.Select(option => int.TryParse(option, out var count) ? count : 0).DefaultIfEmpty(0).Max();
        options.RemoveAll(option => int.TryParse(option, out _));
        new BalanceReport().Play(battles > 0 ? battles : 500, options);
        Console.SetError(log);
    }

    private void Play(int battles, List<string> only)
    {
        Enumerable.Range(0, battles).AsParallel().WithDegreeOfParallelism(4).ForAll(seed =>
        {
            Team? a = null, b = null;
            var battle = BotBattle.Play((ulong)seed + 1, _maps[seed % _maps.Length], AIController.DifficultyLevel.Hard,
                tank: _tanks[seed % _tanks.Length], begins: begun =>
            {
                var random = new Random(seed);
                (a, b) = only.Count != 1 ? (new Team(random, only), new Team(random, only))
                    : seed % 2 == 0
                        ? (new Team(null, only), new Team(random, _nothing))
                        : (new Team(random, _nothing), new Team(null, only));
                foreach (var driver in begun.Drivers)
                    (driver.Tank.Team == GameTeam.A ? a : b).Equip(driver);
            });
            lock (_tallies)
            {
                Count(a!, battle.ScoreA, battle.ScoreB);
                Count(b!, battle.ScoreB, battle.ScoreA);
            }
        });
        Console.WriteLine(
            $"{battles} battles of two teams with a card, an ammo and a skill "
            + $"each.\n{"",-26}{"teams",7}{"played",9}{"won",7}{"lead",8}{"+-",6}");
        foreach (var group in _tallies.GroupBy(tally => tally.Value.Kind))
        {
            Console.WriteLine(group.Key);
            foreach (var (name, tally) in group.OrderByDescending(tally => tally.Value.Lead))
                Console.WriteLine(string.Create(
                    CultureInfo.InvariantCulture,
                    $"  {name,-24}{tally.Teams,7}{tally.Played,9}{tally.Won * 100,6:F0}%{tally.Lead,8:F2}{tally.Error,6:F2}"));
        }
    }

    private void Count(Team team, int own, int other)
    {
        foreach (var (kind, thing, played) in team.Things)
        {
            if (!_tallies.TryGetValue(thing, out var tally))
                _tallies[thing] = tally = new Tally(kind);
            tally.Add(played, own - other);
        }
    }

    /// <summary>Equipment and statistics of a team of four bots.</summary>
    private sealed class Team
    {
        private readonly PowerUpCardData? _card;
        private readonly AmmoData? _ammo;
        private readonly SkillData? _skill;
        private int _cardsPlayed;

        /// <summary>Without <paramref name="random"/>, the first permitted item of each kind is chosen.</summary>
        public Team(Random? random, List<string> only)
        {
            var data = GameData.Current;
            _card = Draw([.. data.Cards.Where(card => !card.Disabled)]);
            _ammo = Draw([.. data.Ammo]);
            _skill = Draw([.. data.Skills.Where(skill => skill.LoreDescription.Length > 0)]);

            // "Nothing" is as likely as each item.
            T? Draw<T>(List<T> all) where T : DataRecord
            {
                if (only.Count > 0)
                    all.RemoveAll(thing => !only.Contains(thing.Name));
                return all.ElementAtOrDefault(random?.Next(all.Count + 1) ?? 0);
            }
        }

        public int Shots { get; private set; }

        public IEnumerable<(string Kind, string Thing, int Played)> Things =>
        [
            ("Cards", _card?.Name ?? "no card", _cardsPlayed), ("Ammo", _ammo?.Name ?? "no ammo", Shots),
            ("Skills", _skill?.Name ?? "no skill", 0),
        ];

        /// <summary>Removes everything from the bot that could make another difference: upgrades, deck and ammo.</summary>
        public void Equip(BotBattle.Driver driver)
        {
            var tank = driver.Tank;
            var item = tank.Tank!;
            foreach (var (part, _) in item.PartsUpgrades.ToList())
                item.PartsUpgrades[part] = 0;
            (item.EquippedDecal, item.EquippedPattern) = (null, null);
            tank.Tank = item;
            tank.Reset();
            tank.UserProfile!.Profile.BattleDeck = null;
            tank.UserProfile.Profile.EquippedAmmoDatas = null;
            if (_skill != null)
            {
                tank.AddSkill(_skill);
                PlayFreeCards(tank, _skill);
            }
            if (_ammo is { Standard: false })
                Load(tank, _ammo);
            tank.EventFired += (_, _) => Shots++;
            if (_card == null)
                return;
            // Players have three cards for three minutes, which is one card for each of these battles.
            driver.Acts = () =>
            {
                if (!driver.Bot.IsOfUse(_card))
                    return;
                driver.Acts = null;
                _cardsPlayed++;
                driver.Bot.Play(_card, _card is AttackCardData { RequiresPosition: true, DamageMultiplier: > 0 }
                    ? driver.Bot.Target!.Object.Position
                    : tank.Object.Position);
            };
        }

        /// <summary>Skills only play cards on a room server, so this replaces it.</summary>
        private static void PlayFreeCards(TankController tank, SkillData skill)
        {
            var isOver = true;
            foreach (var prefab in skill.Prefabs)
            {
                if (prefab.Name == "Skills/SpawnPowerUp")
                    Play();
                else if (prefab.Name == "Skills/HitPowerUp")
                    tank.EventShotReceived += (_, _) => Play();
                else if (prefab.Name == "Skills/KillPowerUp")
                    tank.EventKilled += _ => Play();
            }

            void Play()
            {
                if (!isOver || tank.IsDead || App.NetworkManager.UsePowerUp(skill.PowerUps[0], tank)?.Controller is not { } effect)
                    return;
                isOver = false;
                effect.EventDestroyed += () => isOver = true;
            }
        }

        private static void Load(TankController tank, AmmoData ammo)
        {
            var profile = tank.UserProfile!;
            profile.Profile.EquippedAmmoDatas = [ammo.CreateItem()];
            profile.AddAmmo(ammo, ammo.Limit);
            tank.AddAmmoSkill();
            // Bots would only select special ammo if it did more damage at once.
            tank.EventSelectedAmmo += selected =>
            {
                if (selected != ammo && profile.HasAmmo(ammo))
                    tank.SelectAmmo(ammo);
            };
        }
    }

    private sealed class Tally(string kind)
    {
        private float _lead;
        private float _squares;
        private float _won;

        public string Kind { get; } = kind;

        public int Teams { get; private set; }

        public int Played { get; private set; }

        /// <summary>Victories; a draw counts half.</summary>
        public float Won => _won / Teams;

        /// <summary>Average lead over the other team in points, and its standard error.</summary>
        public float Lead => _lead / Teams;

        public float Error => MathF.Sqrt(((_squares / Teams) - (Lead * Lead)) / Teams);

        public void Add(int played, int lead)
        {
            Teams++;
            Played += played;
            _lead += lead;
            _squares += lead * lead;
            _won += lead > 0 ? 1 : lead == 0 ? 0.5f : 0;
        }
    }
}
