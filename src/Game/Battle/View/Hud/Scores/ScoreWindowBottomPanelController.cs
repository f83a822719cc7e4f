using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Battle.View.Hud.Scores;

/// The strip below a scoreboard: loot and gold, and between two lives the ammo to buy and the way back.
public sealed class ScoreWindowBottomPanelController(
    Widget loot, Widget hardCurrency, Widget respawnButton, ScoreScreenAmmoSelector ammoSelector, Widget[] deactivateWhenNotRespawning) : Component
{
    private readonly Anchor _lootCopy = loot.Anchor;
    private readonly Anchor _hardCurrencyCopy = hardCurrency.Anchor;
    private readonly Anchor _respawnButtonCopy = respawnButton.Anchor;

    public void Setup(TankController tank)
    {
        ammoSelector.Setup(tank);
        SetRespawnVisualConfig(false);
    }

    public void Refresh() => ammoSelector.Refresh();

    public void SetRespawnVisualConfig(bool isRespawn)
    {
        foreach (var item in deactivateWhenNotRespawning)
            item.Active = isRespawn;
        if (!isRespawn)
        {
            loot.Anchor = Centre(loot.Anchor);
            hardCurrency.Anchor = Centre(hardCurrency.Anchor);
            return;
        }
        (loot.Anchor, hardCurrency.Anchor) = (_lootCopy, _hardCurrencyCopy);
        var player = App.UserProfile;
        // Only a room server sells ammo during a battle.
        ammoSelector.Active = player is { AmmoTutorialDone: true, UnlockedAmmo: true } && !App.NetworkManager.OfflineMode;
        respawnButton.Anchor = player is { AmmoTutorialDone: true } ? _respawnButtonCopy : InMiddle(_respawnButtonCopy);

        static Anchor InMiddle(Anchor anchor)
        {
            var half = (anchor.Max.X - anchor.Min.X) / 2;
            // The strip's upper half is the loot's.
            return new(new Vector2(0.5f - half, 0), new Vector2(0.5f + half, 0.54f));
        }
    }

    public void OnPackPurchaseRequest(AmmoData ammo) => ammoSelector.OnPackPurchaseRequest(ammo);

    public void OnPackPurchaseConfirmation(PackItemData pack) => ammoSelector.OnPackPurchaseConfirmation(pack);

    public void OnPackPurchaseFail(PackItemData pack) => ammoSelector.OnPackPurchaseFail(pack);

    /// As far from the strip's lower edge as from its upper one.
    private static Anchor Centre(Anchor anchor) => new(anchor.Min with { Y = 1 - anchor.Max.Y }, anchor.Max);
}
