/*
 * Forwards the tank, refreshes and purchase results to the ammunition selector, and alone decides
 * whether the shells widget around the selector's cards is shown.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Battle.View.Hud.Scores;

/// <summary>Controls the ammunition offers on the respawn screen.</summary>
public sealed class ScoreWindowBottomPanelController(Widget shells, ScoreScreenAmmoSelector ammoSelector) : Component
{
    public void Setup(TankController tank)
    {
        ammoSelector.Setup(tank);
        // False ends the condition at its first test, so the offers start hidden whatever the
        // profile holds. The later call with true counts the selector's cards, so it needs the
        // selector's setup first.
        SetRespawnVisualConfig(false);
    }

    public void Refresh() => ammoSelector.Refresh();

    /// <summary>Ammunition can only be bought in online battles.</summary>
    public void SetRespawnVisualConfig(bool isRespawn) =>
        shells.Active = isRespawn && App.UserProfile is { AmmoTutorialDone: true, UnlockedAmmo: true } && !App.NetworkManager.OfflineMode
            && ammoSelector.Cards.Count > 0;

    [Unused]
    public void OnPackPurchaseRequest(AmmoData ammo) => ammoSelector.OnPackPurchaseRequest(ammo);

    public void OnPackPurchaseConfirmation(PackItemData pack) => ammoSelector.OnPackPurchaseConfirmation(pack);

    public void OnPackPurchaseFail(PackItemData pack) => ammoSelector.OnPackPurchaseFail(pack);
}
