using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Career.Windows;

/// <summary>Results of a league's week: the new league, the player's place and the prizes.</summary>
public sealed partial class LeagueResetPopUp : Window
{
    /// <summary>The place counts down from this number.</summary>
    private const int FarPlace = 1999;

    private int _previousLeguePosition;

    /// <summary>Gold won in this and earlier weeks. The account already includes it; the counter shows it when the window closes.</summary>
    private int _diamondsReward;

    public static int GoldFor(int place) => App.TournamentRewards.Where(prize => prize.IsFor(place)).Sum(static prize => prize.HCReward);

    /// <summary>The score is null when the result couldn't be fetched. <paramref name="isOlder"/> is true for a week before the last one.
    /// <paramref name="earlierGold"/> was won in weeks before that.</summary>
    public void Setup(int previousLeaguePos, int? previousLeagueScore, bool isOlder = false, int earlierGold = 0)
    {
        _previousLeguePosition = previousLeagueScore > 0 ? previousLeaguePos : 0;
        if (App.UserProfile is not { } profile)
            return;
        ShowLeague(profile.PreviousLeague, profile.League);
        var prizes = previousLeagueScore > 0 ? App.TournamentRewards.Where(prize => prize.IsFor(previousLeaguePos)).ToList() : [];
        _diamondsReward = earlierGold + prizes.Sum(static prize => prize.HCReward);
        ShowReport(previousLeagueScore, prizes, earlierGold, isOlder ? Texts.LastWeekFought : Texts.LastWeek);
    }

    public override void Show()
    {
        base.Show();
        // After a restart some of the gold may already be spent.
        Host.Get<Wallet>().GoldOnItsWay = Math.Clamp(App.UserProfile?.HardCurrency ?? 0, 0, _diamondsReward);
        Celebrate();
    }

    public override void Dismiss()
    {
        if (Host.Get<Wallet>() is { GoldOnItsWay: > 0 } wallet)
        {
            wallet.GoldOnItsWay = 0;
            FlyingGain.Show(_prizes, Icons.Get("gold"));
        }
        base.Dismiss();
    }

    /// <summary>Shows the whole gold again, also when a battle closes the menus before the prize has flown to its counter.</summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        Host.Get<Wallet>().GoldOnItsWay = 0;
    }
}
