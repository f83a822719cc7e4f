/*
 * Shows the banner of the running recharge activity, with its end time, period and number of
 * rewards ready to collect. Refresh fills these in from Activities and CumulativePopUp, then asks
 * the server for the player's payments at most once per run.
 */
using Duskroll.Core.Clocks;
using Duskroll.Engine.Interface;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Ui;
using static Duskroll.Shop.PackItemData;

namespace Duskroll.Events.Windows;

/// <summary>Banner for rewards on payments. Hidden where payments aren't possible.</summary>
[HomePart(HomeEdge.Event, 90)]
public sealed class RechargeBanner() : EventBanner("recharge", Texts.Recharge)
{
    public override bool IsThere => Activities.IsAccRechargeActivity && IsForPlayer;

    public override bool IsForPlayer => App.Store.CanMakePayments;

    public override DateTime? Start => ServerDate.Parse(Activities.totalRechargeActivity?.startDate);

    public override string Words => Texts.RechargeWords;

    public override string Verb => Texts.ToTheStore;

    public override Widget MakeSteps() => new CumulativePopUp();

    public override void Refresh(LocalProfile profile)
    {
        // Null while the banner is hidden, so no end time of an absent activity is kept.
        Time.Until = IsThere ? Activities.AccRechargeActivityEndTime : null;
        Badge.Count = CumulativePopUp.CountReady(profile);
        Note = PeriodOf(Activities.totalRechargeActivity);
        FetchOnce();
    }

    public override void GoOn() => StoreWindow.Open(PackCategory.HardCurrency);

    /// <summary>Fetches the payments once a run, because another device may have made some.</summary>
    private static void FetchOnce()
    {
        var state = Host.Current.Get<State>();
        // Leaving here keeps IsFetched false, so a later Refresh tries again once the activity is
        // in time and the server connected.
        if (state.IsFetched || !Activities.IsAccRechargeActivityInTime || !App.IsMetagameConnected)
            return;
        // Set before the request goes out, so that a Refresh during the wait doesn't send a second
        // one.
        state.IsFetched = true;
        App.GetMetagameHandlerClient().GetAccumulativeActivity(logLevelChanged: false);
    }

    /// <summary>State since the start of the game.</summary>
    private sealed class State : IPlayerState
    {
        public bool IsFetched { get; set; }
    }
}
