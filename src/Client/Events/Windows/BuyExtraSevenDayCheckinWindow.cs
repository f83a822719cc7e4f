using System.Collections;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Tracking;
using Duskroll.Ui;

namespace Duskroll.Events.Windows;

/// <summary>Sells the extra card of the weekly check-in, which adds a second row of rewards and makes missed days free.</summary>
public sealed class BuyExtraSevenDayCheckinWindow : ExtraRowWindow
{
    public static PackItemData? Pack => App.Packs.FirstOrDefault(
        static pack => pack is { Category: PackItemData.PackCategory.MilitaryPack, Opens: PackItemData.OrderPart.ExtraCard });

    protected override Picture Photo { get; } = new("events/extra-card") { PointsAhead = true };

    protected override void Refresh(LocalProfile profile)
    {
        if (profile.CheckIn is not { extraRewards: { } rewards } calendar || Pack is not { } pack)
            return;
        Describe(Texts.ExtraCard, Texts.ExtraCardNote, Texts.AllDaysOfRow);
        List<Email.Annex> all = [.. rewards, SevenDayCheckIn.FullWeekOf(isExtra: true)];
        // On the last day the whole row can be collected, and so can the reward for a full week.
        var isLastDay = calendar.currentNumber >= SevenDayCheckIn.Days - 1;
        ShowRewards(LocalProfile.SumUp(all), LocalProfile.SumUp(isLastDay ? all : rewards.Take(calendar.currentNumber + 1)));
        BuyButton.ShowPriceOf(pack.CreatePackItem());
        ShowBought(calendar.hasExtraRewards);
    }

    protected override IEnumerator BuyItemTask()
    {
        var item = Pack!.CreatePackItem();
        var order = App.Store.PurchaseUnasked(item, null, App.Store.GetSellingCurrency(item));
        yield return order;
        if (order.IsCancelled)
            yield break;
        order.Rethrow();
        Analytics.SendBuySevenDayCheckinExtraCardThinkingLogEvent();
        yield return App.AskForCheckIn();
        End();
    }
}
