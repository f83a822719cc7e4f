using System.Collections;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Tracking;

namespace Duskroll.Crates;

/// <summary>Sells power-up cards for silver: others each day, and each purchase makes the next one dearer.</summary>
public sealed class PowerupShopManager : SyncedManager<PowerupShopManager>
{
    private PowerupShop? _powerupShop;
    private bool _isRenewing;

    /// <summary>Other cards are there.</summary>
    public event Action? OnShopUpdate;

    public bool HasLoaded => _powerupShop != null;

    /// <summary>Whether the player hasn't seen these cards. Nobody asks for it, so it is never true; who sets it marks them as
    /// seen.</summary>
    public bool HasNewCards
    {
        get => false;
        set => _powerupShop?.isNew = value;
    }

    public DateTime? UpdateDate => _powerupShop?.updateDate;

    public TimeSpan RemainingTime => _powerupShop is { } shop ? shop.updateDate - App.ServerTime : default;

    /// <summary>What is sold today, as far as the game knows it.</summary>
    public IEnumerable<PowerUpCardData.Item> Items => (_powerupShop?.shop?.powerups ?? []).Select(
        static entry => GameData.Current.Cards.Get(entry.id)?.CreateItem()).OfType<PowerUpCardData.Item>();

    private static PowerUpShopData Rules => GameData.Current.PowerUpShop;

    public PowerupShopItem? GetEntry(UniqueId id) => _powerupShop?.shop?.powerups?.Find(entry => entry.id == id);

    public int GetTimesBought(PowerUpCardData.Item item) => GetEntry(item.UniqueId)?.timesBought ?? int.MaxValue;

    public int GetMaxBuyAmount(PowerUpCardData.Item item) =>
        GetEntry(item.UniqueId) is { } entry ? Rules.FindByRarity(entry.rarity ?? "").buyLimitation : int.MaxValue;

    /// <summary>The price in silver; out of reach for a card that the shop doesn't offer.</summary>
    public int GetPrice(PowerUpCardData.Item item) => GetEntry(item.UniqueId) is { } entry
        ? Rules.GetPrice(entry.rarity ?? "", entry.timesBought, App.UserProfile?.MaxTankTier)
        : int.MaxValue;

    /// <summary>Pays and hands over at once, and tells the server, whose refusal brings a fresh profile.</summary>
    public void Buy(PowerUpCardData.Item item)
    {
        if (GetEntry(item.UniqueId) is not { } entry || App.UserProfile is not { } profile || entry.timesBought >= GetMaxBuyAmount(item))
            return;
        var cost = item.StoreInfo.SoftCurrency.Value;
        if (cost > profile.SoftCurrency)
            return;
        App.GetMetagameHandlerClient().BuyPowerup(item.UniqueId).OnFinished((Task told) =>
        {
            if (told.Valid)
            {
                Analytics.BoughtPowerup(entry.name ?? "", cost, entry.rarity ?? "", entry.tier, entry.timesBought);
                return;
            }
            Log.Warning("The server sold no card");
            App.ResyncServer();
            Sync(force: true);
        });
        profile.SoftCurrency -= cost;
        profile.Inventory.Add(item, 1, false);
        entry.timesBought++;
        profile.Touch();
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

    /// <summary>The questions of one try are enough; the next come with the next visit at home.</summary>
    protected override void Synced() => _isRenewing = false;

    protected override void OnFrame()
    {
        if (_isRenewing || !HasLoaded || RemainingTime > TimeSpan.Zero)
            return;
        _isRenewing = true;
        After(1, () => Sync(force: true));
    }
}
