/*
 * Checks the two places where the HUD tells news line by line: a TextFeed of limited length, and
 * the AccoladesManager, which shows queued accolades one after another. Each test puts its widget
 * on screen through the shared Player, feeds it, and moves time on with Step, whose argument is a
 * number of steps. What is visible is read back from the feed's lines, or collected from the
 * EventAccoladeFinished events.
 */
using Duskroll.Battle.Sim;
using Duskroll.Battle.View;
using Duskroll.Battle.View.Hud;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Tests.Interface;

namespace Duskroll.Tests.Battle.Hud;

public sealed class FeedTests : IDisposable
{
    private readonly Player _player = new();

    public void Dispose() => _player.Dispose();

    [Fact]
    public void AFullFeedLosesItsOldestLineAndEveryLineItsTime()
    {
        var feed = _player.Show(new TextFeed(3, () => new TextFeedLine(Look.Body)));
        feed.AddLine("one");
        _player.Step(50);
        feed.AddLine("two");
        feed.AddLine("three");
        Assert.Equal(["one", "two", "three"], Shown());
        feed.AddLine("four");
        Assert.Equal(["two", "three", "four"], Shown());
        _player.Step(50);
        feed.AddLine("five");
        // At this moment "three" and "four" are 50 steps old and "five" is new. After 205 more
        // they are 255 old and gone, while "five" at 205 remains until it is 255 old as well.
        Assert.Equal(["three", "four", "five"], Shown());
        // The lines of the first second have expired, the last one stays for another second.
        _player.Step(205);
        Assert.Equal(["five"], Shown());
        _player.Step(50);
        Assert.Empty(Shown());

        // Lines that came together expire together.
        feed.AddLine("six");
        feed.AddLine("seven");
        _player.Step(50);
        feed.AddLine("eight");
        _player.Step(205);
        feed.AddLine("nine");
        Assert.Equal(["eight", "nine"], Shown());

        // Expired lines stay in Lines, so InUse has to filter them out.
        IEnumerable<string> Shown() => feed.Lines.Where(l => l.InUse).Select(l => l.Text);
    }

    [Fact]
    public void AccoladesWaitForOneAnother()
    {
        var manager = _player.Show(new AccoladesManager());
        var score = Add(KillAccolades.Score, new LocalizationKey("x", [new("en", "+{0}")]));
        var kill = Add(KillAccolades.DoubleKill, new LocalizationKey("x", [new("en", "Double kill")]));
        var shown = new List<string>();
        score.EventAccoladeFinished += a => shown.Add(a.Text);
        kill.EventAccoladeFinished += a => shown.Add(a.Text);
        manager.ShowAccolade(KillAccolades.Score, 100, "");
        manager.ShowAccolade(KillAccolades.DoubleKill, 0, "");
        // Nothing was added for Revenge, so this entry must neither appear nor hold up the "+50"
        // behind it.
        manager.ShowAccolade(KillAccolades.Revenge, 0, "has no display");
        manager.ShowAccolade(KillAccolades.Score, 50, "");
        _player.Step();
        Assert.True(score.Active && !kill.Active);
        // Half of the usual second, since others wait.
        _player.Step(40);
        Assert.Equal(["+100"], shown);
        // While disabled, the manager lets the running accolade finish but drops new ones: this
        // second DoubleKill turns up nowhere.
        manager.Enabled = false;
        manager.ShowAccolade(KillAccolades.DoubleKill, 0, "");
        _player.Step(100);
        Assert.Equal(["+100", "Double kill"], shown);
        manager.Enabled = true;
        // Nobody waits behind "+50", so it keeps its full second and isn't finished after 40
        // steps, unlike "+100".
        _player.Step(40);
        Assert.Equal(2, shown.Count);
        _player.Step(100);
        Assert.Equal(["+100", "Double kill", "+50"], shown);

        KillAccolade Add(KillAccolades accolade, LocalizationKey key)
        {
            var display = new KillAccolade(null, key, Look.Amber) { ShowTime = 1 };
            manager.Add(accolade, display);
            return display;
        }
    }
}
