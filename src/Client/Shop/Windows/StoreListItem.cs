/*
 * Fills a store card from a pack and sells that pack. Show first looks for a reduced copy, then
 * sets the picture, contents, price, saving and times in that order, because later steps read what
 * earlier ones leave in Item, _currency and the ribbon. Item is the copy being sold, while the
 * item passed to Show supplies the original amounts and price. The price button runs Buy, which
 * goes through StoreWindow.Sell to Purchase and ends by raising Bought. A card can be given
 * another pack at any time.
 */
using System.Collections;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Career;
using Duskroll.Crates;
using Duskroll.Crates.Shops;
using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Services.Modules;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shop.Windows;

/// <summary>A pack in the store, with its amount, its 3D model and its price as the button.</summary>
public sealed partial class StoreListItem
{
    private static readonly Picture _cards = new("cards/shield");

    /// <summary>
    /// Set by ShowPrice and read by ShowTimes and Buy, so the price has to be worked out before the
    /// times.
    /// </summary>
    private Store.Currency _currency;
    /// <summary>
    /// Pack data that the current model or picture was made from; MakeRoom also takes the heap's
    /// shape from it.
    /// </summary>
    private PackItemData? _shown;
    /// <summary>
    /// New shells on this card, kept until it is disabled and they are marked as seen.
    /// </summary>
    private AmmoData? _newShells;

    /// <summary>The pack as it is sold now. May be a reduced copy, because of a coupon or a discount.</summary>
    public PackItemData.Item Item { get; private set; } = null!;

    /// <summary>Amount of silver or gold, including bonuses.</summary>
    public long Brings => _amount.Active ? _amount.Value : 0;

    private bool CostsVideo => Item.Type == PackItemData.PackType.Ad;

    /// <summary>Called after each purchase.</summary>
    public Action<Store.Order>? Bought { get; set; }

    public void Show(PackItemData.Item item, LocalProfile profile)
    {
        var store = App.Store;
        Store.IBuyable sold = item;
        // The sale is tried first and the coupon only if there is none, so the two reductions are
        // not combined here. Both calls may replace sold through the reference.
        var bySale = Store.DiscountActivityCouponfy(ref sold);
        var byCoupon = !bySale && store.Couponfy(ref sold);
        Item = (PackItemData.Item)sold;
        _coupon.Until = byCoupon ? profile.DiscountCoupon?.ExpireTime : null;
        ShowThing(item.Data);
        ShowContents(item, profile);
        ShowPrice(item);
        // Must follow ShowContents, which overwrites the ribbon. A sale takes its saving from the
        // activity, a coupon from the reduced and original items, and 0 leaves the ribbon as it
        // is.
        ShowSaving(bySale ? App.ActivityData.SavingOn(item.Category) : byCoupon ? OfferPrice.Of(Item, item).Saving : 0);
        ShowTimes();
        // Also picks the plate for this pack, since the setter reads CostsVideo from the new Item.
        // Highlighting a card therefore has to come after Show.
        IsWanted = false;
    }

    /// <summary>Marks new shells as seen when the page closes.</summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (_newShells == null)
            return;
        NewShells.MarkAsSeen(_newShells);
        _newShells = null;
    }

    private void ShowThing(PackItemData pack)
    {
        // The same pack data keeps its model, so showing a card again with a new price doesn't
        // build another one.
        if (_shown == pack)
            return;
        _shown = pack;
        _model.Model = PackModels.Make(Host.Get<ModelKit>(), pack);
        // A picture is set only when there is no model, so the two don't overlap; null clears the
        // picture of the pack shown before.
        _picture.Picture = _model.Model == null
            ? pack.ClaimablesFactories.OfType<AmmoFactoryData>().FirstOrDefault()?.Ammo?.Thumbnail ?? pack.Sprite
            : null;
        _picture.Active = _picture.Picture != null;
    }

    private void ShowContents(PackItemData.Item item, LocalProfile profile)
    {
        // These categories show their sum in large figures, so ShowContent gets this flag to leave
        // the same money out of the lines.
        var isCurrency = item.Category is PackItemData.PackCategory.HardCurrency or PackItemData.PackCategory.SoftCurrency
            or PackItemData.PackCategory.DailyHardCurrency;
        _title.Text = item.OriginalTitle;
        _terms.Active = CostsVideo;
        if (CostsVideo)
            _terms.Text = Texts.OneEvery.GetLocalized($"{item.Data.CycleDuration.TotalHours:0}");
        _amount.Active = isCurrency;
        _plainAmount.Show("");
        _lines.Clear();
        _days.Text = "";
        _ribbon.Text = item.Type == PackItemData.PackType.Popular ? Texts.Popular
            : item.Type == PackItemData.PackType.Daily ? Texts.OnlyToday
            : "";
        if (isCurrency)
        {
            // Gold decides when a pack brings both, and silver is the fallback.
            var isGold = item.HardCurrencyReward > 0;
            var plain = isGold ? item.HardCurrencyReward : item.SoftCurrencyReward;
            var rates = Store.GetRates(item, App.Store.GetSellingCurrency(item));
            var rate = isGold ? rates.Gold : rates.Silver;
            (_amount.Icon, _amount.Value) =
                (Amount.GetIcon(isGold ? Store.Currency.Hard : Store.Currency.Soft), (long)Math.Round(plain * rate));
            // For example, 1000 gold at a rate of 1.2 gives an amount of 1200, a ribbon with 20
            // and a plain amount of 1,000. At a rate of 1 the plain amount stays hidden behind the
            // empty text set above.
            if (rate > 1)
            {
                // The bonus for the first payment applies only once, so the card says so.
                var isOnce = item.Data.IsDoubledForNonPayers && !profile.Paying && App.Store.GetSellingCurrency(item) == Store.Currency.Iap;
                _ribbon.Text = (isOnce ? Texts.ExtraOnce : Texts.Extra).GetLocalized($"{(rate - 1) * 100:0}");
                _plainAmount.Show($"{plain:N0}");
            }
            if (IntegralShopManager.CountCoinsOf(Item) is > 0 and var coins && IntegralShopManager.Coin is { } coin)
                AddLine(coin.Thumbnail, $"+{coins:N0}", coin.Title);
        }
        foreach (var content in item.Data.ClaimablesFactories)
            ShowContent(content, isCurrency, profile);
        // VIP points are calculated from the reduced price, so they are those of the discounted item.
        if (Item.VipPointsReward > 0)
            AddLine(Icons.Get("vip"), $"+{Item.VipPointsReward:N0}", Texts.VipPoints.GetLocalized($"{Item.VipPointsReward}"));
        if (Item.ScoreReward > 0)
            AddLine(Icons.Get("scores"), $"+{Item.ScoreReward:N0}", Texts.Score);
        // The model's margins depend on the number of lines, the day count and whether amount and
        // terms are visible, so the fit waits until these are set.
        MakeRoom();
    }

    private void ShowContent(ClaimableFactoryData content, bool isCurrency, LocalProfile profile)
    {
        switch (content)
        {
            case ChestFactoryData { ChestData: { } crate }:
                // The ribbon holds one text, so the bonus replaces Popular or OnlyToday set before
                // the contents.
                if (Item.Category == PackItemData.PackCategory.ChestPack && App.ActivityData.IsDoubleActivity(DoubleActivityType.Chest))
                    _ribbon.Text = Texts.Extra.GetLocalized("100");
                // Legendary cards take precedence: with 2 legendary and 10 rare ones promised, the
                // words mention only the 2.
                var (rare, legendary) = CrateFacts.FindPromised(crate);
                AddLine(_cards, $"{crate.NCards:N0}", legendary > 0 ? Texts.CardsLegendary.GetLocalized($"{legendary}", $"{crate.NCards}")
                    : rare > 0 ? Texts.CardsRare.GetLocalized($"{rare}", $"{crate.NCards}") : Texts.Cards.GetLocalized($"{crate.NCards}"));
                if (CrateFacts.FindTokens(crate) is ({ } token, > 0 and var tokens))
                    AddLine(token.Thumbnail, $"{tokens:N0}", token.Title);
                // Small cards leave out the ranges of silver and gold.
                if (!IsLarge)
                    break;
                AddLine(Icons.Get("silver"), $"{crate.SoftReward.Min:N0} – {crate.SoftReward.Max:N0}", Texts.Silver);
                AddLine(Icons.Get("gold"), $"{crate.HardReward.Min:N0} – {crate.HardReward.Max:N0}", Texts.Gold);
                break;
            case VipFactoryData vip:
                var days = $"{vip.VipChange.Duration.TotalDays:0}";
                // A bundle has its days only in the line below, not as a large number over the
                // picture.
                _days.Text = Item.Category == PackItemData.PackCategory.Bundle ? "" : days;
                AddLine(Icons.Get("time"), days, Texts.DaysOfVip.GetLocalized(days));
                if (Item.Category == PackItemData.PackCategory.Bundle)
                    break;
                // Multipliers include the base pay or speed, so 1.5 is shown as a gain of 0.5.
                AddLine(Icons.Get("silver"), $"+{Wording.Percent(profile.VipLevel.BattleRewardMultiplier - 1)}", Texts.VipPay);
                AddLine(new("places/upgrade"), $"+{Wording.Percent(profile.VipLevel.UpgradeSpeedMultiplier - 1)}", Texts.VipBuilds);
                AddLine(new("chests/gold-crate"), $"+{Wording.Percent(profile.VipLevel.ChestSpeedMultiplier - 1)}", Texts.VipCrates);
                // VIP unlocks these modes.
                if (LevelListWindow.GetOffered().Count(static mode => !mode.Unlocked) is > 0 and var modes)
                    AddLine(Icons.Get("scope"), $"+{modes}", Texts.VipModes.GetLocalized($"{modes}"));
                break;
            // Already included in the line for VIP points.
            case VipPointsFactoryData:
                break;
            case AmmoFactoryData { Ammo: { } ammo } pack:
                _newShells = NewShells.IsNew(ammo) ? ammo : null;
                if (_newShells != null)
                    _ribbon.Text = Texts.New;
                // A running bonus replaces the New text, but _newShells stays set, so the shells
                // still get marked as seen. A pack of 50 then reads +100.
                var isDoubled = App.ActivityData.IsDoubleActivity(DoubleActivityType.Ammo);
                if (isDoubled)
                    _ribbon.Text = Texts.Extra.GetLocalized("100");
                AddLine(
                    ammo.Thumbnail,
                    $"+{(isDoubled ? 2 : 1) * pack.Amount}",
                    Texts.YouHave.GetLocalized($"{profile.Inventory.GetAmount(ammo.CreateItem())}", $"{ammo.Limit}"));
                break;
            // Also catches crates and shells whose data is null, because their own cases require
            // it. Money comes here only when the card has no large amount for it.
            case not CurrencyFactoryData:
            case CurrencyFactoryData when !isCurrency:
                foreach (var (picture, amount, word) in PackContents.Of(content))
                    AddLine(picture, amount, word);
                break;
        }
    }

    private void AddLine(Picture? icon, string number, string words) => _lines.Add().Show(icon, number, words);

    private void ShowPrice(PackItemData.Item original)
    {
        // Uses the reduced item, whose currency may differ from the original's. The order of
        // checks matters: a video hides any price, and a free pack shows the original price only
        // if Item was replaced.
        _currency = App.Store.GetSellingCurrency(Item);
        if (CostsVideo)
            _buy.ShowOther("video", Texts.WatchAVideo);
        else if (_currency == Store.Currency.FreeIap)
            _buy.ShowMoney(Texts.Free, Item == original ? "" : App.Store.GetPrice(original.StoreInfo.IapId));
        else if (Item != original)
            OfferPrice.Of(Item, original).Show(_buy);
        else
            _buy.ShowPriceOf(Item);
        // Set in both cases, since a large card may pass from a gold price to another currency.
        if (IsLarge)
            _buy.Style = _currency == Store.Currency.Hard ? Look.Premium : Look.Main;
    }

    /// <summary>Adds the discount to what the ribbon says.</summary>
    private void ShowSaving(float part)
    {
        if (part <= 0)
            return;
        // Read before ShowDiscount changes the ribbon, then put back after the discount, separated
        // by a dot.
        var praise = _ribbon.Text;
        _ribbon.ShowDiscount(part);
        if (praise.Length > 0)
            _ribbon.Text += $" · {praise}";
    }

    /// <summary>Shows when the pack is available again. Parts of a set are shown as owned after the purchase, and so is a running
    /// subscription.</summary>
    private void ShowTimes()
    {
        // A null time means that the pack can be bought now.
        var (next, isPart) = (StoreWindow.GetNextTime(Item), Item.Category == PackItemData.PackCategory.Bundle);
        var isThere = next == null;
        // Only a subscription sold for real money can be running; it blocks the button even when
        // no waiting time is set.
        var isRunning = _currency == Store.Currency.Iap && Item.StoreInfo.IapId is { Type: IapId.IapType.Subscription } product
            && Iap.HasProduct(product.ToString());
        _buy.Interactable = isThere && !isRunning;
        if ((isPart && !isThere) || isRunning)
            _buy.Note = Texts.IsYours;
        else if (!isThere)
            // The countdown takes the price's place, and may be narrower.
            _buy.Note = "";
        // A bought part of a set gets no countdown and stays opaque, as its note says that it is
        // owned. Other waiting packs count down and fade.
        _again.Until = isPart ? null : next;
        _model.Alpha = _picture.Alpha = isThere || isPart ? 1 : 0.4f;
    }

    /// <summary>
    /// Has no yield, so it isn't an iterator: pack and currency are read when Buy is called, not at
    /// the routine's first step.
    /// </summary>
    private IEnumerator Buy()
    {
        // The card may show another pack by the end of the video.
        var (item, currency) = (Item, _currency);
        return StoreWindow.Sell(item, () => Purchase(item, currency));
    }

    private Task<Store.Order> Purchase(
        PackItemData.Item item, Store.Currency currency) => App.Store.Purchase(item, "Store", currency).Then(order =>
    {
        // The card may be destroyed while the payment runs; then there is no animation and Bought
        // isn't raised.
        if (!this.Exists())
            return;
        if (_amount.Icon is { } icon && _amount.Active && item.Type != PackItemData.PackType.Ad)
            FlyingGain.Show(_model, icon, 12);
        Bought.Raise(order);
    });
}
