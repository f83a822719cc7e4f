/*
 * Implements Store.IClerk with popups and windows, and keeps no state between calls. Ask returns
 * the player's choice through a callback, and ShowUntilEnd backs it with a routine, so that a
 * popup that vanishes counts as a refusal. The other methods show progress, rewards and opened
 * crates, and choose the window by what was received.
 */
using System.Collections;
using Duskroll.Crates.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shop.Windows;

/// <summary>Shows the store's questions and results: confirmation of purchases, progress and contents.</summary>
public sealed class StoreClerk : Store.IClerk
{
    public void Confirm(Store.Order order)
    {
        // An order can succeed without a window when ShowReward is false, and a failed one gets a
        // message here only if payments are unavailable.
        if (!order.IsFaulted && order.ShowReward)
            RewardsWindow.Open(order.Buyable);
        if (order.IsFaulted && !App.Store.CanMakePayments)
            PopUp.Build().WithOk(Texts.NoPaymentsTitle, Texts.NoPayments, null).Show();
    }

    public void ShowProgress(LocalizationKey words, float seconds = 0)
    {
        if (seconds > 0)
            Processing.Current.Hide(words, seconds);
        else
            Processing.Current.Show(words);
    }

    public void ShowContents(IReadOnlyList<ChestRewards> opened, bool isDoubled = false)
    {
        ChestOpeningView.Open(opened);
        if (isDoubled)
            App.ScreenManager?.Take<ChestOpeningView>().PromiseFreeCrate();
    }

    public void ShowGift(Email.Annex gift, List<ChestRewards> opened)
    {
        // A gift of crates alone goes straight to their opening; a single item of another kind is
        // enough for the rewards window.
        if (BundleItem.Of(gift).Any(static item => item.Kind != RewardKind.Crate))
            RewardsWindow.OpenGranted(gift, opened);
        else
            ShowContents(opened);
    }

    public void HandOut(List<ChestRewards> opened) => ClanWarClaimRewardPopUp.Open(new() { rewards = opened }, owner: null);

    public void Ask(string thing, LocalizationKey? content, IReadOnlyList<Store.Cost> costs, Action<bool> answered)
    {
        var elements = new List<PopupDataElement>();
        foreach (var cost in costs)
        {
            elements.Add(new PopUpImgElement(cost.Currency, cost.Icon));
            // The amount is passed as a function, so the label can follow a cost that changes
            // while the popup is open.
            elements.Add(new PopUpDynamicLabel(() => cost.Amount().ToString("N0")));
        }
        // Shows the old price beside a single reduced one.
        var style = PopUpButtonData.StyleType.OK;
        // The pattern needs exactly one cost with an old price; with two costs, neither old price
        // appears.
        if (costs is [{ Before: { } before }])
        {
            elements.Add(new PopUpImgElement(costs[0].Currency, costs[0].Icon));
            elements.Add(new PopUpStaticLabel($"{before:N0}"));
            style = PopUpButtonData.StyleType.Activity;
        }
        var texts = App.CommonLocalizedTexts;
        var isAnswered = false;
        var popUp = PopUp.Build().WithConfirmation(
            thing.Length > 0 ? texts.PurchaseNamedTitle.GetLocalized(thing) : texts.PurchaseConfirmationTitle,
            content ?? texts.PurchaseConfirmationContent,
            new PopUpButtonData(style, () => Answer(true), elements), () => Answer(false)).WithProfile();
        ShowUntilEnd(popUp, () => Answer(false));

        // Only the first answer counts.
        void Answer(bool isAgreed)
        {
            // After a click on OK, the routine below still answers false once the popup is gone;
            // the flag keeps that from reaching the caller.
            if (!isAnswered)
                answered(isAgreed);
            isAnswered = true;
        }
    }

    /// <summary>Shows a popup and calls <paramref name="ended"/> when it is gone, also when another screen replaces it, or when a battle
    /// begins, which removes it without closing it.</summary>
    public static void ShowUntilEnd(IPopUpBuilder popUp, Action ended)
    {
        popUp.Show();
        App.Instance.StartRoutine(AwaitEnd());

        IEnumerator AwaitEnd()
        {
            // Exists is tested first, so the wait for a destroyed popup ends without reading its
            // Active.
            yield return Wait.While(() => popUp.PopUp.Exists() && popUp.PopUp.Active);
            ended();
        }
    }
}
