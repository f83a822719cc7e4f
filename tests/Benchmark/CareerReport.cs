using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Content;
using Duskroll.Players.Records;

namespace Duskroll.Benchmark;

/// Walks the way from a newcomer to the last tank on the real account server, with nothing paid: half of the battles are won,
/// and silver goes into the next tank or the present one. Tells when each thing comes, and where the way is long.
internal sealed class CareerReport(AccountServer server, ManualTime time)
{
    public const string Name = "career";

    private const int MostDays = 400;
    private const int BattleSeconds = 180;

    private readonly UniqueId _id = UniqueId.Generate();
    private readonly Random _luck = new(7);
    private readonly HashSet<string> _known = [];
    private int _day = 1;
    private int _battles;
    private int _lastNew;
    private int _lastStep;
    private int _longestWithoutNew;
    private int _longestWithoutStep;

    /// "career 9" walks with nine battles a day.
    public static void Run(List<string> options)
    {
        var (log, folder, time) = (Console.Error, Directory.CreateTempSubdirectory("duskroll"), new ManualTime(new(2026, 1, 5, 17, 0, 0, TimeSpan.Zero)));
        Console.SetError(TextWriter.Null);
        using (var server = new AccountServer(GameContent.Read(), time, Path.Combine(folder.FullName, AccountServer.FileName)))
            new CareerReport(server, time).Walk(int.Parse(options.ElementAtOrDefault(0) ?? "9"));
        Console.SetError(log);
        folder.Delete(recursive: true);
    }

    private void Walk(int perDay)
    {
        Console.WriteLine($"{perDay} battles a day\nday  battle  silver   gold");
        Do(player =>
        {
            player.Apply(player.Data.Balance.TutorialCurrencyRewards);
            player.User.finishedChestsTutorial = true;
        });
        for (_day = 1; _day <= MostDays; _day++)
        {
            var first = time.GetUtcNow();
            for (var i = 0; i < perDay; i++)
            {
                Fight();
                time.Advance(BattleSeconds);
                Spend();
            }
            time.Advance((first.AddDays(1) - time.GetUtcNow()).TotalSeconds);
            if (Ask(player => player.Tanks.Count == player.Data.Tanks.Count(tank => tank.BaseStoreInfo.SoftCurrency.HasValue)))
                break;
        }
        var missing = Ask(player => string.Join(", ", player.Data.Tanks.Where(tank => !player.Owns(tank.UniqueId)).Select(tank => tank.Name)));
        Console.WriteLine($"Day {_day}, battle {_battles}. Without: {missing}. Longest without anything new: {_longestWithoutNew} battles; without any step: {_longestWithoutStep}.");
    }

    private void Fight()
    {
        _battles++;
        var (account, tier) = Ask(player => (player.User, player.Data.Tanks[player.User.activeTankId].Tier));
        var cup = Ask(player => player.Data.Tournaments.FirstOrDefault(cup => cup.Tier == tier && !player.Medals.Contains(cup.Medal!.UniqueId)));
        if (cup != null)
        {
            Do(player => player.CollectCup(cup.UniqueId));
            Do(player => player.EnterCup(cup.UniqueId));
            if (!Ask(player => player.Account.Cups.Exists(run => run.tournamentId == cup.UniqueId && run.isInTournament)))
                cup = null;
        }
        var isWon = _luck.Next(2) == 0;
        var own = new MatchEndUserInfo
        {
            UserId = _id, UserPublicId = account.publicId, Team = GameTeam.A, BattlefieldRank = 2, Victory = isWon, GainedChest = isWon, TournamentId = cup?.UniqueId,
            KillsScore = (50 * tier) + 15, SoftPacks = _luck.Next(10) == 0 ? 1 : 0, HardPacks = _luck.Next(7) == 0 ? 1 : 0, GasPacks = _luck.Next(30) == 0 ? 1 : 0,
        };
        var bot = new MatchEndBotInfo { IsBot = true, Team = GameTeam.A, BattlefieldRank = 4 };
        server.Rooms.Report(new(UniqueId.Generate(), server.Data.Plays[0].UniqueId, 3, 2, [new(own, new(), HasGivenUp: false), new(bot, new(), HasGivenUp: false)])).GetAwaiter().GetResult();
        Note(isStep: false);
    }

    private void Spend()
    {
        foreach (var order in Ask(player => player.Orders.Where(order => order.deliverTime <= player.Now).ToList()))
            Do(player => player.Claim(order.id));
        for (var slot = 0; slot < Ask(player => player.CrateSlots.Count); slot++)
        {
            Do(player => player.OpenSlot(slot, forGold: false));
            Do(player => player.StartOpening(slot));
        }
        foreach (var mission in Ask(player => player.Missions.missions!.Values.Where(mission => mission.progress >= mission.targetValue && !mission.rewardCollected).ToList()))
            Do(player => player.ClaimMission(mission.missionId));
        while (BuyTank() || Upgrade() || Research())
            Note(isStep: true);
        Note(isStep: false);
    }

    /// The best one that his rank and his purse allow. Others of a tier that he has wait until his rank knows no better one.
    private bool BuyTank() => Ask(player =>
    {
        var (best, open) = (player.TankTier, player.Data.Tanks.Where(tank => !player.Owns(tank.UniqueId) && player.HasReached(tank.UnlockedRank)).OrderByDescending(tank => tank.Tier).ToList());
        return open.Exists(tank => tank.Tier > best) ? open.FindAll(tank => tank.Tier > best) : open;
    })
        .Exists(tank => Do(player => player.Buy("tank", tank.UniqueId, "soft", 1)));

    /// The cheaper half of all levels; the rest only as long as his rank knows no better tank.
    private bool Upgrade() => Ask(player =>
    {
        var (held, tank) = player.FindTank(tank => tank.UniqueId == player.User.activeTankId);
        var canWait = player.Data.Tanks.Any(next => next.Tier > tank.Tier && player.HasReached(next.UnlockedRank));
        int[] levels = [held.partsLevels!.muzzle, held.partsLevels.turret, held.partsLevels.chassis, held.partsLevels.track, held.partsLevels.engine];
        return tank.Parts.AllUpgrades.Where(upgrade => upgrade.Level <= tank.Parts[upgrade.Name].Count / (canWait ? 2 : 1)).OrderBy(upgrade => upgrade.Level).Select(upgrade => upgrade.UniqueId).ToList();
    }).Exists(id => Do(player => player.Buy("upgrade", id, "soft", 1)));

    private bool Research() => Ask(player => player.Data.Tanks[player.User.activeTankId].TechTreeInfo.AllNodes.Select(node => node.UniqueId).ToList())
        .Exists(id => Do(player => player.Buy("techUpgrade", id, "techPoints", 1)));

    /// Writes down what is there for the first time.
    private void Note(bool isStep)
    {
        var (now, silver, gold) = Ask(player => (
            player.Tanks.Select(tank => $"tank {player.Data.Tanks[tank.tankId].Name} (tier {player.Data.Tanks[tank.tankId].Tier})")
                .Concat([$"rank {player.Rank.Name}", $"level {player.Level.Level}", $"league {player.League.Name}"])
                .Concat(player.Medals.Select(id => $"medal {player.Data.Medals.Get(id)?.Name}"))
                .Concat(player.Tanks.SelectMany(tank => tank.techUpgrades ?? []).Select(node => $"skill {node.upgradeId}")).ToList(),
            player.User.softCurrency, player.User.hardCurrency));
        var found = now.Where(_known.Add).ToList();
        foreach (var thing in found.Where(thing => thing.StartsWith("tank", StringComparison.Ordinal) || thing.StartsWith("rank", StringComparison.Ordinal) || thing.StartsWith("medal", StringComparison.Ordinal)))
            Console.WriteLine($"{_day,3}{_battles,8}{silver,8}{gold,7}  {thing}");
        if (found.Count > 0)
            (_longestWithoutNew, _lastNew) = (Math.Max(_longestWithoutNew, _battles - _lastNew), _battles);
        if (isStep || found.Count > 0)
            (_longestWithoutStep, _lastStep) = (Math.Max(_longestWithoutStep, _battles - _lastStep), _battles);
    }

    private T Ask<T>(Func<Player, T> look) => server.Use(_id, look).AsTask().GetAwaiter().GetResult();

    /// False when the server doesn't allow it.
    private bool Do(Action<Player> work)
    {
        try
        {
            return Ask(player =>
            {
                work(player);
                return true;
            });
        }
        catch (Refusal)
        {
            return false;
        }
    }
}
