/*
 * Shows the career windows for a player whose progress is arranged beforehand. CareerPage puts a
 * configuration and claimed rewards into the App state and then shows the window's screen; its
 * subclasses change the player before calling that Open, or click in the window afterwards. The
 * league result pages instead pass their figures to LeagueResetPopUp.Setup, and the VIP page
 * leaves the opening to the window itself.
 */
using Duskroll.Career.Windows;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Events.Windows;
using Duskroll.LocalServer.Configuration;
using Duskroll.Players;
using Duskroll.Server.Configuration;
using Duskroll.Shell;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Gallery.Windows;

/// <summary>Pages about the player's progress, which replace the home screen.</summary>
public abstract class CareerPage<T> : WindowPage where T : CareerWindow, new()
{
    /// <summary>
    /// RanksPage, for example, gets "windows/RankListWindow". A second page for the same window has
    /// to override this, or both would have the same name.
    /// </summary>
    public override string Name => $"windows/{typeof(T).Name}";

    public override Type Window => typeof(T);

    protected override void Open(ScreenManager manager)
    {
        // Configuration and rewards are set before Take, so the window finds them when it is built
        // and shown. The claimed levels are the strings "1" to "25".
        App.InjectMetagame(new ConfigurationDocument(GameData.Current, App.ServerTime).Values);
        App.UserProfile!.NewPlayerScoreData = new()
        {
            enabled = true, claimedRewards = [.. Enumerable.Range(1, 25).Select(static level => $"{level}")],
        };
        manager.ShowScreen(manager.Take<T>().Screen);
    }
}

public sealed class RanksPage : CareerPage<RankListWindow>;

/// <summary>A former rank, with the most things that one unlocks.</summary>
public sealed class FormerRankPage : CareerPage<RankListWindow>
{
    public override string Name => "windows/RankListWindow-former";

    protected override void Open(ScreenManager manager)
    {
        base.Open(manager);
        // The delay gives the window time to build its tiles. The first tile with any label ending
        // in " +5" is clicked; First throws if there is none.
        manager.After(0.6f, () => manager.Take<RankListWindow>().GetAllBelow<RewardTile>()
            .First(static tile => tile.GetAllBelow<Label>().Any(static label => label.Text.EndsWith(" +5", StringComparison.Ordinal)))
                .Click());
    }
}

public sealed class LevelsPage : CareerPage<LevelRewardPack>;

/// <summary>The first levels, which unlock modes.</summary>
public sealed class FirstLevelsPage : CareerPage<LevelRewardPack>
{
    public override string Name => "windows/LevelRewardPack-first";

    protected override void Open(ScreenManager manager)
    {
        // Levels never decrease, so this needs a new player.
        GameRun.SignIn();
        // Only Battles changes; the other stats of the new player are kept. It must follow SignIn
        // and precede base.Open, which shows the window.
        App.UserProfile!.Stats = App.UserProfile!.Stats with { Battles = 4 };
        base.Open(manager);
    }
}

public sealed class LeaguesPage : CareerPage<LeagueProgressionPopUp>;

/// <summary>The first league, with a new player.</summary>
public sealed class FirstLeaguePage : CareerPage<LeagueProgressionPopUp>
{
    public override string Name => "windows/LeagueProgressionPopUp-first";

    protected override void Open(ScreenManager manager)
    {
        // Signing in comes first because base.Open writes the score rewards into whichever profile
        // is current then.
        GameRun.SignIn();
        base.Open(manager);
    }
}

public sealed class LeagueWeekPage : WindowPage<LeagueResetPopUp>
{
    public override float ShotAfter => 2;

    protected override void Fill(LeagueResetPopUp window) => window.Setup(38, 2140);
}

/// <summary>For a player who didn't take part.</summary>
public sealed class MissedLeagueWeekPage : WindowPage<LeagueResetPopUp>
{
    public override string Name => "windows/LeagueResetPopUp-missed";

    public override float ShotAfter => 2;

    protected override void Fill(LeagueResetPopUp window)
    {
        // With both leagues equal, the player has neither risen nor fallen.
        App.UserProfile!.PreviousLeague = App.UserProfile!.League;
        window.Setup(-1, 0);
    }
}

/// <summary>For a player who has also won before, but hasn't seen that result.</summary>
public sealed class SecondLeagueWeekPage : WindowPage<LeagueResetPopUp>
{
    public override string Name => "windows/LeagueResetPopUp-earlier";

    public override float ShotAfter => 2;

    protected override void Fill(LeagueResetPopUp window) => window.Setup(1, 2140, isOlder: true, earlierGold: 90);
}

/// <summary>For a player who fought, but won nothing.</summary>
public sealed class PoorLeagueWeekPage : WindowPage<LeagueResetPopUp>
{
    public override string Name => "windows/LeagueResetPopUp-without-prize";

    public override float ShotAfter => 2;

    protected override void Fill(LeagueResetPopUp window) => window.Setup(1203, 30);
}

public sealed class VipPage : WindowPage<VipLevelInfoWindow>
{
    /// <summary>
    /// Empty because the Open below leaves everything to VipLevelInfoWindow and doesn't call Fill.
    /// </summary>
    protected override void Fill(VipLevelInfoWindow window)
    {
    }

    protected override void Open(ScreenManager manager) => VipLevelInfoWindow.Open();
}
