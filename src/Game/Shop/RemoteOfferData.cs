using Duskroll.Core.Assets;
using Duskroll.Players.Records;

namespace Duskroll.Shop;

/// <summary>A special offer of a pack, defined by the server, with its own button and window.</summary>
public sealed class RemoteOfferData : BuyablePackData
{
    private LocalizationKey? _offerTitle;
    private UniqueId _offerUniqueId;

    public override UniqueId UniqueId => _offerUniqueId;

    public override string Title => _offerTitle?.GetLocalized() ?? "";

    public DateTime Start { get; private set; }

    public DateTime End { get; private set; }

    /// <summary>Maximum number of purchases by a player.</summary>
    public int MaxUses { get; private set; }

    /// <summary>The stock that is shown to players.</summary>
    public int TotalQuantity { get; private set; }

    /// <summary>Sort order: the lowest comes first.</summary>
    public int Priority { get; private set; }

    public ObjectTemplateId? ButtonPrefab { get; private set; }

    public ObjectTemplateId? PopUpPrefab { get; private set; }

    public string? DisplayName { get; private set; }

    /// <summary>True when the window may open automatically.</summary>
    public bool AutoShow { get; private set; }

    /// <summary>Number of times that the player has seen the offer.</summary>
    public int Views { get; set; }

    public Metagame.Pack? Pack { get; private set; }

    /// <summary>Assets to download in advance. The window's assets are loaded when it opens.</summary>
    [Unused]
    public IEnumerable<ObjectTemplateId?> AssetsToDownload => [ButtonPrefab];

    public void Initialize(
        string? name, UniqueId uniqueId, DateTime start, DateTime end, int maxUses, int totalQuantity, int priority,
        ObjectTemplateId? buttonPrefab, ObjectTemplateId? popUpPrefab, LocalizationKey? title, string? displayName, bool autoShow,
        int views, Metagame.Pack? pack)
    {
        Name = string.IsNullOrEmpty(name) ? "RemoteOffer" : name;
        _offerUniqueId = uniqueId;
        _offerTitle = title;
        (Start, End) = (start, end);
        (MaxUses, TotalQuantity, Priority, Views) = (maxUses, totalQuantity, priority, views);
        (ButtonPrefab, PopUpPrefab) = (buttonPrefab, popUpPrefab);
        (DisplayName, AutoShow, Pack) = (displayName, autoShow, pack);
    }

    public override BuyablePackData.Item CreateItem() => CreateRemoteOfferItem();

    public Item CreateRemoteOfferItem() => new(this);

    public new sealed class Item(RemoteOfferData data) : BuyablePackData.Item(data), Store.IBuyableDateRange, Store.IBuyableLimit
    {
        public new RemoteOfferData Data { get; } = data;

        public DateTime? Start => Data.Start;

        public DateTime? End => Data.End;

        public UniqueId PurchaseId => Data.UniqueId;

        public int MaxPurchases => Data.MaxUses;

        /// <summary>Shared by all items of the offer.</summary>
        public int Views
        {
            get => Data.Views;
            set => Data.Views = value;
        }

        public bool Seen => Views > 0;

        public int TotalQuantity => Data.TotalQuantity;

        public int Priority => Data.Priority;

        public ObjectTemplateId? ButtonPrefab => Data.ButtonPrefab;

        public ObjectTemplateId? PopUpPrefab => Data.PopUpPrefab;

        public string? DisplayName => Data.DisplayName;

        public bool AutoShow => Data.AutoShow;

        public Metagame.Pack? Pack => Data.Pack;
    }
}
