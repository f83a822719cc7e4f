using System.Globalization;
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.LocalServer.Rooms;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

// Rewards and costs of battles. The game has already booked the same (optimistic update).
public sealed partial class Player
{
    private const int BattlesRemembered = 20;

    /// <summary>How much of a battle is paid.</summary>
    public enum Wage
    {
        Nothing,

        /// <summary>Score and pickups, but no reward for the result.</summary>
        WithoutResult,
        All,
    }

    /// <summary>True while the player is in a battle or on the way there. Fetching the profile anew would then cost his game the
    /// connection.</summary>
    public bool IsFighting => Account.BattleCosts.Count > 0 || Call != null;

    /// <summary>The running battle that the player was called into and that his tank hasn't entered yet, or null.</summary>
    public UniqueId? Call =>
        server.FindCall(User.id) is { } called && !Account.BattleCosts.ContainsKey(called) && !Account.CreditedBattles.Contains(called)
            && server.IsRunning(called) ? called : null;

    /// <summary>True while the player is in a running battle that he hasn't left.</summary>
    public bool StandsInBattle => Account.BattleCosts.Any(battle => battle.Value.Used == null && server.IsRunning(battle.Key));

    /// <summary>True when there is a battle that the player can rejoin.</summary>
    public bool CanComeBack =>
        IsFighting && (Account.BattleCosts.Count == 0 || Account.BattleCosts.Values.Any(static cost => !cost.HasFallen));

    /// <summary>Checks all conditions for a battle. Called when the player looks for one, and again when he takes his seat, since much can
    /// have changed.</summary>
    public void RequireBattle(ModeData mode, int believedFuel = 0)
    {
        // A mismatch makes the game fetch the profile, which contains the end of the ban.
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

    /// <summary>The player's seat in a room, with a copy of his profile.</summary>
    public MatchSeat TakeSeat(ModeData mode, UniqueId squad, string? token)
    {
        RequireBattle(mode);
        server.Legions.AddTo(User);
        return new(User.id, Json.Read<UserProfile>(Json.Write(User))!, squad) { AccessToken = token };
    }

    /// <summary>Fuel cost of a battle in a mode, for this player.</summary>
    public int FuelFor(UniqueId mode)
    {
        var cost = server.FuelFor(mode);
        return HasVip ? Math.Max(0, cost - VipLevel.EnergyDiscountPerBattle) : cost;
    }

    /// <summary>Refuses a player who lacks fuel. A mismatch makes the game retry, so only a game that believes it has enough gets
    /// that.</summary>
    public void RequireFuelFor(UniqueId mode, int believed)
    {
        var cost = FuelFor(mode);
        if (User.energy >= cost || Now < User.freeEnergyEndingDate)
            return;
        throw believed >= cost ? new Refusal(Refusal.Mismatch) : new Refusal("He lacks fuel", payload: (int)HandlerErrorCode.LacksFuel);
    }

    /// <summary>The maps of a mode that are open to the player, or only <paramref name="mapId"/>; never empty. The first play of a mode and
    /// map is meant for servers, further ones for offline battles.</summary>
    public IReadOnlyList<PlayData> RequirePlays(ModeData mode, UniqueId mapId = default)
    {
        var plays = Data.Plays.Where(play => play.ModeId == mode.UniqueId && (mapId == UniqueId.Empty || play.MapSceneId == mapId)
            && mode.PossibleMaps.Contains(play.MapSceneData) && HasReached(play.MapSceneData.UnlockedLevel))
            .DistinctBy(play => play.MapSceneId).ToList();
        return plays.Count > 0 ? plays : throw new Refusal("This map isn't open to him");
    }

    /// <summary>Number of battles that the player has fought elsewhere since he was last on a map.</summary>
    public int CountBattlesSince(UniqueId map)
    {
        var last = Battles.FindIndex(battle => Data.Plays.Get(battle.mapId)?.MapSceneId == map);
        return last < 0 ? int.MaxValue : last;
    }

    /// <summary>Charges the fuel when the player's tank enters the battle.</summary>
    public void BeginBattle(UniqueId battleId, UniqueId playDataId)
    {
        (Account.HomeSince, Account.IsLastBattleRefunded) = (null, false);
        var before = User.energy;
        SpendEnergy(Math.Min(before, FuelFor(Data.Plays[playDataId].ModeId)));
        var cost = CostOf(battleId);
        (cost.Fuel, cost.FuelBefore) = (cost.Fuel + before - User.energy, Math.Max(cost.FuelBefore, before));
        (cost.Cup, cost.League) = (Data.Plays[playDataId].Mode.Tournament?.UniqueId, User.leagueId);
        // A player who left at once may have fetched his profile before this.
        Account.HasToFetch |= User.energy != before;
    }

    /// <summary>Deducts what the player has used in a running battle that he leaves, so that he can't use it again in the next
    /// one.</summary>
    public void LeaveBattle(UniqueId battleId, UsedStock used)
    {
        // The result may have been reported first.
        if (Account.CreditedBattles.Contains(battleId))
            return;
        var cost = CostOf(battleId);
        UseUp(used, cost.Used);
        cost.Used = used;
        RefreshStock();
    }

    private float BattleMultiplier => HasVip ? VipLevel.BattleRewardMultiplier : 1;

    /// <summary>Charges gold for a purchase in a running battle.</summary>
    public void PayInBattle(UniqueId battleId, int gold)
    {
        if (Account.CreditedBattles.Contains(battleId))
            throw new Refusal("This battle is over");
        PayGold(gold);
        CostOf(battleId).Gold += gold;
    }

    /// <summary>Credits the player's result of a match. Idempotent, because a room that got no response reports again.</summary>
    public void Finish(MatchReport battle, MatchReport.Entry own)
    {
        if (Account.CreditedBattles.Contains(battle.BattleId))
            return;
        Push(Account.CreditedBattles, battle.BattleId);
        // Refunds gold when the room doesn't know that it was charged.
        if (Account.BattleCosts.Remove(battle.BattleId, out var cost))
            User.hardCurrency += cost.Gold - own.GoldSpent;
        // A player who was home before the battle's end had gone back to it. One who came home after it has seen the results already.
        if (!own.HasLeft && Account.HomeSince <= battle.Ended + server.Ahead)
            Account.HomeSince = null;
        Account.HasToFetch |= !own.HasLeft;
        UseUp(UsedStock.Of(own.Stats), cost?.Used);
        var result = Json.Read<BattleResult>(own.Info.CreatePlayerJson()["results"])!;
        (result.Mode, result.TankId) = (Data.Plays.Get(battle.PlayDataId)?.Mode, own.TankId);
        // The player's week may have ended during the battle, and his game tells the pay of the league in which it began.
        result.League = Data.Leagues.Get(cost?.League);
        result.SpecialHits = own.Stats.ConsumedAmmo.Where(ammo => ammo.Key != AmmoData.StandardAmmoId).Sum(static ammo => ammo.Value.Hits);
        // A battle that the player gave up brings nothing, as his game has told him.
        if (!own.HasGivenUp)
        {
            RememberPay(battle, own, () =>
                Credit(result, !IsLast(battle, own) || CountLastPlace() <= server.Configuration.Values.activity?.negativeBattleTimes
                    ? Wage.All
                    : Wage.WithoutResult));
        }
        if (result.gainedChest && User.finishedChestsTutorial)
            AddBattleCrate();
        if (cost is not { IsCounted: true })
            Cups.Count(result.tournamentId, result.gainedChest);
        CountForWar(result.kills);
        Push(Battles, Describe(battle));
        Account.EndedOn = Data.Plays.Get(battle.PlayDataId)?.MapSceneData.UniqueId;
        // A player who left early, after his last life or a lost connection, waits for the rewards in the menus, unless he already fights
        // again. One who hasn't left the battle's screen yet would lose this connection, too.
        if (own is { HasLeft: true, HasGivenUp: false } && !IsFighting && Account.HomeSince != null)
            AnnounceBattleEnd();
        else
            RefreshStock();
    }

    /// <summary>Has the game fetch the rewards of a battle that has ended since the player was last in the menus.</summary>
    public void AnnounceBattleEnd()
    {
        if (Account.EndedOn is { } map)
            server.Push(User.id, "singleLifeBattle.ended", new() { ["action"] = Json.Write(new ConnectingAfterBattle { mapId = map }) });
        Account.EndedOn = null;
    }

    /// <summary>Pays for a battle and counts it, by the league in which it was fought.</summary>
    public void Credit(BattleResult battle, Wage paid)
    {
        var (league, score) = (battle.League ?? League, 0);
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
        User.highPlaces += battle is { win: false, Mode.IsTeam: false, battlefieldRank: > 0 and <= Matchmaker.Seats / 2 } ? 1 : 0;
        User.totalKills += battle.kills;
        User.totalDeaths += battle.deaths;
        User.shotsFired += battle.shotsFired;
        User.shotsOnTarget += battle.shotsOnTarget;
        User.distanceDriven += battle.distanceDriven;
        if (paid == Wage.Nothing)
            return;
        // These raise the level, so they aren't mere statistics.
        AddBattle();
        AddScore(score);
        Savings.FillBank(Data.PiggyBank.BattleDeposit);
    }

    /// <summary>The tank used in the battle, which may not be the active one any more.</summary>
    private UserProfile.Tank? FindFought(UniqueId? id) => Tanks.Find(tank => tank.tankId == (id ?? User.activeTankId));

    public void FallInBattle(UniqueId battleId)
    {
        if (Account.BattleCosts.TryGetValue(battleId, out var cost))
            cost.HasFallen = true;
    }

    private Account.BattleCost CostOf(UniqueId battleId) =>
        Account.BattleCosts.TryGetValue(battleId, out var cost) ? cost : Account.BattleCosts[battleId] = new();

    /// <summary>Refunds battles that stopped with their server and have no result.</summary>
    private void ReturnBattleCosts()
    {
        foreach (var (battle, cost) in Account.BattleCosts)
        {
            if (server.IsRunning(battle))
                continue;
            // The fuel may have exceeded the maximum.
            User.energy = Math.Max(User.energy, Math.Min(User.energy + cost.Fuel, Math.Max(MaxEnergy, cost.FuelBefore)));
            User.hardCurrency += cost.Gold;
            if (cost.Used is { } used)
                Return(used);
            Account.BattleCosts.Remove(battle);
            Account.IsLastBattleRefunded |= cost.Fuel > 0;
            // A game that isn't in the menus fetches the profile on its way there.
            if (Account.HomeSince == null)
                Account.HasToFetch = true;
            else
                HasUnaskedGains |= cost.Fuel > 0 || cost.Gold > 0 || cost.Used != null;
        }
    }

    private static void Push<T>(List<T> newestFirst, T item)
    {
        newestFirst.Insert(0, item);
        if (newestFirst.Count > BattlesRemembered)
            newestFirst.RemoveAt(BattlesRemembered);
    }

    /// <summary>Whether the player came last, in teams last of his own, as his game has told him. Among clan mates there is no last
    /// place.</summary>
    private static bool IsLast(MatchReport battle, MatchReport.Entry own)
    {
        var mates = battle.Players.Where(player => player.HasPlace && player.Info.Team == own.Info.Team).ToList();
        return own.Info.BattlefieldRank == mates.Max(static mate => (int?)mate.Info.BattlefieldRank)
            && (own.Info.Team == GameTeam.None
                || mates.Count(mate => mate.Info.ClanName == own.Info.ClanName) < TankNetworkManager.ClanMatesNeeded);
    }

    /// <summary>Counts today's last places, including this one.</summary>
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
            // The slot was emptied when the last copy was played.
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

    /// <summary>Deducts what isn't deducted yet. A card leaves the slot from which it was played when fewer copies are left than slots hold
    /// it.</summary>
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

    /// <summary>Makes a client in the menus reload the profile when it shows more ammunition or cards than the player has left.</summary>
    private void RefreshStock()
    {
        if (Account.HomeSince == null || !Account.HasToFetch)
            return;
        Account.HasToFetch = false;
        server.Push(User.id, "game.newVersion", []);
    }

    private List<int> CountStock() => [.. Cards.Values, .. Ammo.Values];

    /// <summary>Puts the next crate into the first free slot, of which the last is for VIPs. Without a free one the same crate comes next
    /// time.</summary>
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

        // Players with an account are named by it; for the others only the room knows the names.
        UserBattleHistory.PlayerBattleHistoryInfo? ResultOf(MatchEndBattleHistoryInfo info)
        {
            var result = Json.Read<UserBattleHistory.PlayerBattleHistoryInfo>(info.CreatePlayerJson()["results"]);
            // A player who has left may be ranked after the bot that replaced him.
            if (result != null && info.UserPublicId == User.publicId)
                result.battlefieldRank = Math.Min(result.battlefieldRank, Matchmaker.Seats);
            if (result != null && !info.IsBot
                && (info.UserPublicId == User.publicId ? User : server.FindUser(info.UserPublicId)) is { } user)
                (result.nickname, result.flagId, result.rankId) = (user.name, user.countryFlagId, user.rankId);
            return result;
        }
    }
}
