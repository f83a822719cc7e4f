using System.Globalization;
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

// What battles bring and use up. The game has credited the same at once.
public sealed partial class Player
{
    private const int BattlesRemembered = 20;

    /// <summary>How much of a battle is paid.</summary>
    public enum Wage
    {
        Nothing,

        /// <summary>The score and what was picked up, but nothing for the result.</summary>
        Findings,
        All,
    }

    /// <summary>His tank stands in a battle, or he is on his way there. To fetch him anew would cost his game the line.</summary>
    public bool IsFighting => Account.BattleCosts.Count > 0
        || (server.FindCall(User.id) is { } called && !Account.CreditedBattles.Contains(called) && server.IsFought(called));

    /// <summary>A battle goes on that he hasn't left since it began for him.</summary>
    public bool StandsInBattle => Account.BattleCosts.Any(battle => battle.Value.Used == null && server.IsFought(battle.Key));

    /// <summary>There is a battle in which he can still do something.</summary>
    public bool CanComeBack =>
        IsFighting && (Account.BattleCosts.Count == 0 || Account.BattleCosts.Values.Any(static cost => !cost.HasFallen));

    /// <summary>All that a battle asks of whoever fights it. He hears it when he looks for one, and again when he takes his seat: much can
    /// have changed until then.</summary>
    public void RequireBattle(ModeData mode, int believedFuel = 0)
    {
        // His game fetches him anew, and shows until when.
        if (Now < User.bannedUntil)
            throw new Refusal(Refusal.Mismatch);
        if (Account.IsTakenForBot)
            throw new Refusal("He has to prove that he is a person", payload: (int)HandlerErrorCode.BotFlag);
        if (!HasReached(mode.UnlockedLevel))
            throw new Refusal("This mode isn't open to him");
        if (mode.Tournament is { } cup)
            Cups.RequireRun(cup);
        RequireFuelFor(mode.UniqueId, believedFuel);
    }

    /// <summary>A seat in a room, for him with all that he brings into battle as it is now.</summary>
    public MatchSeat TakeSeat(ModeData mode, UniqueId squad, string token)
    {
        RequireBattle(mode);
        server.Legions.AddTo(User);
        return new(User.id, Json.Read<UserProfile>(Json.Write(User))!, squad) { AccessToken = token };
    }

    /// <summary>What a battle of a mode costs him.</summary>
    public int FuelFor(UniqueId mode)
    {
        var cost = server.FuelFor(mode);
        return HasVip ? Math.Max(0, cost - VipLevel.EnergyDiscountPerBattle) : cost;
    }

    /// <summary>Refuses him who can't pay a battle's fuel. Only who believes that he can is told to look again: he would ask for
    /// ever.</summary>
    public void RequireFuelFor(UniqueId mode, int believed)
    {
        var cost = FuelFor(mode);
        if (User.energy >= cost || Now < User.freeEnergyEndingDate)
            return;
        throw believed >= cost ? new Refusal(Refusal.Mismatch) : new Refusal("He lacks fuel", payload: (int)HandlerErrorCode.LacksFuel);
    }

    /// <summary>What of a mode is open to him, on one map or on any; there is something. Games are told mode and map, which mean the first
    /// such play; those after it are for battles without a server.</summary>
    public IReadOnlyList<PlayData> RequirePlays(ModeData mode, UniqueId mapId = default)
    {
        var plays = Data.Plays.Where(play => play.ModeId == mode.UniqueId && (mapId == UniqueId.Empty || play.MapSceneId == mapId)
            && mode.PossibleMaps.Contains(play.MapSceneData) && HasReached(play.MapSceneData.UnlockedLevel))
            .DistinctBy(play => play.MapSceneId).ToList();
        return plays.Count > 0 ? plays : throw new Refusal("This map isn't open to him");
    }

    /// <summary>How many battles he has fought elsewhere since he was on a map.</summary>
    public int CountBattlesSince(UniqueId map)
    {
        var last = Account.Battles.FindIndex(battle => Data.Plays.Get(battle.mapId)?.MapSceneId == map);
        return last < 0 ? int.MaxValue : last;
    }

    /// <summary>His tank stands in the battle.</summary>
    public void BeginBattle(UniqueId battleId, UniqueId playDataId)
    {
        Account.HomeSince = null;
        var before = User.energy;
        SpendEnergy(Math.Min(before, FuelFor(Data.Plays[playDataId].ModeId)));
        var cost = CostOf(battleId);
        (cost.Fuel, cost.FuelBefore) = (cost.Fuel + before - User.energy, Math.Max(cost.FuelBefore, before));
        cost.Cup = Data.Plays[playDataId].Mode.Tournament?.UniqueId;
    }

    /// <summary>He has left a battle that goes on. What he used there can't come into the next one; all else can.</summary>
    public void LeaveBattle(UniqueId battleId, UsedStock used)
    {
        // Its end may have been told first.
        if (Account.CreditedBattles.Contains(battleId))
            return;
        var cost = CostOf(battleId);
        UseUp(used, cost.Used);
        cost.Used = used;
        TellOfStock();
    }

    private float BattleMultiplier => HasVip ? VipLevel.BattleRewardMultiplier : 1;

    /// <summary>Takes gold for something in a battle that goes on.</summary>
    public void PayInBattle(UniqueId battleId, int gold)
    {
        if (Account.CreditedBattles.Contains(battleId))
            throw new Refusal("This battle is over");
        PayGold(gold);
        CostOf(battleId).Gold += gold;
    }

    /// <summary>Takes over how a room's battle went for him. A room that got no answer tells it again.</summary>
    public void Finish(MatchReport battle, MatchReport.Entry own)
    {
        if (Account.CreditedBattles.Contains(battle.BattleId))
            return;
        Push(Account.CreditedBattles, battle.BattleId);
        // The room may not have heard that it was taken.
        if (Account.BattleCosts.Remove(battle.BattleId, out var cost))
            User.hardCurrency += cost.Gold - own.GoldSpent;
        // He may have been home in between, and gone back. Else this comes late: he has seen the results, and is home already.
        if (!own.HasLeft && Account.HomeSince <= battle.Ended + server.Ahead)
            Account.HomeSince = null;
        Account.HasToFetch |= !own.HasLeft;
        UseUp(UsedStock.Of(own.Stats), cost?.Used);
        var result = Json.Read<BattleResult>(own.Info.CreatePlayerJson()["results"])!;
        (result.Mode, result.TankId) = (Data.Plays.Get(battle.PlayDataId)?.Mode, own.TankId);
        result.SpecialHits = own.Stats.ConsumedAmmo.Where(ammo => ammo.Key != AmmoData.StandardAmmoId).Sum(static ammo => ammo.Value.Hits);
        // A battle that he gave up brings him nothing, as his game told him before.
        if (!own.HasGivenUp)
        {
            RememberPay(battle, own, () =>
                Credit(result, !IsLast(battle, own) || CountLastPlace() <= server.Configuration.Values.activity?.negativeBattleTimes
                    ? Wage.All
                    : Wage.Findings));
        }
        if (result.gainedChest && User.finishedChestsTutorial)
            AddBattleCrate();
        if (cost is not { IsCounted: true })
            Cups.Count(result.tournamentId, result.gainedChest);
        CountForWar(result.kills);
        Push(Account.Battles, Describe(battle));
        Account.EndedOn = Data.Plays.Get(battle.PlayDataId)?.MapSceneData.UniqueId;
        // Who has lost his only life, or his line, waits for his pay in the menus, unless he fights again.
        if (own is { HasLeft: true, HasGivenUp: false } && !IsFighting)
            TellOfEnd();
        else
            TellOfStock();
    }

    /// <summary>Has his game fetch what a battle brought that ended since it did so last.</summary>
    public void TellOfEnd()
    {
        if (Account.EndedOn is { } map)
            server.Push(User.id, "singleLifeBattle.ended", new() { ["action"] = Json.Write(new ConnectingAfterBattle { mapId = map }) });
        Account.EndedOn = null;
    }

    /// <summary>Pays for a battle and counts it. His league is the one in which he fought it.</summary>
    public void Credit(BattleResult battle, Wage paid)
    {
        var (league, score) = (League, 0);
        if (paid == Wage.All)
        {
            var pay = BattlePay.Of(league, battle.win, BattleMultiplier, Data.Balance.GlobalTechPointsRewardMultiplier);
            User.softCurrency += pay.SoftCurrency;
            User.techTreePoints += pay.GlobalTechPoints;
            if (FindFought(battle.TankId) is { } tank)
                tank.techTreePoints += pay.TechPoints;
        }
        if (paid != Wage.Nothing)
        {
            score = battle.score + (battle.scorePacks * league.RewardDropScore);
            User.softCurrency += BattlePay.OfPickups(league, battle.softPacks, BattleMultiplier);
            User.hardCurrency += battle.hardPacks * league.RewardDropHard;
            this.AddEnergy(battle.gasPacks * league.RewardDropGas);
            Account.ScoreToDouble = score;
            Count(battle);
            Savings.FillPack(score);
            MilitaryOrders.Count(battle);
        }
        User.leagueScore = (LeagueScore + score).ToString(CultureInfo.InvariantCulture);
        User.totalWins += battle.win ? 1 : 0;
        User.totalLoses += battle.win ? 0 : 1;
        User.totalKills += battle.kills;
        User.totalDeaths += battle.deaths;
        User.shotsFired += battle.shotsFired;
        User.shotsOnTarget += battle.shotsOnTarget;
        User.distanceDriven += battle.distanceDriven;
        if (paid == Wage.Nothing)
            return;
        // They raise the level, so they are no mere statistics.
        AddBattle();
        AddScore(score);
        Savings.FillBank(Data.PiggyBank.BattleDeposit);
    }

    /// <summary>The tank with which he fought; he may stand before another one by now.</summary>
    private UserProfile.Tank? FindFought(UniqueId? id) => Tanks.Find(tank => tank.tankId == (id ?? User.activeTankId));

    public void FallInBattle(UniqueId battleId)
    {
        if (Account.BattleCosts.TryGetValue(battleId, out var cost))
            cost.HasFallen = true;
    }

    private Account.BattleCost CostOf(UniqueId battleId) =>
        Account.BattleCosts.TryGetValue(battleId, out var cost) ? cost : Account.BattleCosts[battleId] = new();

    /// <summary>A battle that stopped with its server has no result, and so it costs nothing.</summary>
    private void ReturnBattleCosts()
    {
        foreach (var (battle, cost) in Account.BattleCosts)
        {
            if (server.IsFought(battle))
                continue;
            // He may have had more than the tank holds.
            User.energy = Math.Max(User.energy, Math.Min(User.energy + cost.Fuel, Math.Max(MaxEnergy, cost.FuelBefore)));
            User.hardCurrency += cost.Gold;
            if (cost.Used is { } used)
                Return(used);
            Account.BattleCosts.Remove(battle);
        }
    }

    private static void Push<T>(List<T> newestFirst, T item)
    {
        newestFirst.Insert(0, item);
        if (newestFirst.Count > BattlesRemembered)
            newestFirst.RemoveAt(BattlesRemembered);
    }

    /// <summary>Whether he has the last place, in teams of his own, as his game told him. Among clan mates nobody has.</summary>
    private static bool IsLast(MatchReport battle, MatchReport.Entry own)
    {
        var mates = battle.Players.Where(player => player.HasPlace && player.Info.Team == own.Info.Team).ToList();
        return own.Info.BattlefieldRank == mates.Max(static mate => (int?)mate.Info.BattlefieldRank)
            && (own.Info.Team == GameTeam.None
                || mates.Count(mate => mate.Info.ClanName == own.Info.ClanName) < TankNetworkManager.ClanMatesNeeded);
    }

    /// <summary>How many last places he has had today.</summary>
    private int CountLastPlace()
    {
        User.negativeBattleTimes = Now.Date == User.lastBattleRewardedDate.Date ? User.negativeBattleTimes + 1 : 1;
        User.lastBattleRewardedDate = Now;
        return User.negativeBattleTimes;
    }

    private void Return(UsedStock used)
    {
        foreach (var (id, change) in used.Shells)
            ChangeShells(id, -change);
        foreach (var (slot, id) in used.Cards)
        {
            Cards[id] = Cards.GetValueOrDefault(id) + 1;
            // Its last one had left its place.
            if (User.battleDeck is { } deck && slot >= 0 && slot < deck.Count && deck[slot] == null
                && deck.Count(card => card == id) < Cards[id])
                deck[slot] = id;
        }
    }

    private void ChangeShells(UniqueId id, int change)
    {
        if (Data.Ammo.Get(id) is { Standard: false })
            Ammo[id] = Math.Max(0, Ammo.GetValueOrDefault(id) + change);
    }

    /// <summary>Takes what isn't taken yet. A card of which he has fewer left than slots hold it leaves the slot from which it was
    /// played.</summary>
    private void UseUp(UsedStock used, UsedStock? taken)
    {
        var before = CountStock();
        foreach (var (id, change) in used.Shells)
            ChangeShells(id, change - (taken?.Shells.GetValueOrDefault(id) ?? 0));
        foreach (var (slot, id) in used.Cards.Skip(taken?.Cards.Count ?? 0))
        {
            Cards[id] = Math.Max(0, Cards.GetValueOrDefault(id) - 1);
            if (User.battleDeck is { } deck && slot >= 0 && slot < deck.Count && deck[slot] == id
                && deck.Count(card => card == id) > Cards[id])
                deck[slot] = null;
        }
        Account.HasToFetch |= !CountStock().SequenceEqual(before);
    }

    /// <summary>Who is home already shows more than he has.</summary>
    private void TellOfStock()
    {
        if (Account.HomeSince == null || !Account.HasToFetch)
            return;
        Account.HasToFetch = false;
        server.Push(User.id, "game.newVersion", []);
    }

    private List<int> CountStock() => [.. Cards.Values, .. Ammo.Values];

    /// <summary>The next crate goes into the first free slot, of which the last is for VIPs. Without a free one it stays the
    /// next.</summary>
    internal void AddBattleCrate()
    {
        var slots = CrateSlots;
        var free = slots.IndexOf(null);
        if (free < 0 || (free == slots.Count - 1 && !HasVip)
            || LocalProfile.GetChest(User.numberReceivedChests + 1, Data.Balance) is not { } crate)
            return;
        slots[free] = new() { itemId = crate.UniqueId, rarity = crate.ChestType.ToString() };
        User.numberReceivedChests++;
    }

    private UserBattleHistory.Battle Describe(MatchReport battle)
    {
        var isTeams = battle.Players.Any(player => player.Info.Team != GameTeam.None);
        List<UserBattleHistory.Result> ResultsOf(bool bots) =>
            [.. battle.Players.Where(player => player.Info.IsBot == bots)
                .Select(player => new UserBattleHistory.Result { publicId = player.Info.UserPublicId, result = ResultOf(player.Info) })];
        return new()
        {
            modeId = Data.Plays.Get(battle.PlayDataId)?.Mode?.UniqueId ?? default,
            mapId = battle.PlayDataId,
            matchEndDate = Now,
            matchResults = new()
            {
                playersResults = ResultsOf(bots: false),
                botsResults = ResultsOf(bots: true),
                teamsScores = isTeams ? new() { ["0"] = battle.TeamA, ["1"] = battle.TeamB } : null,
            },
        };

        // Who has an account is named by it: rooms tell only of the others who they were.
        UserBattleHistory.PlayerBattleHistoryInfo? ResultOf(MatchEndBattleHistoryInfo info)
        {
            var result = Json.Read<UserBattleHistory.PlayerBattleHistoryInfo>(info.CreatePlayerJson()["results"]);
            if (result != null && !info.IsBot
                && (info.UserPublicId == User.publicId ? User : server.FindUser(info.UserPublicId)) is { } user)
                (result.nickname, result.flagId, result.rankId) = (user.name, user.countryFlagId, user.rankId);
            return result;
        }
    }
}
