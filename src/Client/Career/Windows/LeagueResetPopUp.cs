using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Career.Windows;

/// <summary>How the league's week ended, once: the league that the player is in now, his place, and what it brought.</summary>
public sealed partial class LeagueResetPopUp : Window
{
    /// <summary>From far away the place counts down to his own.</summary>
    private const int FarPlace = 1999;

    private int _previousLeguePosition;

    /// <summary>Gold that was won in that week, and before. It is in the account already, and comes into the purse when this
    /// closes.</summary>
    private int _diamondsReward;

    public static int GoldFor(int place) => App.TournamentRewards.Where(prize => prize.IsFor(place)).Sum(static prize => prize.HCReward);

    /// <summary>An older week than the last one is told as that. Of those before it that he hasn't been told of, he hears what they
    /// brought.</summary>
    public void Setup(int previousLeaguePos, int previousLeagueScore, bool isOlder = false, int earlierGold = 0)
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
        // He may have spent it, when he sees this with a later start.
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

    /// <summary>Who is called into a battle with this open has his gold, too.</summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        Host.Get<Wallet>().GoldOnItsWay = 0;
    }
}
