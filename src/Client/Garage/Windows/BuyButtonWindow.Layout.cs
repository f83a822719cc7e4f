/*
 * Lays out and fills the garage's action button, with the time, a text and the offer shortcuts
 * around it. Setup finds the item's State and Order and then calls ShowState, which picks caption,
 * style and price before ShowTime and ShowMultiPacks fill the rest. After that, OnFrame follows
 * what changes by itself: the cost of finishing an order and the end of the offer in parts. The
 * button calls back into Press, and into Explain when an action is refused.
 */
using Duskroll.Battle.Entry.Windows;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Offers;
using Duskroll.Offers.Windows;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Garage.Windows;

public sealed partial class BuyButtonWindow
{
    private readonly MainButton _button;
    private readonly StageTime _time;
    /// <summary>
    /// Shares its place with _time. They don't collide, because this text is filled only in states
    /// for which ShowTime hides the time.
    /// </summary>
    private readonly Label _story;
    private readonly Shortcut _multiPacksButton = new(Texts.InParts) { Button = { Clicked = MultiPacksActivityPopup.Open } };
    private readonly Shortcut _multiPacksUpgradeButton = new(Texts.InOnePack);
    /// <summary>
    /// Set by ShowLock for UnableToBuy, which runs when a locked item is pressed. ShowState clears
    /// it first.
    /// </summary>
    private string _reason = "";

    internal BuyButtonWindow()
    {
        Children =
        [
            _time = new StageTime { Anchor = Anchor.TopRight, Position = new(-70, -724) },
            _story = new Label(Look.Note) { Anchor = Anchor.TopRight, Position = new(-70, -724), Size = new(450, 108) },
            _button = new MainButton("") { Size = new(510, 160), Run = Press, Refused = Explain },
            _multiPacksButton, _multiPacksUpgradeButton,
        ];
        // When the pack's time runs out, the check runs again and hides the shortcut unless a
        // matching pack is still active.
        _multiPacksUpgradeButton.Time.Time.Ended = ShowMultiPacks;
    }

    /// <summary>The button beside the panels that leads to a running offer for the selected tank, if any.</summary>
    public Widget? Offer =>
        _multiPacksButton.Active ? _multiPacksButton : _multiPacksUpgradeButton.Active ? _multiPacksUpgradeButton : null;

    /// <summary>Updates the price for finishing at once, which decreases over time.</summary>
    protected override void OnFrame()
    {
        if (_multiPacksButton.Active && !App.ActivityData.multiPacksActivity.IsOpen)
            _multiPacksButton.Active = false;
        // Redraws only when the cost differs from the one on the button, which ShowClaimCost keeps
        // in _claimCost.
        if (State == BuyRegionStates.WaitingDelivery && Order != null && Store.GetOrderClaimCost(Order, true) is { } cost
            && cost != _claimCost)
            ShowClaimCost(cost);
    }

    private void ShowState(LocalProfile profile)
    {
        var canFight = State == BuyRegionStates.Equipped && Vending == BuyRegionVeding.Tank && LeadsToBattle;
        // Locked stays pressable, because the press explains what is missing. Equipped is
        // pressable only when it leads to a battle.
        _button.Interactable = canFight || State is not (BuyRegionStates.Equipped or BuyRegionStates.MaxedUpgrade
            or BuyRegionStates.SingleLocked or BuyRegionStates.ActivityLocked);
        (_story.Text, _reason) = ("", "");
        switch (State)
        {
            // Comes first because a kept item replaces the action of the state. The button is
            // switched on again, since the state may be one that has just disabled it.
            case var _ when _kept != null:
                _button.Interactable = true;
                Say(MainButton.Claim, Texts.UseYours, Texts.InYourLoadout);
                break;
            case BuyRegionStates.Buy:
                var currency = App.Store.GetBestCurrencyForBuyable(_selected!);
                Say(currency == Store.Currency.Hard ? MainButton.Gold : MainButton.Amber, BuyText);
                _button.ShowPrice(currency, App.Store.GetPrice(_selected!), Store.FindToken(App.Store.GetBuyableInfo(_selected!)));
                break;
            case BuyRegionStates.Equip:
                Say(MainButton.Amber, _selected == null ? Texts.TakeOff : Texts.Equip);
                ShowTechPoints();
                break;
            case BuyRegionStates.Equipped when canFight:
                Say(MainButton.Amber, Texts.Battle, StartBattleController.DescribeNext(profile));
                break;
            case BuyRegionStates.Equipped:
                Say(MainButton.Resting, Texts.InUse);
                ShowTechPoints();
                break;
            case BuyRegionStates.WaitingDelivery:
                // An order without a cost is shown as costing 0, in the style for claiming.
                ShowClaimCost(Store.GetOrderClaimCost(Order!, true) ?? 0);
                break;
            case BuyRegionStates.Claim:
                Say(MainButton.Claim, Texts.Claim);
                break;
            case BuyRegionStates.MaxedUpgrade:
                Say(MainButton.Resting, Texts.FullyUpgraded);
                break;
            case BuyRegionStates.Locked:
                ShowLock(profile);
                break;
            default:
                Say(MainButton.Resting, Texts.NotForSale);
                // Only ActivityLocked has a description. For SingleLocked it is null, and the text
                // stays empty.
                _story.Text = (_selected as TankCustomsData.Item)?.Data.LockDesc ?? "";
                break;
        }
        ShowTime(profile);
        ShowMultiPacks();
    }

    /// <summary>Shows the shortcut for a tank that is currently sold in parts, or for one whose parts are all upgraded by a pack.</summary>
    private void ShowMultiPacks()
    {
        var activity = App.ActivityData.multiPacksActivity;
        // Matches the tank itself, not an upgrade of its parts; the pack below accepts both.
        _multiPacksButton.Active = _selected is TankData.Item wanted && wanted.Data == activity.ExcludeTank && activity.IsOpen;
        if (_multiPacksButton.Active)
        {
            (_multiPacksButton.Button.Text, _multiPacksButton.Time.Until) =
                activity.IsWon ? (Ui.Texts.Collect, null) : (Texts.InParts, activity.GetExpiredDate());
            // The float divisor keeps the fraction: 30 becomes 0.3. Without packs the discount is
            // 0.
            _multiPacksButton.Discount.ShowDiscount((activity.Packs.FirstOrDefault()?.PercentageOff ?? 0) / 100f);
        }
        var tank = (_selected as TankData.Item)?.Data ?? (_selected as TankData.Item.BuyablePartUpgrade)?.Tank.Data;
        // Without a tank, pack has to stay null: a pack that names no tank would otherwise match
        // below, with null on both sides.
        var pack = tank == null ? null : App.ConditionPackController.GetActivePack(ConditionType.TankUpgrade);
        _multiPacksUpgradeButton.Active = pack != null && pack.CustomConditions.GetTankItem?.Data == tank;
        if (!_multiPacksUpgradeButton.Active)
            return;
        _multiPacksUpgradeButton.Button.Clicked = () => OfferWindow.Open(pack!);
        _multiPacksUpgradeButton.Time.Until = ConditionPackController.Show(pack!);
        _multiPacksUpgradeButton.Discount.Text = OfferWindow.DescribeDiscount(pack!);
    }

    /// <summary>
    /// Clears the note unless one is given, so ShowTechPoints has to run after it.
    /// </summary>
    private void Say(ButtonStyle style, string verb, string note = "") => (_button.Style, _button.Verb, _button.Note) = (style, verb, note);

    /// <summary>As a sentence, since a number alone would look like a price.</summary>
    private void ShowTechPoints()
    {
        if (_selected is TankData.Item { TechPoints: > 0 and var points })
            _button.Note = Texts.PointsEarned.GetLocalized($"{points:N0}");
    }

    private void ShowClaimCost(int cost)
    {
        _claimCost = cost;
        Say(cost == 0 ? MainButton.Claim : MainButton.Gold, Texts.FinishNow);
        // This cost is passed on only if it is higher: 20 against 15 passes 20, while 15 against
        // 15 passes null.
        var before = Store.GetOrderClaimCost(Order!, false);
        _button.ShowPrice(Store.Currency.Hard, cost, before > cost ? before : null);
    }

    /// <summary>Shows what unlocks the item, and the progress towards it.</summary>
    private void ShowLock(LocalProfile profile)
    {
        var tank = (_selected as TankData.Item)?.Data;
        // Names one lack only, in the order rank, medal, VIP, tokens. The last needs no test: an
        // item is Locked only if one of the four is lacking, and for anything but a tank that is
        // the rank, so tank isn't null there.
        var (lack, progress) =
            _lockedRank != null ? (_lockedRank.Title, Texts.NeedsRank.GetLocalized(
                $"{profile.Stats.Score:N0}",
                $"{_lockedRank.ScoreNeeded:N0}"))
            : _lockedMedal != null ? (_lockedMedal.Title, Texts.NeedsMedal)
            : tank is { RequiresPremium: true } && !profile.HasVip ? (Texts.WithVip, Texts.OnlyVip)
            : (Texts.Tokens.GetLocalized(), $"{profile.MilitaryToken:N0} / {tank?.RequireMilitaryNumber:N0}");
        Say(MainButton.Resting, lack, progress);
        _reason = Texts.Needs.GetLocalized(lack);
    }

    private void ShowTime(LocalProfile profile)
    {
        _time.Active = true;
        switch (_selected)
        {
            case TankCustomsData.Item worn when State is BuyRegionStates.Equip or BuyRegionStates.Equipped:
                // Read once, so that both remainders count from the same moment. Paint that isn't
                // held yet shows its full durations instead, in the next case.
                var now = App.ServerTime;
                _time.ShowLeft(Texts.YoursFor, worn.ExpireTime, worn.ExpireTime - now, worn.ExpireTimeNoVip - now);
                break;
            case TankCustomsData.Item custom when State is BuyRegionStates.Buy or BuyRegionStates.Locked:
                _time.Show(Texts.YoursFor, profile.GetExpirableDurationWithVip(custom), profile.GetExpirableDurationNoVip(custom));
                break;
            case TankData.Item.BuyablePartUpgrade when State == BuyRegionStates.WaitingDelivery && Order!.DeliverTime is { } delivery:
                _time.ShowLeft(Texts.ReadyIn, delivery, Store.GetOrderRemainingTimeVip(Order), Store.GetOrderRemainingTimeNoVip(Order));
                break;
            case TankData.Item.BuyablePartUpgrade when State == BuyRegionStates.Buy:
                var time = App.Store.GetBuyableInfo(_selected).DeliveryTime;
                // A multiplier of 2 halves the time, so an hour is shown as 30 minutes, next to
                // the full hour.
                _time.Show(Texts.ReadyIn, time.Times(1.0 / App.UserProfileData.UpgradeSpeedMultiplier), time);
                break;
            default:
                _time.Active = false;
                break;
        }
    }

    /// <summary>Leads to a running offer for the selected tank, with its discount and the time left.</summary>
    private sealed class Shortcut : Widget
    {
        public Shortcut(string text)
        {
            (Anchor, Position, Size, Active) = (Anchor.TopRight, new(-570, -150), new(270, 66), false);
            // Button needs the text and so is made here. Discount and Time exist already, as
            // property initialisers run before the constructor's body.
            Children = [Button = new SmallButton(text, Look.Premium) { Anchor = Anchor.Fill }, Discount, Time];
        }

        public SmallButton Button { get; }

        public Ribbon Discount { get; } = new() { Position = new(8, 22) };

        public TimeChip Time { get; } = new() { Anchor = Anchor.Bottom, Position = new(0, -54) };
    }
}
