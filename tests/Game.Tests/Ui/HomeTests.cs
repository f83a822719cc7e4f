/*
 * Tests the garage home screen on the shared window fixture: which sections show, the top players
 * bar, allocations at rest, short scores and the toasts for gains. A test changes the player on
 * the server, brings that into the profile with Fetch, and then runs frames before it looks at the
 * labels. Without the Fetch the home would still show the old profile.
 */
using Duskroll.Engine.Interface;
using Duskroll.Home;
using Duskroll.Players;

namespace Duskroll.Tests.Ui;

public sealed class HomeTests : WindowTest
{
    private GarageHome Home => Manager.Take("GarageHome") as GarageHome ?? throw new InvalidOperationException("There is no home");

    /// What the player can't use yet is not on his way.
    [Fact]
    public void SectionsComeWhenTheyAreUnlocked()
    {
        Manager.ShowScreen(Home);
        Frames(30, 0.02);
        Assert.Contains("Paint", Captions());
        // Sets the player back to the first level without battles, so that the paint section is
        // locked again.
        Change(static player => (player.User.levelId, player.User.totalBattles) = (player.Data.PlayerLevels[0].UniqueId, 0));
        Fetch();
        Frames(3, 0.02);
        Assert.DoesNotContain("Paint", Captions());
        Assert.Contains("Tanks", Captions());
    }

    [Fact]
    public void TheBestStandThereOnceTheServerHasToldThem()
    {
        // The scores are deliberately out of order: the bar has to sort 900,000, 800,000, 700,000
        // into Marek, Tofte, Kofi.
        foreach (var (name, score) in new[] { ("Marek", 900_000), ("Kofi", 700_000), ("Tofte", 800_000) })
            Server.Use(UniqueId.Generate(), player => (player.User.name, player.User.totalScore) = (name, score)).AsTask().GetAwaiter().GetResult();
        Manager.ShowScreen(Home);
        for (var i = 0; i < 5; i++)
        {
            Settle();
            Frames(5, 0.02);
        }
        var bar = Home.Object.GetBelow<TopPlayersBarWindow>()!;
        // The first active label is not part of the ranking; the rest alternate between rank and
        // name.
        Assert.Equal(["1", "Marek", "2", "Tofte", "3", "Kofi"], bar.Object.GetAllBelow<Label>().Where(static label => label.ActiveInScene).Skip(1).Select(static label => label.Text));
    }

    /// It stands open for hours. Nothing is there whose time would be written anew each second.
    [Fact]
    public void NothingIsAllocatedWhileNothingHappens()
    {
        Change(static player => player.CrateSlots.Clear());
        Fetch();
        (Profile.DiscountCoupon, Profile.HcRewardCoupon, Profile.Medals) = (null, null, []);
        Manager.ShowScreen(Home);
        // Five seconds of frames let what is built once be allocated before the measurement
        // starts.
        Frames(300, 1 / 60.0);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Frames(120, 1 / 60.0);
        // Allows 1000 bytes over 120 frames, about 8 a frame, so even one small object per frame
        // fails.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 1000);
    }

    /// <summary>
    /// Scores are cut, not rounded: 99,999,999 becomes 99,999K, and int.MaxValue, a little over 2.1
    /// billion, becomes 2B.
    /// </summary>
    [Theory]
    [InlineData(99_999, "99,999")]
    [InlineData(100_000, "100K")]
    [InlineData(99_999_999, "99,999K")]
    [InlineData(100_000_000, "100M")]
    [InlineData(int.MaxValue, "2B")]
    public void LongScoresAreShort(int score, string text) => Assert.Equal(text, TopBar.MinifyLong(score));

    /// A gain is told once, however often the profile came from the server; a loss is not.
    [Fact]
    public void GainsAreToldInPassing()
    {
        Host.Scenes.Current.Add(new GameEventsController());
        Fetch();
        Fetch();
        App.UserProfile!.HardCurrencyChanged += static () => { };
        App.UserProfile!.HardCurrency += 50;
        App.UserProfile!.HardCurrency -= 20;
        Frames(30, 0.02);
        Assert.Contains(Host.Scenes.FindAll<Label>(), label => label.Text == "+50");
        // A gain told twice would read "+50 (1)", since repeated toasts are counted in brackets.
        Assert.DoesNotContain(Host.Scenes.FindAll<Label>(), label => label.Text.StartsWith("+50 (", StringComparison.Ordinal) || label.Text.Contains("20"));
    }

    private List<string> Captions() => [.. Home.Object.GetAllBelow<HomeButton>().Where(static button => button.ActiveInScene).Select(static button => button.GetBelow<Label>()!.Text)];
}
