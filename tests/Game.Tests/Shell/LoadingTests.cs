/*
 * Shows the loading screen on a bare canvas and checks what it looks like after a known number of
 * frames, with the first play of the network manager as the battle. ShowBattle fills the screen,
 * and a frame has to pass before its labels are read. Labels are found by their style, so a change
 * of size or capitals there breaks the search here.
 */
using Duskroll.Battle.Net;
using Duskroll.Core.Languages;
using Duskroll.Engine.Interface;
using Duskroll.Shell;
using Duskroll.Tests.Ui;

namespace Duskroll.Tests.Shell;

public sealed class LoadingTests : WindowTest
{
    /// <summary>The tank on the loading bar waits before the flag until the battle is ready, and then reaches it.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(9)]
    public void TheTankReachesTheFlag(int seconds)
    {
        var loading = new Loading();
        Host.Scenes.Current.Add(new Canvas { Children = [loading] });
        var play = App.NetworkManager.PlayDatas.First();
        loading.ShowBattle(play, play.MapSceneData);
        // Steps of 0.02 make 50 frames a second: 9 seconds are 450 frames, and even then the tank
        // has to stay short of the flag.
        Frames(seconds * 50, 0.02);
        var road = loading.GetBelow<LoadingRoad>()!;
        Assert.InRange(road.Progress, 0.1f, 0.95f);
        loading.FinishedLoadingLevel(2);
        // 102 frames of 0.02 come to 2.04, just past the 2 that FinishedLoadingLevel was given.
        Frames(102, 0.02);
        Assert.Equal(1, road.Progress);
    }

    /// <summary>The loading screen is created once, and must follow a later change of the language.</summary>
    [Fact]
    public void ItSpeaksTheLanguageOfNow()
    {
        var loading = new Loading();
        Host.Scenes.Current.Add(new Canvas { Children = [loading] });
        Assert.Equal("Good to know", Announce());
        LocalizationManager.SetPreferredLanguage("de");
        Assert.Equal("Gut zu wissen", Announce());

        string Announce()
        {
            // The same Loading is filled a second time, so a text kept from the first showing
            // would fail the German check.
            var play = App.NetworkManager.PlayDatas.First();
            loading.ShowBattle(play, play.MapSceneData);
            Frame();
            return Assert.Single(loading.GetAllBelow<Label>(), static label => label.Style.Capitals && label.Style.Size == 19).Text;
        }
    }

    /// <summary>The longest tips fit between the road and the screen's lower edge.</summary>
    [Theory]
    [InlineData("de")]
    [InlineData("ru")]
    public void NoTipIsCutOff(string language)
    {
        LocalizationManager.SetPreferredLanguage(language);
        var loading = new Loading();
        Host.Scenes.Current.Add(new Canvas { Children = [loading] });
        var (play, window) = (App.NetworkManager.PlayDatas.First(), Host.Get<Display>());
        // One showing proves only the tip that it happens to put up, hence the many rounds.
        for (var i = 0; i < 100; i++)
        {
            loading.ShowBattle(play, play.MapSceneData);
            Frame();
            foreach (var tip in loading.GetAllBelow<Label>().Where(static label => label.Style.Size == 31))
            {
                var bounds = tip.Placement.GetBounds();
                Assert.True(
                    bounds.Right < window.Width && bounds.Y > 0 && !bounds.Overlaps(loading.GetBelow<LoadingRoad>()!.Placement.GetBounds()),
                    tip.Text);
            }
        }
    }
}
