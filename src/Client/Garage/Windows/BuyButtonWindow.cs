using System.Collections;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;
using InventoryItem = Duskroll.Players.Records.UserProfile.InventoryItem;

namespace Duskroll.Garage.Windows;

/// <summary>The action button for the selected item: buy, equip, speed up, claim, or show how to unlock it. Embedded in the garage's
/// windows.</summary>
public sealed partial class BuyButtonWindow : Window
{
    private Store.IBuyable? _selected;
    private RankData? _lockedRank;
    private MedalData? _lockedMedal;
    private int _claimCost = -1;

    /// <summary>The same item in the player's inventory of rewards, which can be used instead of buying it.</summary>
    private InventoryItem? _kept;

    public enum BuyRegionVeding { Tank, Decal, Pattern, Upgrade }

    public enum BuyRegionStates { Buy, Equip, Equipped, WaitingDelivery, Claim, MaxedUpgrade, Locked, SingleLocked, ActivityLocked }

    public event Action<Store.Order>? SuccessOnBuying;

    public event Action<BuyRegionVeding>? PressedBuyButton;

    public BuyRegionStates State { get; private set; }

    public BuyRegionVeding Vending { get; private set; }

    /// <summary>The unfinished order of the item, if any.</summary>
    public Store.Order? Order { get; private set; }

    /// <summary>Whether the button starts a battle when the tank is equipped already.</summary>
    public bool LeadsToBattle { get; set; }

    /// <summary>Caption of the button for buying.</summary>
    public string BuyText { get; set; } = Texts.Buy;

    /// <summary>Shows the action for an item. Null means removing the worn paint, or a part at its maximum level.</summary>
    public void Setup(Store.IBuyable? selected, Store.IBuyable? equipped, BuyRegionVeding vending)
    {
        var profile = App.UserProfile!;
        (_selected, Vending, _lockedRank, _lockedMedal, _claimCost) = (selected, vending, null, null, -1);
        Order = selected == null ? null : App.Store.GetOrdersForBuyable(selected).FirstOrDefault(order => !order.IsFinished);
        State = selected == null ? FindState(equipped) : FindState(profile, selected, equipped);
        _kept = selected is TankCustomsData.Item { Data.UniqueId: var custom }
            && State is not (BuyRegionStates.Equip or BuyRegionStates.Equipped)
            ? profile.ConsumableInventory.FirstOrDefault(item => item.itemId == custom)
            : null;
        ShowState(profile);
    }

    private BuyRegionStates FindState(Store.IBuyable? equipped) =>
        Vending == BuyRegionVeding.Upgrade ? BuyRegionStates.MaxedUpgrade
            : equipped != null ? BuyRegionStates.Equip
            : BuyRegionStates.Equipped;

    private BuyRegionStates FindState(LocalProfile profile, Store.IBuyable selected, Store.IBuyable? equipped)
    {
        if (selected is Inventory.IItem item && profile.Inventory.Contains(item))
            return selected == equipped ? BuyRegionStates.Equipped : BuyRegionStates.Equip;
        if (Order != null)
            return Order.State >= Store.OrderState.Delivered ? BuyRegionStates.Claim : BuyRegionStates.WaitingDelivery;
        if (IsLocked(profile, selected))
            return BuyRegionStates.Locked;
        return selected is not TankCustomsData.Item { Data: { IsLock: true } custom } ? BuyRegionStates.Buy
            : custom.LockDesc == null ? BuyRegionStates.SingleLocked : BuyRegionStates.ActivityLocked;
    }

    private bool IsLocked(LocalProfile profile, Store.IBuyable selected)
    {
        var rank = (selected.Claimables.FirstOrDefault() as RankData.IUnlockable)?.UnlockedRank;
        _lockedRank = rank != null && profile.Rank < rank ? rank : null;
        if (selected is not TankData.Item { Data: var tank })
            return _lockedRank != null;
        _lockedMedal = tank.MedalsRequirements.Find(medal => !profile.HasMedalRequirements([medal]));
        return _lockedRank != null || _lockedMedal != null || (tank.RequiresPremium && !profile.HasVip)
            || profile.MilitaryToken < tank.RequireMilitaryNumber;
    }

    /// <summary>Keeps a second press on the button that led here from buying the item.</summary>
    public void IgnoreSecondPress()
    {
        if (State == BuyRegionStates.Buy)
            _button.IgnoreSecondPress();
    }

    /// <summary>Performs the action; returns what to wait for, or null.</summary>
    private IEnumerator? Press() => _kept != null ? UseKept(_kept) : State switch
    {
        BuyRegionStates.Buy => BuyItem(_selected!),
        BuyRegionStates.WaitingDelivery or BuyRegionStates.Claim => ClaimOrder(Order!),
        BuyRegionStates.Equip => EquipItem(),
        BuyRegionStates.Equipped => Fight(),
        BuyRegionStates.Locked => UnableToBuy(),
        _ => null,
    };

    public Task BuyItem(Store.IBuyable item)
    {
        var isCustom = item is TankCustomsData.Item;
        var profile = App.UserProfile!;
        var (pattern, decal) = (profile.EquippedPattern, profile.EquippedDecal);
        // The tank is there before the server answers, and isn't shown without paint until then.
        profile.TankPurchasedWithItem += WearAgain;
        var purchase = App.Store.Purchase(item, "garage", alwaysAsks: isCustom, question: isCustom ? Texts.RentQuestion : null);
        purchase.OnFinished((Task _) => profile.TankPurchasedWithItem -= WearAgain);
        purchase.Then(Success);
        PressedBuyButton?.Invoke(Vending);
        return purchase;

        // A new tank has no paint: it gets that of the previous one.
        void WearAgain(TankData.Item _)
        {
            profile.EquippedPattern = (TankPatternData.Item?)FindHeld(pattern);
            profile.EquippedDecal = (TankDecalData.Item?)FindHeld(decal);
        }
    }

    /// <summary>Claims an order, and finishes it for gold first if necessary.</summary>
    public Task ClaimOrder(Store.Order order) => App.Store.ClaimOrder(order).Then(() =>
    {
        App.GarageAudio?.PlayClaimUpgrade();
        SuccessOnBuying?.Invoke(order);
    });

    public IEnumerator? EquipItem()
    {
        Equip(_selected);
        App.GarageAudio?.PlaySelectTank();
        return null;
    }

    private static IEnumerator? UseKept(InventoryItem kept)
    {
        if (App.ScreenManager is { } menus)
        {
            menus.OpenLoadout();
            menus.Inventory.ShowConsumable(kept);
        }
        return null;
    }

    private static IEnumerator? Fight()
    {
        App.ScreenManager?.StartBattle.NextBattle();
        return null;
    }

    private IEnumerator? UnableToBuy()
    {
        if (_selected is TankData.Item { Data.RequiresPremium: true } && !App.UserProfile!.HasVip
            && Host.Get<Wallet>().GetVip is { } getVip)
            getVip();
        else
            App.ShowWarningMessage(_reason);
        return null;
    }

    /// <summary>Equips bought tanks and paint, as the server does.</summary>
    private void Success(Store.Order order)
    {
        if (order.Currency == Store.Currency.Hard)
            App.GarageAudio?.PlayDiamondsBuySpendButton();
        else
            App.GarageAudio?.PlayCoinsBuySpendButton();
        if (order.Currency is Store.Currency.Hard or Store.Currency.Soft)
            FlyingGain.Pay(_button, Amount.GetIcon(order.Currency));
        if (order is { IsFinished: true, Buyable: TankData.Item or TankCustomsData.Item })
            Equip(order.Buyable);
        else if (order is { IsFinished: true, Buyable: TankData.Item.BuyablePartUpgrade })
            App.GarageAudio?.PlayClaimUpgrade();
        // The button now finishes the upgrade for gold.
        if (!order.IsFinished)
            _button.IgnoreSecondPress();
        SuccessOnBuying?.Invoke(order);
    }

    private void Equip(Store.IBuyable? item)
    {
        var profile = App.UserProfile!;
        switch (item)
        {
            case TankData.Item tank:
                profile.EquippedTank = profile.Inventory.FirstOrCreate(tank.Data);
                break;
            case TankDecalData.Item or null when Vending == BuyRegionVeding.Decal:
                profile.EquippedDecal = (TankDecalData.Item?)FindHeld(item);
                break;
            case TankPatternData.Item or null when Vending == BuyRegionVeding.Pattern:
                profile.EquippedPattern = (TankPatternData.Item?)FindHeld(item);
                break;
        }
    }

    private static TankCustomsData.Item? FindHeld(Store.IBuyable? custom) =>
        custom is TankCustomsData.Item { Data: var data } ? App.UserProfile!.Inventory.OfData(data).FirstOrDefault() : null;

    /// <summary>Explains a refused order; if other work on the tank is the reason, offers to finish it first.</summary>
    private void Explain(Exception error)
    {
        var wanted = _selected as TankData.Item.BuyablePartUpgrade;
        var busy = wanted != null && error is Store.OrderException { BuyerCantBuyReason: LocalProfile.CantBuyReason.TankBusy }
            ? App.UserProfile!.Orders.FirstOrDefault(
                order => order.Buyable is TankData.Item.BuyablePartUpgrade other && other.Tank == wanted.Tank)
            : null;
        if (busy != null)
            new UpgradeInProgressWindow(ClaimOrder, () => BuyItem(wanted!), busy, wanted!).ShowPopUp();
        else
            App.ShowWarningMessage(Refusals.Describe(error));
    }
}
