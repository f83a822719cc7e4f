using Duskroll.Events;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

// What fills while he plays: the day's missions, the battle pack and the piggy bank.
public sealed partial class Player
{
    private static readonly TimeSpan _week = TimeSpan.FromDays(7);
    private static readonly TimeSpan _promiseTime = TimeSpan.FromMinutes(10);

    /// The missions of his day. Each day has one of each kind, of those for his level.
    public DailyMissions Missions
    {
        get
        {
            if (Account.Missions is not { } set || EndOf(set) <= Now)
            {
                set = new()
                {
                    lastUpdate = Now,
                    utcOffset = Account.TimeZone,
                    missions = DrawMissions().Concat(Data.Missions.Where(mission => mission.IsEvent && HasTokenSeason)).ToDictionary(
                        mission => mission.UniqueId.ToString(), mission => new DailyMissions.DailyMission { missionId = mission.UniqueId, targetValue = mission.Goal, isEvent = mission.IsEvent }),
                };
                Pay(Account.FormerMissions);
                (Account.FormerMissions, Account.Missions) = (Account.Missions, set);
            }
            return set;
        }
    }

    /// None before there are packs.
    public BattlePack? BattlePack => Account.BattlePack ??= Data.BattlePacks.Count == 0 ? null : NewBattlePack(1);

    /// His days begin at his own midnight. Another time zone makes no new day: it is taken over once a week at most.
    public void UseTimeZone(double minutes)
    {
        var zone = (int)Math.Clamp(minutes, -12 * 60, 14 * 60);
        if (zone != Account.TimeZone && Now - Account.TimeZoneSince >= _week)
            (Account.TimeZone, Account.TimeZoneSince) = (zone, Now);
    }

    /// Pays a mission once, and tells the set that it belongs to: what was done yesterday can still be claimed.
    public DailyMissions ClaimMission(UniqueId id)
    {
        bool IsDone(DailyMissions.DailyMission mission) => mission.missionId == id && mission.progress >= mission.targetValue;
        var set = new[] { Account.Missions, Account.FormerMissions }.FirstOrDefault(set => set?.missions!.Values.Any(IsDone) == true)
            ?? throw new Refusal("This mission isn't done");
        var mission = set.missions!.Values.First(IsDone);
        if (!mission.rewardCollected)
            Pay(mission);
        return set;
    }

    /// He doesn't lose what he did before midnight and nobody collected. It comes with his profile: his game adds what it claims itself.
    public void PayFormerMissions()
    {
        Pay(Account.FormerMissions);
        if (Account.Missions is { } set && EndOf(set) <= Now)
            Pay(set);
    }

    private void Pay(DailyMissions? former)
    {
        foreach (var mission in former?.missions!.Values.Where(static mission => mission.progress >= mission.targetValue && !mission.rewardCollected) ?? [])
            Pay(mission);
    }

    private void Pay(DailyMissions.DailyMission mission)
    {
        mission.rewardCollected = true;
        if (Data.Missions.Get(mission.missionId)?.Rewards is not { } reward)
            return;
        User.softCurrency += reward.SoftCurrency;
        User.hardCurrency += reward.HardCurrency;
        User.techTreePoints += reward.GlobalTechPoints;
        AddEnergy(reward.Energy);
        AddVipPoints(reward.VipPoints);
        foreach (var token in reward.Tokens)
            AddTokens(token.id, token.amount);
        AddScore(reward.Score);
    }

    /// One of each kind, and no two that ask for the same.
    private List<MissionData> DrawMissions()
    {
        List<MissionData> drawn = [];
        foreach (var kind in Data.Missions.Where(mission => !mission.IsEvent && mission.IsFor(Level.Level)).GroupBy(mission => mission.Slot).OrderBy(kind => kind.Key))
        {
            if (DrawOne(kind.Where(mission => CanDo(mission) && !drawn.Exists(other => other.Counts == mission.Counts))) is { } mission)
                drawn.Add(mission);
        }
        return drawn;
    }

    /// Nobody is asked for what he can't do: a tank whose parts are as good as they get, crates before he knows them.
    private bool CanDo(MissionData mission) => mission.Counts switch
    {
        MissionData.Deed.Upgrade => Tanks.Exists(held => Data.Tanks.Get(held.tankId) is { } tank && held.partsLevels is { } levels
            && tank.Parts.AllUpgrades.Any(upgrade => upgrade.Level > LevelOf(levels, upgrade.Name))),
        MissionData.Deed.Crate => User.finishedChestsTutorial,
        _ => true,
    };

    /// Brings the missions forward that ask for such a deed.
    private void Count(MissionData.Deed deed, int times = 1)
    {
        CountForClan(deed, times);
        CountForPoints(deed, times);
        foreach (var mission in Missions.missions!.Values)
        {
            if (Data.Missions.Get(mission.missionId)?.Counts == deed)
                mission.progress = Math.Min(mission.progress + times, mission.targetValue);
        }
    }

    private void Count(BattleResult battle)
    {
        Count(MissionData.Deed.Battle);
        Count(MissionData.Deed.Win, battle.win ? 1 : 0);
        Count(MissionData.Deed.Kill, battle.kills);
        Count(MissionData.Deed.Hit, battle.shotsOnTarget);
        Count(MissionData.Deed.Pickup, battle.dropsTotal);
    }

    private void FillBattlePack(int score)
    {
        if (BattlePack is not { fullAt: null } pack)
            return;
        var needed = Data.BattlePacks[pack.level - 1].Points;
        pack.pointsAccumulated = Math.Min(pack.pointsAccumulated + score, needed);
        if (pack.pointsAccumulated == needed)
            pack.fullAt = Now;
    }

    private void FillPiggyBank(int gold)
    {
        var (bank, rules) = (Account.PiggyBank, Data.PiggyBank);
        if (bank.bankLoad >= rules.MaxCapacity || User.totalBattles < rules.MinUserBattlesTillSavingsBegin || bank.expiredBanksCount >= rules.MaxPiggyBanksPerUser)
            return;
        bank.bankLoad = Math.Min(bank.bankLoad + gold, rules.MaxCapacity);
        if (bank.bankLoad == rules.MaxCapacity)
            bank.expiringDate = Now.AddHours(rules.ExpirationHours);
    }

    /// Opens it for gold from half its points on. The next one is a level higher.
    public ChestRewards OpenBattlePack()
    {
        if (BattlePack is not { } pack || Data.BattlePacks[pack.level - 1] is not { } kind || pack.pointsAccumulated < kind.Points / 2)
            throw new Refusal("The pack can't be opened yet");
        PayGold(kind.Cost);
        var rewards = kind.Prizes.FindCrate(Data.Chests) is { } crate ? Open(crate) : new() { cards = [], specialPrizes = new() };
        var gold = (int)((long)kind.Prizes.hardCurrency * pack.pointsAccumulated / kind.Points);
        User.hardCurrency += gold;
        rewards.hardCurrency += gold;
        rewards.unlimitedEnergyTime = kind.Prizes.unlimitedEnergyTime;
        if (rewards.unlimitedEnergyTime > 0)
            User.freeEnergyEndingDate = (User.freeEnergyEndingDate > Now ? User.freeEnergyEndingDate.Value : Now).AddHours(rewards.unlimitedEnergyTime);
        Account.BattlePack = NewBattlePack(Math.Min(pack.level + 1, Data.BattlePacks.Count));
        return rewards;
    }

    /// He is about to pay for the piggy bank: for a while it holds for him what he was shown.
    public void PromiseBank(int load)
    {
        if (load != Account.PiggyBank.bankLoad || load < Data.PiggyBank.MinBuyLoad)
            throw new Refusal("The bank holds something else");
        (Account.PromisedLoad, Account.PromisedUntil) = (load, Now + _promiseTime);
    }

    /// All that was saved is his, and a new bank begins.
    private void SmashPiggyBank()
    {
        var bank = Account.PiggyBank;
        User.hardCurrency += Now < Account.PromisedUntil ? Account.PromisedLoad : bank.bankLoad;
        (Account.PiggyBank, Account.PromisedUntil) = (new() { expiredBanksCount = bank.expiredBanksCount + 1 }, default);
    }

    /// What was full and not taken in time begins anew.
    private void EmptyWhatWaitedTooLong()
    {
        if (Account.BattlePack is { fullAt: { } full, level: var level } && Now >= full.AddSeconds(Data.BattlePacks[level - 1].ExpirationTime))
            Account.BattlePack = NewBattlePack(level);
        if (Account.PiggyBank is { expiringDate: { } end, expiredBanksCount: var used } && Now > end)
            Account.PiggyBank = new() { expiredBanksCount = used + 1 };
    }

    private BattlePack NewBattlePack(int level) => new() { id = UniqueId.Generate().ToString(), level = level, startedAt = Now };

    /// By the time zone in which the day began.
    private static DateTime EndOf(DailyMissions set) => set.lastUpdate.AddMinutes(set.utcOffset).Date.AddDays(1).AddMinutes(-set.utcOffset);
}
