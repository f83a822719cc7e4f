/*
 * Opens small ProfileWindow subclasses and checks when the base class calls Refresh. Purse adds
 * the currency text of each call to Shown, so the count tells how often it was refreshed and the
 * last entry what the player sees. Broken throws instead, and its message has to turn up in the
 * log. Frames pass between a change and its check, because a refresh comes with a later frame and
 * not with the change itself.
 */
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Tests.Ui;

public sealed class ProfileWindowTests : WindowTest
{
    [Fact]
    public void AWindowShowsThePlayerWhenItOpensAndAfterAnyChangeOfHis()
    {
        var window = Open<Purse>();
        Assert.Equal([$"{Kept().softCurrency}"], window.Shown);

        Frames(5);
        Assert.Single(window.Shown);
        Profile.SoftCurrency += 5;
        Frames(2);
        Assert.Equal($"{Profile.SoftCurrency}", window.Shown[^1]);
        Assert.Equal(2, window.Shown.Count);

        // Another profile with the same revision still causes a refresh.
        Change(player => player.User.softCurrency = 7);
        Fetch();
        Frame();
        Assert.Equal("7", window.Shown[^1]);

        window.Dismiss();
        Frames(60, 0.02);
        var shown = window.Shown.Count;
        Profile.SoftCurrency++;
        Frames(2);
        Assert.Equal(shown, window.Shown.Count);
    }

    /// <summary>A closing window isn't refreshed any more, but is when it is shown again.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AWindowThatClosesIsLeftAsItIsUntilItIsShownAgain(bool isCalledBack)
    {
        var window = Open<Purse>();
        window.Dismiss();
        Profile.SoftCurrency++;
        // Three frames of 0.02 are too short for the closing to end, so Dismissing still holds.
        // One case calls Show at this point, the other after 60 more frames.
        Frames(3, 0.02);
        Assert.True(window.Dismissing);
        Assert.Single(window.Shown);
        if (!isCalledBack)
            Frames(60, 0.02);
        window.Show();
        Frames(2);
        Assert.Equal($"{Profile.SoftCurrency}", window.Shown[^1]);
    }

    [Fact]
    public void AWindowThatThrowsFailsItsTest()
    {
        Expect("nothing to show");
        Open<Broken>();
        Assert.Contains(Logged, line => line.Contains("nothing to show"));
    }

    private sealed class Purse : ProfileWindow
    {
        public List<string> Shown { get; } = [];

        protected override void Refresh(LocalProfile profile) => Shown.Add($"{profile.SoftCurrency}");
    }

    private sealed class Broken : ProfileWindow
    {
        protected override void Refresh(LocalProfile profile) => throw new InvalidOperationException("There is nothing to show");
    }
}
