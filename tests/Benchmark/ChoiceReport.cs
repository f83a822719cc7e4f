/*
 * Measures what a shell or skill is worth by letting bots fight with it against bots without it.
 * Run takes the choices from ListChoices, each with an action that equips a tank, and plays the
 * same series of battles for each through Fight, four at a time. Print then condenses the outcomes
 * of a choice into one line. The choice "nothing" equips neither team, so its distance from 50%
 * and 1.00 shows how much is left to chance.
 */
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Bots;
using Duskroll.Data;
using Duskroll.Tests.Battle;

namespace Duskroll.Benchmark;

/// Lets one team fight with a kind of shell or a skill against another that has none, and prints what it was worth: whoever
/// changes their numbers looks here.
internal static class ChoiceReport
{
    public const string Name = "choices";

    /// <summary>
    /// Five maps and three tanks make 15 pairs, so 60 battles play each pair four times, twice with
    /// either team equipped. Only multiples of 30 keep this balance.
    /// </summary>
    private const int Battles = 60;

    private static readonly string[] _maps = ["Harvest Ridge", "Quarry Nine", "Saltmarsh Crossing", "Station Twelve", "Old Harbour"];
    private static readonly string[] _tanks = ["Hawthorn", "Skimmer", "Bulwark"];

    /// Takes the names of what is to be tried; all shells and skills without.
    public static void Run(List<string> names)
    {
        var log = Console.Error;
        Console.SetError(TextWriter.Null);
        Console.WriteLine($"""
            {Battles} battles of 60 s each, four bots with it against four without. Damage and kills are those of the team with it for one of the others.
            {"",-18}{"won",6}{"damage",8}{"kills",7}{"shots",7}{"hits",6}
            """);
        foreach (var (name, equip) in ListChoices().Where(choice => names.Count == 0 || names.Contains(choice.Name)))
            Print(name, [.. Enumerable.Range(1, Battles).AsParallel().WithDegreeOfParallelism(4).Select(seed => Fight(seed, equip))]);
        Console.SetError(log);
    }

    private static List<(string Name, Action<TankController> Equip)> ListChoices()
    {
        // The host ends with this method, so the actions keep to ids and look them up in
        // GameData.Current when a battle runs.
        using var host = new Host(new ManualTime());
        var data = host.Get<GameData>();
        // Skills that belong to a shell are tried with that shell, not once more on their own.
        var ofAmmo = data.Ammo.Select(ammo => ammo.AmmoSkill).ToHashSet();
        return
        [
            ("nothing", static _ => { }),
            .. data.Ammo.Where(ammo => !ammo.Standard).Select(ammo => (ammo.Name, (Action<TankController>)(tank => Load(tank, ammo.UniqueId)))),
            .. data.Skills.Where(skill => !ofAmmo.Contains(skill) && skill.Name != "Blindness")
                .Select(skill => (skill.Name, (Action<TankController>)(tank => tank.AddSkill(GameData.Current.Skills.Get(skill.UniqueId))))),
        ];
    }

    /// Each team has it every other time: no side of a map is quite like the other.
    private static Outcome Fight(int seed, Action<TankController> equip)
    {
        // Seeds 2 and 3 both give turn 1, and so the same battle seed, map and tank, but equip
        // team A in one and team B in the other.
        var team = seed % 2 == 0 ? GameTeam.A : GameTeam.B;
        var (done, taken) = (0, 0);
        var turn = seed / 2;
        var battle = BotBattle.Play((ulong)turn + 1, _maps[turn % _maps.Length], AIController.DifficultyLevel.Hard, tank: _tanks[turn % _tanks.Length], equip: tank =>
        {
            // Counts by the tank that is hit: damage to the equipped team is taken, damage to the
            // other is done.
            tank.EventHitReceived += (_, hit) => (done, taken) = tank.Team == team ? (done, taken + hit.Damage) : (done + hit.Damage, taken);
            if (tank.Team == team)
                equip(tank);
            tank.FullRecover();
        });
        var lead = team == GameTeam.A ? battle.ScoreA - battle.ScoreB : battle.ScoreB - battle.ScoreA;
        return new Outcome(
            lead > 0 ? 1 : lead == 0 ? 0.5f : 0, done, taken,
            [.. battle.Drivers.Where(driver => driver.Tank.Team == team)], [.. battle.Drivers.Where(driver => driver.Tank.Team != team)],
            [.. battle.Hits.Select(hit => Vector3.Distance(hit.From, hit.To))]);
    }

    /// Fires nothing else, whatever the bot would choose.
    private static void Load(TankController tank, UniqueId id)
    {
        var ammo = GameData.Current.Ammo.Get(id)!;
        tank.UserProfile!.AddAmmo(ammo, ammo.Limit);
        tank.UserProfile.Profile.EquippedAmmoDatas = [ammo.CreateItem()];
        tank.AddAmmoSkill();
        // Switches back whenever another shell is selected, as long as this one lasts. The first
        // test ends the chain once the right shell is chosen.
        tank.EventSelectedAmmo += chosen =>
        {
            if (chosen != ammo && tank.UserProfile.HasAmmo(ammo))
                tank.SelectAmmo(ammo);
        };
    }

    private static void Print(string name, List<Outcome> battles)
    {
        // Damage is what the team dealt divided by what it took, and kills are the others' deaths
        // divided by its own: 6,000 dealt and 5,000 taken print 1.20. Shots and hits are averages
        // for one bot in one battle.
        var (own, others) = (battles.SelectMany(b => b.Own).ToList(), battles.SelectMany(b => b.Others).ToList());
        Console.WriteLine(string.Create(System.Globalization.CultureInfo.InvariantCulture, $"""
            {name,-18}{battles.Average(b => b.Won) * 100,5:F0}%{battles.Sum(b => (float)b.Done) / battles.Sum(b => b.Taken),8:F2}{others.Sum(d => (float)d.Stats.Deaths) / own.Sum(d => d.Stats.Deaths),7:F2}{own.Average(d => d.Stats.Shots),7:F1}{own.Average(d => d.Stats.Hits),6:F1}
            """));
        if (name != "nothing")
            return;
        // Sorted, so that the distance at each tenth of the list can be read by index: of 200
        // hits, the first value is the one at index 20.
        var distances = battles.SelectMany(b => b.Distances).Order().ToList();
        Console.WriteLine("The first tenth of all hits, and each further one, lands within m: " + string.Join(" ", Enumerable.Range(1, 9).Select(i => $"{distances[distances.Count * i / 10]:F0}")));
    }

    private sealed record Outcome(float Won, int Done, int Taken, List<BotBattle.Driver> Own, List<BotBattle.Driver> Others, List<float> Distances);
}
