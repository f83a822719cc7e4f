using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Content;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Benchmark;

/// <summary>Plays on a real account server without the game: wins half of the battles, and spends silver on the next tank or on
/// upgrades.</summary>
internal sealed class SimulatedPlayer(AccountServer server, ManualTime time, int seed)
{
    private const int BattleSeconds = 180;

    private readonly Random _luck = new(seed);
    private TimeSpan _left;

    public UniqueId Id { get; } = UniqueId.Generate();

    public int Battles { get; private set; }

    /// <summary>Called when something may have been unlocked; true after a purchase.</summary>
    public Action<bool>? Noticed { get; init; }

    /// <summary>Lets the seconds of a battle pass. A game that is open has to run meanwhile, or it loses its connection.</summary>
    public Action<double> PassTime { get; init; } = time.Advance;

    /// <summary>Measured battles from which <see cref="Visit"/> draws.</summary>
    public IReadOnlyList<BattleSample> Samples { get; init; } = [];

    /// <summary>Runs a simulation on an account server of its own.</summary>
    public static T OnServer<T>(Func<AccountServer, ManualTime, T> run)
    {
        var (folder, time) = (Directory.CreateTempSubdirectory("duskroll"), new ManualTime(new(2026, 1, 5, 17, 0, 0, TimeSpan.Zero)));
        T result;
        using (var server = new AccountServer(GameContent.Read(), time, Path.Combine(folder.FullName, AccountServer.FileName)))
            result = run(server, time);
        folder.Delete(recursive: true);
        return result;
    }

    /// <summary>Completes the tutorials and gets their rewards.</summary>
    public void Begin() => Do(player =>
    {
        player.ApplyChange(player.Data.Balance.TutorialCurrencyRewards);
        player.User.finishedChestsTutorial = true;
    });

    public void Play(int battles)
    {
        for (var i = 0; i < battles; i++)
        {
            Fight();
            PassTime(BattleSeconds);
            Spend();
        }
    }

    /// <summary>Plays for a while or until the fuel is used up, in the wanted mode as soon as it is unlocked. If the last battle exceeds
    /// the time, the next visit is shorter.</summary>
    public void Visit(ModeData wanted, TimeSpan length)
    {
        _left += length;
        while (_left > TimeSpan.Zero)
        {
            var mode = Ask(player => player.HasReached(wanted.UnlockedLevel) ? wanted : player.Data.Plays[0].Mode);
            if (!Do(player => player.RequireFuelFor(mode.UniqueId, 0)))
                break;
            var took = Fight(mode) + ModeReport.SecondsBetween;
            _left -= TimeSpan.FromSeconds(took);
            time.Advance(took);
            Spend();
        }
        _left = _left < TimeSpan.Zero ? _left : TimeSpan.Zero;
    }

    /// <summary>Draws a battle measured at about the player's tier. Returns its duration in seconds.</summary>
    private float Fight(ModeData mode)
    {
        Battles++;
        var tier = Ask(player => player.Data.Tanks[player.User.activeTankId].Tier);
        var samples = Samples.Where(sample => sample.Mode == mode.Name).ToLookup(static sample => sample.Tier);
        var (below, above) =
            (samples.Max(group => group.Key <= tier ? group.Key : 0), samples.Min(group => group.Key >= tier ? group.Key : int.MaxValue));
        // Between two measured tiers, the nearer one is drawn more often.
        var like = samples[above > below && _luck.Next(above - below) < tier - below ? above : below].ToList();
        var sample = like[_luck.Next(like.Count)];
        var own = sample.Report.Players[_luck.Next(sample.Report.Players.Count)];
        foreach (var player in sample.Report.Players)
            (player.Info.UserId, player.Info.IsBot) = (player == own ? Id : UniqueId.Empty, player != own);
        var report = sample.Report with { BattleId = UniqueId.Generate() };
        // In one step, since the server refunds battles that no room has started.
        Do(player =>
        {
            player.BeginBattle(report.BattleId, report.PlayDataId);
            player.Finish(report, own);
        });
        Noticed?.Invoke(false);
        return sample.Seconds;
    }

    private void Fight()
    {
        Battles++;
        var (account, tier) = Ask(player => (player.User, player.Data.Tanks[player.User.activeTankId].Tier));
        var cup =
            Ask(player => player.Data.Tournaments.FirstOrDefault(cup => cup.Tier == tier && !player.Medals.Contains(cup.Medal!.UniqueId)));
        if (cup != null)
        {
            Do(player => player.Cups.Collect(cup.UniqueId));
            Do(player => player.Cups.Enter(cup.UniqueId));
            if (!Ask(player => player.Account.Cups.Exists(run => run.tournamentId == cup.UniqueId && run.isInTournament)))
                cup = null;
        }
        var isWon = _luck.Next(2) == 0;
        var own = new MatchEndUserInfo
        {
            UserId = Id, UserPublicId = account.publicId, Team = GameTeam.A, BattlefieldRank = 2, Victory = isWon,
            GainedChest = isWon, TournamentId = cup?.UniqueId,
            // Average values of a team battle from the report "modes".
            KillsScore = (50 * tier) + 15, Kills = 3 + _luck.Next(2), ShotsFired = 27, ShotsHit = 15, HitsAtEnemyRear = 3,
            MaxComboMultiplier = 2, DistanceDriven = 820,
            DropsTotal = 4, SoftPacks = 1, HardPacks = _luck.Next(5) == 0 ? 1 : 0, GasPacks = _luck.Next(20) == 0 ? 1 : 0,
        };
        var bot = new MatchEndBotInfo { IsBot = true, Team = GameTeam.A, BattlefieldRank = 4 };
        server.Rooms.Report(new(
            UniqueId.Generate(), server.Data.Plays[0].UniqueId, 3, 2,
            [new(own, new(), HasGivenUp: false), new(bot, new(), HasGivenUp: false)])
        {
            Ended = time.GetUtcNow().UtcDateTime,
        }).GetAwaiter().GetResult();
        Noticed?.Invoke(false);
    }

    /// <summary>Collects and opens what can be, and spends the silver.</summary>
    public void Spend()
    {
        foreach (var order in Ask(player => player.Orders.Where(order => order.deliverTime <= player.Now).ToList()))
            Do(player => player.Claim(order.id));
        for (var slot = 0; slot < Ask(player => player.CrateSlots.Count); slot++)
        {
            Do(player => player.OpenSlot(slot, forGold: false));
            Do(player => player.StartOpening(slot));
        }
        foreach (var mission in Ask(
            player => player.Missions.missions!.Values.Where(mission => mission.progress >= mission.targetValue && !mission.rewardCollected)
                .ToList()))
            Do(player => player.ClaimMission(mission.missionId));
        while (BuyTank() || Upgrade() || Research())
            Noticed?.Invoke(true);
        Noticed?.Invoke(false);
    }

    /// <summary>Buys the best tank that the player's rank and money allow. Others of the same tier are only bought when there is no better
    /// tank.</summary>
    private bool BuyTank() => Ask(player =>
    {
        var (best, open) =
            (player.TankTier, player.Data.Tanks.Where(tank => !player.Owns(tank.UniqueId) && player.HasReached(tank.UnlockedRank))
                .OrderByDescending(tank => tank.Tier).ToList());
        return open.Exists(tank => tank.Tier > best) ? open.FindAll(tank => tank.Tier > best) : open;
    })
        .Exists(tank => Do(player => player.Buy("tank", tank.UniqueId, "soft", 1)));

    /// <summary>Buys the cheaper half of all upgrades, and the others only when there is no better tank.</summary>
    private bool Upgrade() => Ask(player =>
    {
        var (held, tank) = player.FindTank(tank => tank.UniqueId == player.User.activeTankId);
        var canWait = player.Data.Tanks.Any(next => next.Tier > tank.Tier && player.HasReached(next.UnlockedRank));
        int[] levels =
        [
            held.partsLevels!.muzzle, held.partsLevels.turret, held.partsLevels.chassis, held.partsLevels.track, held.partsLevels.engine,
        ];
        return tank.Parts.AllUpgrades.Where(upgrade => upgrade.Level <= tank.Parts[upgrade.Name].Count / (canWait ? 2 : 1))
            .OrderBy(upgrade => upgrade.Level).Select(upgrade => upgrade.UniqueId).ToList();
    }).Exists(id => Do(player => player.Buy("upgrade", id, "soft", 1)));

    private bool Research() => Ask(
        player => player.Data.Tanks[player.User.activeTankId].TechTreeInfo.AllNodes.Select(node => node.UniqueId).ToList())
        .Exists(id => Do(player => player.Buy("techUpgrade", id, "techPoints", 1)));

    public T Ask<T>(Func<Player, T> look) => server.Use(Id, look).AsTask().GetAwaiter().GetResult();

    /// <summary>Returns false when the server refuses.</summary>
    public bool Do(Action<Player> work)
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
