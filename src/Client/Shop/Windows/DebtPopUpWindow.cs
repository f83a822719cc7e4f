/*
 * Tells the player which currencies are below zero and leads to the store. Build makes both
 * amounts and Refresh shows only the negative ones. Either way out reports its own event.
 */
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shop.Windows;

/// <summary>Shows a negative balance, with a link to the store.</summary>
public sealed class DebtPopUpWindow : ProfileWindow
{
    private Amount _gold = null!;
    private Amount _silver = null!;

    public override void Back()
    {
        Analytics.ShowDebtPopup("ClosePopup");
        base.Back();
    }

    protected override void Refresh(LocalProfile profile)
    {
        (_gold.Value, _gold.Active) = (profile.HardCurrency, profile.HardCurrency < 0);
        (_silver.Value, _silver.Active) = (profile.SoftCurrency, profile.SoftCurrency < 0);
    }

    protected override void Build() => Children =
    [
        new WindowFrame(
            this,
            Texts.DebtTitle,
            new Label(Texts.Debt, Look.Body),
            _gold = new Amount(Store.Currency.Hard, 0, 44),
            _silver = new Amount(Store.Currency.Soft, 0, 44))
        {
            Actions = [new Button(Texts.ToTheStore, Look.Main) { Clicked = OpenStore }],
        },
    ];

    private void OpenStore()
    {
        Analytics.ShowDebtPopup("OpenStore");
        // Calls the base method, because this class's Back would also report "ClosePopup" when the
        // player goes to the store.
        base.Back();
        // Gold debt decides the tab: with −50 gold and −900 silver the store opens for gold.
        Host.Get<Wallet>().GetMore?.Invoke(App.UserProfile is { HardCurrency: < 0 } ? Store.Currency.Hard : Store.Currency.Soft, 0);
    }
}
