/*
 * Shows military orders and the windows for their paid extras, with a player who is partway
 * through. The Prepare methods inject a configuration that offers the order and then store the
 * player's matching progress in AllMilitaryMeritData under the order's category. SeasonOrderPage
 * builds on MilitaryOrderPage and adds a second category. Pages prepare this state before the
 * window reads it, mostly in Open.
 */
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Events.Windows;
using Duskroll.LocalServer.Configuration;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server.Configuration;
using Duskroll.Ui;

namespace Duskroll.Gallery.Windows;

/// <summary>An order in its second week: three steps are claimed, two can be.</summary>
public sealed class MilitaryOrderPage : WindowPage<MilitaryOrderWindow>
{
    public override float ShotAfter => 2;

    internal static void Prepare()
    {
        App.InjectMetagame(new ConfigurationDocument(GameData.Current, App.ServerTime).Values);
        PrepareOrder();
    }

    /// <summary>
    /// Rewards lie 70 points apart. With 380 points, five are reached; 70, 140 and 210 are
    /// received, which leaves 280 and 350 to claim. The start ten days ago puts the player in the
    /// second week.
    /// </summary>
    internal static void PrepareOrder()
    {
        App.UserProfile!.AllMilitaryMeritData[0] = new MilitaryMerit
        {
            totalScores = 380, dailyScore = 50, startDate = App.ServerTime.AddDays(-10), endDate = App.ServerTime.AddDays(18),
            receivedRewards = [70, 140, 210], receivedExtraRewards = [], version = "",
        };
    }

    protected override void Open(ScreenManager manager)
    {
        Prepare();
        MilitaryOrderWindow.Open();
    }

    /// <summary>
    /// Empty because Open prepares the state itself and doesn't call Fill.
    /// </summary>
    protected override void Fill(MilitaryOrderWindow window)
    {
    }
}

public sealed class FullPayPage : WindowPage<HighMilitaryWindow>
{
    /// <summary>
    /// The window needs nothing set on itself, only the shared state of the order.
    /// </summary>
    protected override void Fill(HighMilitaryWindow window) => MilitaryOrderPage.Prepare();
}

/// <summary>A season order, whose last rewards require its gear.</summary>
public sealed class SeasonOrderPage : WindowPage<MilitaryOrderWindow>
{
    private const int Season = Activity.MilitaryMeritCategory_1;

    public override string Name => "windows/MilitaryOrderWindow-season";

    public override float ShotAfter => 2;

    /// <summary>
    /// Prepares the ordinary order first, then injects a configuration that also has the season,
    /// and finally stores the player's progress in it.
    /// </summary>
    internal static void Prepare()
    {
        MilitaryOrderPage.Prepare();
        var values = new ConfigurationDocument(GameData.Current, App.ServerTime).Values;
        // The configuration and the player's record share these two dates, so they describe the
        // same season, now in its second week.
        var (start, end) = (App.ServerTime.AddDays(-9), App.ServerTime.AddDays(12));
        // Reuses the first twelve rewards of the ordinary order, so that order must come first in
        // the list.
        values.militaryMerit!.Add(new()
        {
            category = Season,
            contents = [.. values.militaryMerit[0].contents!.Take(12)],
            config = new()
            {
                enabled = true, dailyLimit = 100, gearLimit = 560, convertLimitDays = 3, convertRate = 0.3f,
                startDate = $"{start:yyyy-MM-dd HH:mm:ss}", endDate = $"{end:yyyy-MM-dd HH:mm:ss}",
            },
        });
        App.InjectMetagame(values);
        // The score of 640 is above the gearLimit of 560, and the day's 100 points use up the
        // dailyLimit. Six rewards are received but only five extra ones, so the extra reward at
        // 420 is still open.
        App.UserProfile!.AllMilitaryMeritData[Season] = new MilitaryMerit
        {
            category = Season, totalScores = 640, dailyScore = 100, startDate = start, endDate = end, hasExtraRewards = true, version = "",
            receivedRewards = [70, 140, 210, 280, 350, 420], receivedExtraRewards = [70, 140, 210, 280, 350],
        };
    }

    protected override void Open(ScreenManager manager)
    {
        Prepare();
        MilitaryOrderWindow.ShowIntegralMilitaryView();
    }

    protected override void Fill(MilitaryOrderWindow window)
    {
    }
}

public sealed class SeasonGearPage : WindowPage<HighMilitaryWindow>
{
    public override string Name => "windows/HighMilitaryWindow-gear";

    protected override void Open(ScreenManager manager)
    {
        SeasonOrderPage.Prepare();
        // The category must be the one that Prepare has just added.
        HighMilitaryWindow.Open(Activity.MilitaryMeritCategory_1, isGear: true);
    }

    protected override void Fill(HighMilitaryWindow window)
    {
    }
}
