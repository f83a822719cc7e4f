/*
 * Shows a card for each special ammunition type the player has equipped, with the pack that
 * refills it. Setup rebuilds the cards for a tank, and Refresh updates their amounts. A press on a
 * card goes through OnPackPurchaseRequest to TryPurchasePack, and the outcome comes back through
 * the confirmation or failure method, which finds the card by its pack. _listItem links cards and
 * packs for all of these steps.
 */
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.View.Hud.Scores;

/// <summary>Ammunition on the respawn screen, with packs to refill it.</summary>
public sealed class ScoreScreenAmmoSelector : Widget
{
    /// <summary>
    /// The pack is null when none is on offer; the card then only shows the amount.
    /// </summary>
    private readonly Dictionary<AmmoCardItem, PackItemData.Item?> _listItem = [];
    private readonly QuickMessageFeedback _quickMessageFeedback = new();
    private TankController? _controller;

    /// <summary>Called to buy a pack.</summary>
    public Action<PackItemData>? TryPurchasePack { get; set; }

    public IReadOnlyCollection<AmmoCardItem> Cards => _listItem.Keys;

    public void Setup(TankController tank)
    {
        _controller = tank;
        // The tank is stored before this check, but cards are left as they are until the
        // ammunition tutorial is done.
        if (App.UserProfile is not { AmmoTutorialDone: true } player)
            return;
        // The card objects are children of this widget, so clearing the dictionary alone would
        // leave them on the screen.
        foreach (var card in _listItem.Keys)
            card.Object.Destroy();
        _listItem.Clear();
        foreach (var item in player.EquippedAmmoDatas ?? [])
        {
            // Standard ammunition and empty slots get no card.
            if (item is { Data.Standard: false })
                AddCard(item.Data);
        }
    }

    public void Refresh()
    {
        foreach (var card in _listItem.Keys)
            card.Refresh(AmountOf(card.Data!));
    }

    public void OnPackPurchaseRequest(AmmoData ammo)
    {
        // Without a match this yields a default pair, whose card and pack are both null.
        var (card, pack) = _listItem.LastOrDefault(c => c.Key.Data!.UniqueId == ammo.UniqueId);
        if (card == null || pack == null)
            return;
        // Blocks further presses before the request goes out.
        card.Interactable = false;
        TryPurchasePack?.Invoke(pack.Data);
    }

    public void OnPackPurchaseConfirmation(PackItemData pack)
    {
        // A pack that no card offers is ignored.
        if (FindCard(pack) is not { } card)
            return;
        card.Interactable = false;
        _quickMessageFeedback.ShowMessage($"x{card.PackageBulletAmmount}", card.Object);
    }

    public void OnPackPurchaseFail(PackItemData pack) => FindCard(pack)?.Interactable = false;

    protected override void Build()
    {
        Components.Add(new HorizontalLayout { Spacing = 12 });
        Components.Add(_quickMessageFeedback);
    }

    /// <summary>
    /// Compares ids, since AddCard stores items created from the packs. Gives null when nothing
    /// matches.
    /// </summary>
    private AmmoCardItem? FindCard(PackItemData pack) => _listItem.FirstOrDefault(c => c.Value?.Data.UniqueId == pack.UniqueId).Key;

    private void AddCard(AmmoData ammo)
    {
        var card = new AmmoCardItem { OnSelected = OnPackPurchaseRequest };
        card.SetUp(ammo, AmountOf(ammo));
        var (pack, amount) = FindOffer(ammo);
        // Without an offer both price and amount are 0.
        card.SetUp(pack?.StoreInfo.HardCurrency.Value ?? 0, amount);
        _listItem.Add(card, pack);
        Object.AddChild(card.Object);
    }

    /// <summary>Finds the pack that is sold during battles and contains this ammunition; the last one if there are several.</summary>
    private static (PackItemData.Item? Pack, int Amount) FindOffer(AmmoData ammo)
    {
        // During a discount only the discounted packs are searched, not the regular ones as well.
        var category = App.ActivityData.IsDiscountActiveByCategory(PackItemData.PackCategory.Ammo)
            ? PackItemData.PackCategory.AmmoDiscount
            : PackItemData.PackCategory.Ammo;
        var offer = ((PackItemData.Item?)null, 0);
        foreach (var pack in App.Packs)
        {
            if (!pack.InGamePurchase || pack.Category != category)
                continue;
            foreach (var factory in pack.ClaimablesFactories.OfType<AmmoFactoryData>())
            {
                if (factory.Ammo?.UniqueId == ammo.UniqueId)
                    offer = (pack.CreatePackItem(), factory.Amount);
            }
        }
        return offer;
    }

    /// <summary>
    /// Counts as 0 while there is no tank or profile.
    /// </summary>
    private int AmountOf(AmmoData ammo) => _controller?.UserProfile?.GetAmmoAmount(ammo) ?? 0;
}
