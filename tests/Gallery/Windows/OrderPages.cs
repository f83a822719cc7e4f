using Duskroll.Data;
using Duskroll.Events.Windows;
using Duskroll.LocalServer.Configuration;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server.Configuration;
using Duskroll.Ui;

namespace Duskroll.Gallery.Windows;

/// A military order in its second week: three steps are collected, and two wait.
public sealed class MilitaryOrderPage : WindowPage<MilitaryOrderWindow>
{
    public override float ShotAfter => 2;

    internal static void Prepare()
    {
        App.InjectMetagame(new ConfigurationDocument(GameData.Current, App.ServerTime).Values);
        App.UserProfile!.AllMilitaryMeritData[0] = new MilitaryMerit
        {
            totalScores = 380, dailyScore = 50, startDate = App.ServerTime.AddDays(-10), endDate = App.ServerTime.AddDays(18), receivedRewards = [70, 140, 210], receivedExtraRewards = [], version = "",
        };
    }

    protected override void Open(ScreenManager manager)
    {
        Prepare();
        MilitaryOrderWindow.Open();
    }

    protected override void Fill(MilitaryOrderWindow window)
    {
    }
}

public sealed class FullPayPage : WindowPage<HighMilitaryWindow>
{
    protected override void Fill(HighMilitaryWindow window) => MilitaryOrderPage.Prepare();
}
