/*
 * Builds a pop-up around an order that blocks the wanted purchase. One button claims the blocking
 * order, and a second, offered only when the purchase could follow, claims it and then calls the
 * buy delegate. ShowPopUp puts the dialogue together, and both buttons go through Finish, which
 * reports errors through ShowError.
 */
using Duskroll.Data;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Garage.Windows;

/// <summary>Dialogue for a tank that is busy with another order, which can be finished now, optionally followed by the wanted
/// one.</summary>
public sealed class UpgradeInProgressWindow(
    Func<Store.Order, Task> claim, Func<Task> buy, Store.Order orderWaitingOn, Store.IBuyable wanted)
{
    public void ShowPopUp()
    {
        var isUnderWay = orderWaitingOn.State == Store.OrderState.PendingDelivery;
        // Only an undelivered order has a price for finishing it, so a delivered one leaves this
        // list empty and the buttons show no such cost. The label takes a function, not a fixed
        // text, and a missing cost reads as 0.
        List<PopupDataElement> wait = isUnderWay
            ? [new PopUpImgElement(Store.Currency.Hard), new PopUpDynamicLabel(
                () => $"{Store.GetOrderClaimCost(orderWaitingOn, true) ?? 0:N0}")]
            : [];
        List<PopupDataElement> price =
        [
            new PopUpImgElement(App.Store.GetBestCurrencyForBuyable(wanted)),
            new PopUpStaticLabel($"{App.Store.GetCostForBuyable(wanted):N0}"),
        ];
        var now = new PopUpButtonData(PopUpButtonData.StyleType.OK, () => Finish(null), wait).WithCaption(Texts.FinishNow);
        var both = new PopUpButtonData(
            PopUpButtonData.StyleType.OK, () => Finish(() => buy().OnFinished(ShowError)),
            (List<PopupDataElement>)[.. wait, .. price]).WithCaption(Texts.FinishAndBuy);
        // Missing tech points can't be bought, so the research couldn't follow.
        var canFollow = wanted is not TankData.Item.BuyableTechTreeUpgrade research
            || research.Tank.TotalTechPoints >= App.Store.GetPrice(wanted).Value;
        // The text depends first on the waiting order, then on what is wanted: a delivered order
        // gives ReadyMessage whatever is wanted.
        PopUp.Build()
            .WithTitle(Texts.BusyTitle)
            .WithContent(
                isUnderWay ? wanted is TankData.Item.BuyablePartUpgrade ? Texts.BusyMessage : Texts.ResearchBusy : Texts.ReadyMessage)
            .WithButtons((List<PopUpButtonData>)(canFollow ? [now, both] : [now]))
            .WithCloseButton(new PopUpButtonData())
            .WithProfile()
            .Show();
    }

    private void Finish(Action? then) => claim(orderWaitingOn).OnFinished(ShowError).Then(() => then?.Invoke());

    private static void ShowError(Task done)
    {
        if (Refusals.ShouldShow(done.Exception))
            App.ShowWarningMessage(Refusals.Describe(done.Exception));
    }
}
