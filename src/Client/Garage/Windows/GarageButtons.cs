/*
 * Provides the home screen's buttons for the garage and decides what their badges show. A
 * GarageButton passes the shared StoreWarningsController to its subclass's Subscribe once, on
 * creation; from then on, events reach Arrived and CanBuy, which store their value and redraw
 * through ShowAlert. LoadoutButton works without these events: it counts from the profile at each
 * Refresh and compares the result with counts kept in the preferences.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Storage;
using Duskroll.Events;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Tracking;
using Duskroll.Ui;

namespace Duskroll.Garage.Windows;

/// <summary>Button to a section of the garage. Its badge counts finished orders to claim; affordable items are only marked with a discreet
/// arrow.</summary>
public abstract class GarageButton(string icon, string caption) : HomeButton(icon, caption)
{
    /// <summary>
    /// Stays hidden until ShowAlert turns it on, and lets the pointer through so that the corner
    /// still belongs to the button.
    /// </summary>
    private readonly Image _raise = new(Icons.Get("raise"))
    {
        Anchor = Anchor.TopRight, Position = new(-4, -4), Size = new(34), Color = Look.Good, StopsPointer = false, IgnoresLayout = true,
        Active = false,
    };
    /// <summary>
    /// Both values are kept because they arrive in separate events, while ShowAlert needs them
    /// together.
    /// </summary>
    private int _arrived;
    private bool _canBuy;

    protected override void OnCreated()
    {
        Object.AddChild(_raise.Object);
        Subscribe(StoreWarningsController.Current);
    }

    /// <summary>Checks again when the player returns to this screen.</summary>
    protected override void OnEnabled()
    {
        base.OnEnabled();
        StoreWarningsController.Current.OnScreenShown();
    }

    /// <summary>Subscribes to the notifications for this section.</summary>
    protected abstract void Subscribe(StoreWarningsController warnings);

    /// <summary>
    /// The count replaces the previous one, so 0 clears the badge.
    /// </summary>
    protected void Arrived(int count)
    {
        _arrived = count;
        ShowAlert();
    }

    protected void CanBuy(bool canBuy)
    {
        _canBuy = canBuy;
        ShowAlert();
    }

    /// <summary>
    /// Finished orders take precedence: with 2 of them and an affordable item, the badge shows 2
    /// and the arrow is hidden. It appears once the count drops to 0.
    /// </summary>
    private void ShowAlert()
    {
        Alert.Count = _arrived;
        _raise.Active = _canBuy && _arrived == 0;
    }
}

[HomePart(HomeEdge.Bottom, 10)]
public sealed class TanksButton() : GarageButton("tanks", Texts.Tanks)
{
    protected override float Discount => Store.SavingOn(Store.DiscountOffer.Type.Tank);

    protected override void Open(ScreenManager menus) => menus.OpenTanks();

    /// <summary>
    /// Without an equipped tank, the button keeps the icon it has.
    /// </summary>
    protected override void Refresh(LocalProfile profile) => Icon = profile.EquippedTank?.Data.Thumbnail ?? Icon;

    protected override void Subscribe(StoreWarningsController warnings)
    {
        warnings.DurozArrived += Arrived;
        warnings.CanBuyTank += () => CanBuy(true);
        warnings.CantBuyTank += () => CanBuy(false);
    }
}

/// <summary>
/// Discount is 0 without an equipped tank, and a saving on parts must apply to that tank's tier.
/// For finishing at once, the activity holds the share still to be paid, so 0.7 there becomes a
/// saving of 0.3.
/// </summary>
[HomePart(HomeEdge.Bottom, 20)]
public sealed class UpgradeButton() : GarageButton("upgrade", Texts.Upgrade)
{
    /// <summary>A discount on parts has priority over one on finishing at once.</summary>
    protected override float Discount => App.UserProfile?.EquippedTank is not { Tier: var tier } ? 0
        : Store.SavingOn(Store.DiscountOffer.Type.Upgrade, tier) is > 0 and var saving ? saving
        : App.ActivityData.IsHasteReducedFor(App.UserProfile) ? 1 - App.ActivityData.upgradeDiscountActivity!.discount
        : 0;

    protected override void Open(ScreenManager menus) => menus.OpenUpgrades();

    protected override void Subscribe(StoreWarningsController warnings)
    {
        warnings.UpgradesArrived += Arrived;
        // One affordable part is enough for the arrow, whichever it is; only the event that none
        // is affordable removes it.
        warnings.CanBuyUpgrade += _ => CanBuy(true);
        warnings.CantBuyAnyUpgrade += () => CanBuy(false);
    }
}

[HomePart(HomeEdge.Bottom, 30)]
public sealed class PaintButton() : GarageButton("paint", Texts.Paint)
{
    public override bool IsThere => App.UserProfile is { UnlockedCustoms: true };

    protected override float Discount => Store.SavingOn(Store.DiscountOffer.Type.Custom);

    protected override void Open(ScreenManager menus) => menus.OpenCustoms();

    /// <summary>
    /// Nothing calls CanBuy here, so this button never shows the arrow.
    /// </summary>
    protected override void Subscribe(StoreWarningsController warnings) => warnings.CustomsArrived += Arrived;
}

[HomePart(HomeEdge.Bottom, 40)]
public sealed class TechButton() : GarageButton("tech", Texts.Tech)
{
    protected override void Open(ScreenManager menus)
    {
        menus.OpenTechTree();
        // The tree opens without an equipped tank too; only the report needs one.
        if (App.UserProfile?.EquippedTank is { } tank)
            Analytics.ShowTechTree(tank);
    }

    protected override void Subscribe(StoreWarningsController warnings)
    {
        warnings.TechsArrived += Arrived;
        warnings.CanBuyTech += () => CanBuy(true);
        warnings.CantBuyTech += () => CanBuy(false);
    }
}

[HomePart(HomeEdge.Left, 15)]
public sealed class LoadoutButton() : HomeButton("loadout", Texts.Loadout)
{
    /// <summary>The parts of the badge's number: cards for empty slots, and items to use.</summary>
    private (int Cards, int Items) _news;

    private static Preferences Kept => Host.Current.Get<Preferences>();

    /// <summary>Counts that the player has already seen. Stored per player, since several can use this machine.</summary>
    private static (int Forgotten, int Waiting) Seen
    {
        get => (Kept.GetInt(KeyOf("Cards")), Kept.GetInt(KeyOf("Items")));
        set
        {
            Kept.Set(KeyOf("Cards"), value.Forgotten);
            Kept.Set(KeyOf("Items"), value.Waiting);
        }
    }

    protected override void Open(ScreenManager menus)
    {
        // Copied because the field is cleared before the inventory is told what to point out.
        var news = _news;
        Seen = App.UserProfile is { } profile ? Count(profile) : default;
        (_news, Alert.Count) = (default, 0);
        menus.OpenLoadout();
        menus.Inventory.ShowWhatWaits(news.Cards, news.Items > 0);
        Analytics.InventoryOpened();
    }

    /// <summary>Counts unused cards, fuel and paint. The badge stays off for those that the player has already seen.</summary>
    protected override void Refresh(LocalProfile profile)
    {
        var (forgotten, waiting) = Count(profile);
        // Lowers the seen counts when items are used up, so that later ones are noticed. If 5 were
        // seen and 3 remain, 3 is stored; a fourth then exceeds it, and the badge shows all 4, not
        // just the new one.
        var seen = Seen = (Math.Min(Seen.Forgotten, forgotten), Math.Min(Seen.Waiting, waiting));
        _news = (forgotten > seen.Forgotten ? forgotten : 0, waiting > seen.Waiting ? waiting : 0);
        Alert.Count = _news.Cards + _news.Items;
    }

    /// <summary>
    /// Cards count as 0 until power-ups are unlocked, so they can't raise the badge before.
    /// </summary>
    private static (int Forgotten, int Waiting) Count(LocalProfile profile) =>
        (profile.UnlockedPowerUps ? profile.CountForgotten() : 0, profile.ConsumableInventory.Count(profile.CanUse));

    /// <summary>
    /// Needs a loaded profile, and so does each access to Seen.
    /// </summary>
    private static string KeyOf(string kind) => App.UserProfile!.KeyOf($"SeenLoadout{kind}");
}
