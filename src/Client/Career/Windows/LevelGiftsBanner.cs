/*
 * Offers the level rewards as a banner while the event is enabled for the player, its activity is
 * on and a gift is still unclaimed. Both GoOn and Open lead to LevelRewardPack, where the gifts
 * are collected.
 */
using Duskroll.Core.Clocks;
using Duskroll.Events.Windows;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Career.Windows;

/// <summary>Banner for the level rewards, until all are collected.</summary>
[HomePart(HomeEdge.Event, 40)]
public sealed class LevelGiftsBanner() : EventBanner("level-gifts", Texts.LevelGifts)
{
    private static readonly TimeSpan _longest = TimeSpan.FromDays(365);

    public override bool IsThere => App.UserProfile is { NewPlayerScoreData.enabled: true } && Activities.IsNewPlayerScoreActivity
        && !LevelRewardController.IsAllRewardsClaimed;

    public override DateTime? Start => ServerDate.Parse(Activities.newPlayerScoreActivity?.startDate);

    public override string Words => Texts.LevelGiftsWords;

    public override string Verb => Texts.SeeTheGifts;

    public override void Refresh(LocalProfile profile)
    {
        Badge.IsOn = LevelRewardController.IsAnyRewardAvalaible;
        Note = profile.PlayerLevel.Title;
        // Only an end that is still ahead and less than 365 days away gets a countdown; one 400
        // days off, already past or missing gives null.
        Time.Until = profile.NewPlayerScoreData?.endDate is { } end && end > App.ServerTime && end - App.ServerTime < _longest ? end : null;
    }

    public override void GoOn() => LevelRewardPack.Open();

    protected override void Open() => GoOn();
}
