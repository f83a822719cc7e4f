/*
 * Offers up to two packs for sale, each in a nested Offer with its own picture, texts and buy
 * button. Show looks up today's gold pack and the first daily chest pack and passes them to the
 * offers, which hide themselves when their pack can't be bought. Buying goes through the store and
 * then calls Show again, so the panel refreshes itself and disappears when no offer is left.
 */
using Duskroll.Engine.Interface;
using Duskroll.Offers;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry;

/// <summary>Two daily packs that VIPs see in place of the VIP offer: gold for money and a crate for gold. Packs that were bought
/// disappear.</summary>
public sealed class BattleResultPack : Panel
{
    /// <summary>Style of the panels beside the tank, over the picture of the map.</summary>
    internal static readonly PanelStyle Frame = new(Look.Night.Fade(0.94f)) { Cut = Look.CutSmall, Border = 2, BorderColor = Look.Gold };

    private readonly Offer _hardPack = new();
    private readonly Offer _chestPack = new();

    public BattleResultPack() : base(Frame)
    {
        Width = 360;
        Components.Add(new VerticalLayout { Padding = new(24, 20, 24, 24), Spacing = 18 });
        Children =
        [
            new Label(Texts.OnlyToday, Look.Caption with { Color = Look.Gold }) { Height = 26, Wraps = false },
            _hardPack, _chestPack,
        ];
        _hardPack.Buy.Run = () => Buy(_hardPack);
        _chestPack.Buy.Run = () => Buy(_chestPack);
    }

    /// <summary>The gold pack that the server has chosen for today.</summary>
    public static PackItemData? GetHardCurrencyDailyPack() =>
        App.UserProfile?.ActivityLogs?.dailyHardPackState is { } today
            ? App.Packs.FirstOrDefault(pack => pack.UniqueId == today.packId && pack.BaseStoreInfo.IapId != null)
            : null;

    /// <summary>Shows the packs that the player can buy now; returns false when there are none.</summary>
    public bool Show(LocalProfile profile)
    {
        _hardPack.Show(GetHardCurrencyDailyPack(), profile);
        _chestPack.Show(
            App.Packs.FirstOrDefault(
                static pack => pack is { Category: PackItemData.PackCategory.ChestPack, Type: PackItemData.PackType.Daily }),
            profile);
        // Assigns and returns in one step: the panel stays visible while at least one offer does.
        return Active = _hardPack.Active || _chestPack.Active;
    }

    /// <summary>
    /// The pack is asserted as present because Offer.Show hides an offer, and its button with it,
    /// when there is none.
    /// </summary>
    private Task Buy(Offer offer) => App.Store.Purchase(offer.Pack!, "BattleEnd", App.Store.GetSellingCurrency(offer.Pack!)).Then(_ =>
    {
        // The panel may be gone by the time the store answers, and then there is nothing to
        // update.
        if (!this.Exists())
            return;
        // Has to come before Show, which can hide the offer or change the picture that is used
        // here.
        FlyingGain.Show(offer, offer.Picture!, 6);
        Show(App.UserProfile!);
    });

    private sealed class Offer : Widget
    {
        private readonly Image _picture = new() { Anchor = Anchor.TopLeft, Size = new(84), StopsPointer = false };
        private readonly Label _title = new(Look.Strong with { Weight = 700 })
        {
            Anchor = Anchor.TopEdge, Margins = new(98, 6, 0, 0), Height = 32, Wraps = false,
        };
        private readonly Label _amount = new(Look.Note)
        {
            Anchor = Anchor.TopEdge, Margins = new(98, 42, 0, 0), Height = 30, Wraps = false,
        };

        public Offer()
        {
            Height = 164;
            Children = [_picture, _title, _amount, Buy];
        }

        public PriceButton Buy { get; } = new() { Anchor = Anchor.BottomEdge, Margins = default, Height = 68 };

        public PackItemData.Item? Pack { get; private set; }

        public Picture? Picture => _picture.Picture;

        /// <summary>Visible only while the player can buy the pack on this device.</summary>
        public void Show(PackItemData? pack, LocalProfile profile)
        {
            // Stored even when the offer ends up hidden; a null pack clears it, and the currency
            // is then Unknown.
            Pack = pack?.CreatePackItem();
            var currency = Pack == null ? Store.Currency.Unknown : App.Store.GetSellingCurrency(Pack);
            Active = Pack != null && currency != Store.Currency.Unknown && profile.isPackAvailable(Pack, false);
            // A hidden offer keeps its previous picture, texts and price until a later call with a
            // pack that can be bought replaces them.
            if (!Active)
                return;
            (_picture.Picture, _title.Text) = (Pack!.Sprite, Pack.OriginalTitle);
            var amounts = new List<string>();
            // Only the larger of the two currency rewards is listed: 500 and 0 give "+500", and
            // two zeros add nothing.
            if (Math.Max(Pack.HardCurrencyReward, Pack.SoftCurrencyReward) is > 0 and var money)
                amounts.Add($"+{money:N0}");
            if (Pack.ScoreReward > 0)
                amounts.Add($"{Texts.Score} +{Pack.ScoreReward:N0}");
            _amount.Text = string.Join("  ·  ", amounts);
            if (currency == Store.Currency.Iap)
                Buy.ShowMoney(App.Store.GetPrice(Pack.StoreInfo.IapId));
            else
                Buy.ShowPrice(currency, App.Store.GetPrice(Pack));
        }
    }
}
