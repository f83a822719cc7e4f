using System.Collections;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Tracking;

namespace Duskroll.Crates;

/// <summary>The card shop, which sells daily changing cards for silver. The price of a card rises with each purchase.</summary>
public sealed class PowerupShopManager : SyncedManager<PowerupShopManager>
{
    private PowerupShop? _powerupShop;
    private bool _isRenewing;

    /// <summary>Raised when the shop's cards have changed.</summary>
    public event Action? OnShopUpdate;

    public bool HasLoaded => _powerupShop != null;

    /// <summary>Always false, since new cards are never announced; setting it marks them as seen.</summary>
    public bool HasNewCards
    {
        get => false;
        set => _powerupShop?.isNew = value;
    }

    public DateTime? UpdateDate => _powerupShop?.updateDate;

    public TimeSpan RemainingTime => _powerupShop is { } shop ? shop.updateDate - App.ServerTime : default;

    /// <summary>Today's cards, without those unknown to the game's data.</summary>
    public IEnumerable<PowerUpCardData.Item> Items => (_powerupShop?.shop?.powerups ?? []).Select(
        static entry => GameData.Current.Cards.Get(entry.id)?.CreateItem()).OfType<PowerUpCardData.Item>();

    private static PowerUpShopData Rules => GameData.Current.PowerUpShop;

    public PowerupShopItem? GetEntry(UniqueId id) => _powerupShop?.shop?.powerups?.Find(entry => entry.id == id);

    public int GetTimesBought(PowerUpCardData.Item item) => GetEntry(item.UniqueId)?.timesBought ?? int.MaxValue;

    public int GetMaxBuyAmount(PowerUpCardData.Item item) =>
        GetEntry(item.UniqueId) is { } entry ? Rules.FindByRarity(entry.rarity ?? "").buyLimitation : int.MaxValue;

    /// <summary>True when the player can buy this card today.</summary>
    public bool Sells(PowerUpCardData.Item item) => GetTimesBought(item) < GetMaxBuyAmount(item);

    /// <summary>Price in silver; <see cref="int.MaxValue"/> for a card that isn't sold.</summary>
    public int GetPrice(PowerUpCardData.Item item) => GetEntry(item.UniqueId) is { } entry
        ? Rules.GetPrice(entry.rarity ?? "", entry.timesBought, App.UserProfile?.MaxTankTier)
        : int.MaxValue;

    /// <summary>Optimistic update: pays and grants the card at once. A refusal by the server reloads the profile. Returns the request, or
    /// null when the card can't be bought.</summary>
    public Task? Buy(PowerUpCardData.Item item)
    {
        if (GetEntry(item.UniqueId) is not { } entry || App.UserProfile is not { } profile || !Sells(item))
            return null;
        var cost = item.StoreInfo.SoftCurrency.Value;
        if (cost > profile.SoftCurrency)
            return null;
        var request = App.GetMetagameHandlerClient().BuyPowerup(item.UniqueId).OnFinished((Task told) =>
        {
            if (told.Valid)
            {
                Analytics.BoughtPowerup(entry.name ?? "", cost, entry.rarity ?? "", entry.tier, entry.timesBought);
                return;
            }
            Log.Warning($"Buying a card failed: {item.UniqueId}");
            App.ResyncServer();
            Sync(force: true);
        });
        profile.SoftCurrency -= cost;
        profile.Inventory.Add(item, 1, false);
        entry.timesBought++;
        profile.Touch();
        return request;
    }

    protected override IEnumerator Fetch()
    {
        var request = App.GetMetagameHandlerClient().GetPowerupShop();
        yield return request;
        if (request.Outcome is { } told)
        {
            _powerupShop = told;
            OnShopUpdate?.Invoke();
            Analytics.GotNewPowerupShop();
        }
        yield return request.Valid;
    }

    /// <summary>If all attempts have failed, new ones begin a second later.</summary>
    protected override void Synced() => _isRenewing = false;

    protected override void OnFrame()
    {
        if (_isRenewing || !HasLoaded || RemainingTime > TimeSpan.Zero)
            return;
        _isRenewing = true;
        After(1, () => Sync(force: true));
    }
}
