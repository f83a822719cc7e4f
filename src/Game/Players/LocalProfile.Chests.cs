using Duskroll.Career;
using Duskroll.Crates;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players.Records;
using Duskroll.Tracking;

namespace Duskroll.Players;

public sealed partial class LocalProfile
{
    /// <summary>The place in the slots and the contents; the tutorial's chest counts as the first.</summary>
    public event Action<int, ChestRewards>? ChestOpened;

    public event Action<ChestData?, ChestRewards>? StoreChestOpened;

    public event Action<List<ChestRewards>>? StoreChestsOpened;

    public UserChestSlots? ChestSlots
    {
        get;
        set
        {
            Change(ref field, value);
            value?.EventChestsUpdated += Touch;
        }
    }

    /// <summary>How many chests the player's battles gave so far. It tells which chest is next.</summary>
    public int ChestsReceived { get; set => Change(ref field, value); }

    /// <summary>What a store chest held that was opened while nobody could show it, kept for a later window.</summary>
    public ChestRewards? DailyChestRewardsData { get; set => Change(ref field, value); }

    public ChestData? DailyChestData { get; set => Change(ref field, value); }

    /// <summary>Grants what a chest held. A chest that is doubled gives its tokens only once.</summary>
    public void Reward(ChestRewards rewards, bool isDoubleChestReward)
    {
        foreach (var prize in rewards.specialPrizes?.ammo ?? [])
            prize.IsTooMuch = HasNoRoomFor(Data.Ammo.Get(prize.id)?.CreateItem(), prize.amount);
        foreach (var prize in rewards.specialPrizes?.tokens ?? [])
            prize.IsTooMuch = HasNoRoomFor(Data.TankTokenDatas.Get(prize.id)?.CreateItem(), prize.amount);
        GainSeen(() => this.Gain(rewards, isDoubleChestReward));
        if (!isDoubleChestReward && rewards.specialPrizes is { tokens.Count: > 0 })
            App.MissionsManager?.UpdateMission();
    }

    /// <summary>Some of it would be lost.</summary>
    public bool HasNoRoomFor(Inventory.IItem? item, int amount) => item != null && !Inventory.CanAdd(item, amount);

    /// <summary>Opens the chest of the tutorial, whose contents the game itself knows.</summary>
    public void TutorialChestOpenHandler(float timeElapsed)
    {
        var rewards = new ChestRewards
        {
            cards = [], softCurrency = Data.TutorialChestSoftAmount, chestId = Data.TutorialChest?.UniqueId ?? default,
        };
        foreach (var card in Data.TutorialCards)
        {
            rewards.cards[card.UniqueId] = new CardAmount { amount = 1 };
            AddItem(card.CreateItem(), 1);
        }
        GainSeen(() => SoftCurrency += rewards.softCurrency);
        ChestOpened?.Invoke(0, rewards);
        ChestsTutorialDone = true;
        Analytics.FinishOpenChestTuroial();
        Analytics.OpenChest(Data.TutorialChest, timeElapsed, rewards);
    }

    public void ChestOpenedHandler(int slot, ChestRewards rewards) => ChestOpened?.Invoke(slot, rewards);

    [Unused]
    public void ChestOpenedHandler(ChestData? chest, ChestRewards rewards)
    {
        if (StoreChestOpened == null)
            DailyChestRewardsData = rewards;
        else
            StoreChestOpened(chest, rewards);
    }

    /// <summary>Who shows several crates grants them one by one; without anybody they are granted now.</summary>
    public void ChestsOpenedHandler(List<ChestRewards> rewards)
    {
        if (StoreChestsOpened != null)
            StoreChestsOpened(rewards);
        else
            rewards.ForEach(opened => Reward(opened, false));
    }

    /// <summary>Shows the contents that were kept for later.</summary>
    public void ShowOrderChestReward(IChestRewardsPopup popup)
    {
        if (DailyChestRewardsData is not { } rewards)
            return;
        popup.Setup(rewards, DailyChestData, -1);
        popup.Append();
        DailyChestRewardsData = null;
        DailyChestData = null;
    }

    public UserChestSlots.ChestPrize? RewardTutorialChest() => AddPrize(Data.TutorialChest);

    /// <summary>Puts the next battle chest into the first free slot. Without a free one the player gets none, and it stays the
    /// next.</summary>
    public UserChestSlots.ChestPrize? RewardBattleChest()
    {
        var prize = AddPrize(GetChest(ChestsReceived + 1));
        if (prize is { Succeeded: true })
            ChestsReceived++;
        return prize;
    }

    /// <summary>The chest of a battle by its number, from 1: a rigged one, else that of the longest cycle which ends with this
    /// number, else the next in the order.</summary>
    public static ChestData? GetChest(int count, IData data)
    {
        if (data.ChestsRigged.FindIndex(r => r.Number == count) is var rigged and >= 0)
            return data.ChestsRigged[rigged].Data;
        var order = data.ChestsOrder;
        foreach (var cycle in data.ChestCycles.OrderByDescending(c => c.Cycle))
        {
            if (cycle.Cycle * order.Count is var length and not 0 && count % length == 0)
                return cycle.Data;
        }
        return order.Count == 0 ? null : order[(count - 1) % order.Count];
    }

    public ChestData? GetChest(int count) => GetChest(count, Data);

    private UserChestSlots.ChestPrize? AddPrize(ChestData? chest) => chest == null ? null : ChestSlots?.AddPrize(chest);
}
