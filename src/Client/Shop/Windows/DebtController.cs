using Duskroll.Players;
using Duskroll.Tracking;
using Duskroll.Ui;

namespace Duskroll.Shop.Windows;

/// <summary>Tells the player once, when the menus open, that he has spent more than he had.</summary>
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
