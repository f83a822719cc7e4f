/*
 * Presents the player's progress through the levels and lets him collect their gifts. Refresh
 * fills the header, picks the level to present and rebuilds the ladder only when the state in
 * _shown has changed. Pressing a tile either runs GetTargetReward, which claims the gift on the
 * server and opens the rewards window, or calls Choose, which stores the level in _chosen and
 * refreshes.
 */
using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Career.Windows;

/// <summary>All player levels on a line, with what they unlock or reward. The next tank among the rewards is shown above.</summary>
public sealed partial class LevelRewardPack : CareerWindow
{
    /// <summary>
    /// State that the ladder was last built from; null forces a rebuild. When MakeStep comes to
    /// depend on something more, it has to be added here, or the old tiles stay.
    /// </summary>
    private (PlayerLevelData Level, int Claimed, bool IsOpen, int Full)? _shown;
    private PlayerLevelData? _chosen;

    protected override Page Own => Page.Levels;

    protected override string Title => Texts.Levels;

    public static void Open()
    {
        if (App.ScreenManager is { } menus)
            menus.ShowScreen(menus.Take<LevelRewardPack>().Screen);
    }

    public override void Show()
    {
        (_chosen, _shown) = (null, null);
        // The choice and the state are cleared first, so that a refresh from here on starts with
        // the default level and a new ladder.
        base.Show();
    }

    protected override void Refresh(LocalProfile profile)
    {
        base.Refresh(profile);
        var (own, next, (battles, needed)) = (profile.PlayerLevel, profile.NextLevel, profile.LevelBattles);
        // The cast keeps the fraction: 15 of 20 battles give 0.75, where whole numbers would give
        // 0. At the highest level nothing is divided.
        var part = next == null ? 0 : Maths.Clamp01((float)battles / needed);
        (_level.Text, _meter.Value, _meter.Active) = (own.Title, part, next != null);
        _way.Text = next == null ? Texts.HighestLevel : Texts.BattlesToLevel.GetLocalized($"{needed - battles}", $"{next.Level}");
        // The player's choice comes first, then the next level with a tank, then the next level;
        // the own level is left for the highest one.
        ShowGift(profile, _chosen ?? FindNextTank(profile) ?? next ?? own);
        // Counts the reached levels plus the way to the next: index 4 with 15 of 20 battles gives
        // 5.75.
        _levels.Reached = App.PlayerLevels.IndexOf(own) + 1 + part;
        var told = profile.NewPlayerScoreData;
        var full = LevelGifts.All.Count(gift => !profile.HasRoomFor(gift.rewards ?? new()));
        var state = (own, told?.claimedRewards?.Count ?? 0, told is { enabled: true }, full);
        if (_shown == state)
            return;
        _shown = state;
        _levels.Steps = [.. App.PlayerLevels.Select(level => MakeStep(profile, level))];
        // Comes only after a rebuild, so choosing a level, which refreshes as well, doesn't move
        // the ladder.
        _levels.GoToNext();
    }

    /// <summary>Contents of a reward; tanks that the player owns are replaced by their price.</summary>
    private static Email.Annex ContentOf(Metagame.AccRechargeActivityContent gift, LocalProfile profile) =>
        (gift.rewards ?? new()).ForWhoHas(profile);

    /// <summary>The next level that rewards a tank.</summary>
    private static PlayerLevelData? FindNextTank(LocalProfile profile) =>
        App.PlayerLevels.FirstOrDefault(level => level > profile.PlayerLevel && LevelGifts.Of(level)?.rewards is { duroz.Count: > 0 });

    /// <summary>
    /// The claim is checked before the level, so a taken gift isn't offered again. While the event
    /// is off, a reached level with an unclaimed gift isn't Ready: it is Locked with a tank and
    /// Coming without one.
    /// </summary>
    private static RewardTile.Stage StageOf(LocalProfile profile, PlayerLevelData level, Metagame.AccRechargeActivityContent? gift)
    {
        var isReached = profile.PlayerLevel >= level;
        if (gift == null)
            return isReached ? RewardTile.Stage.Open : level == profile.NextLevel ? RewardTile.Stage.Next : RewardTile.Stage.Closed;
        if (LevelRewardController.IsClaimed(profile.NewPlayerScoreData, gift))
            return RewardTile.Stage.Taken;
        return isReached && profile.NewPlayerScoreData is { enabled: true } ? RewardTile.Stage.Ready
            : gift.rewards is { duroz.Count: > 0 } ? RewardTile.Stage.Locked
            : level == profile.NextLevel ? RewardTile.Stage.Next : RewardTile.Stage.Coming;
    }

    private void Choose(PlayerLevelData level)
    {
        _chosen = level;
        Refresh();
    }

    /// <summary>Collects a reward. Nothing changes when the server refuses. Shells wait until the player has room for them.</summary>
    private IEnumerator GetTargetReward(Metagame.AccRechargeActivityContent gift)
    {
        if (App.UserProfile?.HasRoomFor(gift.rewards ?? new()) == false)
        {
            App.ShowErrorMessage(Shop.Texts.NoRoomForMore);
            yield break;
        }
        var claim = App.ClaimLevelGift(gift.target!);
        yield return claim;
        var answer = claim.Demand();
        if (App.UserProfile is { } profile)
            RewardsWindow.Open(ContentOf(gift, profile), answer);
    }
}
