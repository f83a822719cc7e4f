using Duskroll.Players;
using Duskroll.Tracking;
using Duskroll.Ui;

namespace Duskroll.Shop.Windows;

/// <summary>Shows a message once, when the menus open, if the player's balance is negative.</summary>
public sealed class DebtController : Component
{
    private bool _shown;

    public void Check()
    {
        if (_shown || App.UserProfile is not { HasDebt: true } || App.ScreenManager is not { } manager)
            return;
        Analytics.ShowDebtPopup("ShowPopup");
        manager.EnqueueWindow(manager.Take<DebtPopUpWindow>(), WindowPriority.Low, _ => _shown = true);
    }

    protected override void OnEnabled() => Check();
}
