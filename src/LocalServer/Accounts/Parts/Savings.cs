using Duskroll.Events;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts.Parts;

/// <summary>Rewards that fill up with battles: the battle pack and the piggy bank.</summary>
public sealed class Savings(Player player) : PlayerPart(player)
{
    /// <summary>Null when no packs are defined.</summary>
    public BattlePack? Pack => Account.BattlePack ??= Data.BattlePacks.Count == 0 ? null : NewPack(1);

    public void FillPack(int score)
    {
        if (Pack is not { fullAt: null } pack)
            return;
        var needed = Data.BattlePacks[pack.level - 1].Points;
        pack.pointsAccumulated = Math.Min(pack.pointsAccumulated + score, needed);
        if (pack.pointsAccumulated == needed)
            pack.fullAt = Now;
    }

    public void FillBank(int gold)
    {
        var (bank, rules) = (Account.PiggyBank, Data.PiggyBank);
        if (bank.bankLoad >= rules.MaxCapacity || User.totalBattles < rules.MinUserBattlesTillSavingsBegin
            || bank.expiredBanksCount >= rules.MaxPiggyBanksPerUser)
            return;
        bank.bankLoad = Math.Min(bank.bankLoad + gold, rules.MaxCapacity);
        if (bank.bankLoad == rules.MaxCapacity)
            bank.expiringDate = Now.AddHours(rules.ExpirationHours);
    }

    /// <summary>Opens the pack for gold, which is possible from half its points on. The next one is a level higher.</summary>
    public ChestRewards OpenPack()
    {
        if (Pack is not { } pack || Data.BattlePacks[pack.level - 1] is not { } kind || pack.pointsAccumulated < kind.Points / 2)
            throw new Refusal("The pack can't be opened yet");
        Player.PayGold(kind.Cost);
        var rewards = kind.Prizes.FindCrate(Data.Chests) is { } crate ? Player.Open(crate) : new() { cards = [], specialPrizes = new() };
        var gold = (int)((long)kind.Prizes.hardCurrency * pack.pointsAccumulated / kind.Points);
        User.hardCurrency += gold;
        rewards.hardCurrency += gold;
        rewards.unlimitedEnergyTime = kind.Prizes.unlimitedEnergyTime;
        if (rewards.unlimitedEnergyTime > 0)
            User.freeEnergyEndingDate = (User.freeEnergyEndingDate > Now ? User.freeEnergyEndingDate.Value : Now)
                .AddHours(rewards.unlimitedEnergyTime);
        Account.BattlePack = NewPack(Math.Min(pack.level + 1, Data.BattlePacks.Count));
        return rewards;
    }

    /// <summary>Fixes the piggy bank's content for a payment that is about to begin, however late it is confirmed.</summary>
    public void PromiseBank(int load)
    {
        if (load != Account.PiggyBank.bankLoad || load < Data.PiggyBank.MinBuyLoad)
            throw new Refusal("The bank holds something else");
        (Account.PromisedLoad, Account.PromisedBank) = (load, Account.PiggyBank.expiredBanksCount);
    }

    /// <summary>Pays out the bank that was sold, and begins a new one, unless the sold one has expired and was replaced already.</summary>
    public void SmashBank()
    {
        var (bank, isPromised) = (Account.PiggyBank, Account.PromisedLoad > 0);
        User.hardCurrency += isPromised ? Account.PromisedLoad : bank.bankLoad;
        if (!isPromised || Account.PromisedBank == bank.expiredBanksCount)
            Account.PiggyBank = new() { expiredBanksCount = bank.expiredBanksCount + 1 };
        Account.PromisedLoad = 0;
    }

    /// <summary>Resets packs and banks that were full and not taken in time.</summary>
    public void ResetExpired()
    {
        if (Account.BattlePack is { } pack && Now >= EndOf(pack))
            Account.BattlePack = NewPack(pack.level);
        if (Account.PiggyBank is { expiringDate: { } end, expiredBanksCount: var used } && Now > end)
            Account.PiggyBank = new() { expiredBanksCount = used + 1 };
    }

    public DateTime? EndOf(BattlePack pack) => pack.fullAt?.AddSeconds(Data.BattlePacks[pack.level - 1].ExpirationTime);

    private BattlePack NewPack(int level) => new() { id = UniqueId.Generate().ToString(), level = level, startedAt = Now };
}
