using Duskroll.Career;
using Duskroll.Crates;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players.Records;
using Duskroll.Tracking;

namespace Duskroll.Players;

public sealed partial class LocalProfile
{
    /// <summary>Raised with the slot's index and the contents. The tutorial's chest has index 0.</summary>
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

    /// <summary>Number of chests received for battles. Determines the next chest.</summary>
    public int ChestsReceived { get; set => Change(ref field, value); }

    /// <summary>Contents of a store chest that was opened while no window could show it.</summary>
    public ChestRewards? DailyChestRewardsData { get; set => Change(ref field, value); }

    public ChestData? DailyChestData { get; set => Change(ref field, value); }

    /// <summary>Adds a chest's contents. When the chest is doubled, its tokens are only added once.</summary>
    public void Reward(ChestRewards rewards, bool isDoubleChestReward)
    {
        foreach (var prize in rewards.specialPrizes?.ammo ?? [])
            prize.IsTooMuch = HasNoRoomFor(Data.Ammo.Get(prize.id)?.CreateItem(), prize.amount);
        foreach (var prize in rewards.specialPrizes?.tokens ?? [])
            prize.IsTooMuch = HasNoRoomFor(Data.TankTokenDatas.Get(prize.id)?.CreateItem(), prize.amount);
        GainSilently(() => this.Gain(rewards, isDoubleChestReward));
        // Opened chests count for missions.
        App.MissionsManager?.UpdateMission();
    }

    /// <summary>True when the inventory's limit doesn't allow the whole amount.</summary>
    public bool HasNoRoomFor(Inventory.IItem? item, int amount) => item != null && !Inventory.CanAdd(item, amount);

    /// <summary>Opens the tutorial's chest and returns its contents, which are fixed.</summary>
    public ChestRewards TutorialChestOpenHandler(float timeElapsed)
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
        GainSilently(() => SoftCurrency += rewards.softCurrency);
        ChestOpened?.Invoke(0, rewards);
        ChestsTutorialDone = true;
        Analytics.FinishOpenChestTuroial();
        Analytics.OpenChest(Data.TutorialChest, timeElapsed, rewards);
        return rewards;
    }

    [Unused]
    public void ChestOpenedHandler(int slot, ChestRewards rewards) => ChestOpened?.Invoke(slot, rewards);

    [Unused]
    public void ChestOpenedHandler(ChestData? chest, ChestRewards rewards)
    {
        if (StoreChestOpened == null)
            DailyChestRewardsData = rewards;
        else
            StoreChestOpened(chest, rewards);
    }

    /// <summary>Raises <see cref="StoreChestsOpened"/>, whose subscriber adds the contents while showing them. Without one they are added
    /// at once.</summary>
    public void ChestsOpenedHandler(List<ChestRewards> rewards)
    {
        if (StoreChestsOpened != null)
            StoreChestsOpened(rewards);
        else
            rewards.ForEach(opened => Reward(opened, false));
    }

    /// <summary>Shows the contents of a chest that was opened earlier.</summary>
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

    /// <summary>Puts the next battle chest into a free slot. Without a free slot the chest isn't given, and remains the next one.</summary>
    public UserChestSlots.ChestPrize? RewardBattleChest()
    {
        var prize = AddPrize(GetChest(ChestsReceived + 1));
        if (prize is { Succeeded: true })
            ChestsReceived++;
        return prize;
    }

    /// <summary>Returns the chest for a battle by its number, from 1: a rigged one, otherwise that of the longest cycle that ends with this
    /// number, otherwise the next in the order.</summary>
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
