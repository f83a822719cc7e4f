/*
 * Tests single widgets without a server or a screen manager. A simulated player shows them on a
 * canvas, clicks them and steps the clock by a number of frames, and the tests then read state or
 * bounds. Work that a button waits for is played by an Errand or an ActionTask, which stays open
 * until the test ends it, so the moment before and the moment after can both be checked. In the
 * bounds Y grows upwards, so Top is the larger value.
 */
using System.Collections;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Engine.Tests.Interface;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Ui;

public sealed class ToolkitTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so widgets and clock aren't
    /// carried from one to the next.
    /// </summary>
    private readonly Player _player = new();

    public void Dispose() => _player.Dispose();

    [Fact]
    public void WhileAButtonWaitsNothingElseOfItsWindowBegins()
    {
        // It doesn't end by itself, so the button goes on waiting until End is called below.
        var task = new Errand();
        var (runs, others) = (0, 0);
        var buy = new WaitButton("Buy") { Run = () => Count(ref runs, task), Position = new(0, 200) };
        var claim = new WaitButton("Claim") { Run = () => Count(ref others, null) };
        _player.Show(new Window { Children = [buy, claim] });
        _player.Click(buy);
        _player.Click(buy);
        _player.Click(claim);
        // The second click on the same button and the click on its neighbour were both swallowed.
        Assert.Equal((1, 0, true), (runs, others, buy.IsWaiting));
        task.End(new InvalidOperationException("no"));
        Exception? told = null;
        // Set after the task has failed and still called, because the button only notices the
        // failure in a later step.
        buy.Refused = e => told = e;
        _player.Step(2);
        Assert.False(buy.IsWaiting);
        Assert.Equal("no", told?.Message);
        // Claim comes first on purpose: its Run returns null, so it has nothing to wait for and
        // must not block the click on Buy that follows.
        _player.Click(claim);
        _player.Click(buy);
        Assert.Equal((2, 1), (runs, others));
    }

    /// <summary>At the edge of the screen, the guide's arrow covers some text rather than the next button of the strip.</summary>
    [Fact]
    public void TheArrowLeavesTheButtonsBesideItFree()
    {
        // Three buttons at heights -94, 0 and 94, each 94 high, so they touch and leave no gap for
        // an arrow.
        var strip = Enumerable.Range(-1, 3)
            .Select(static i => new Button("") { Position = new(-900, 94 * i), Size = new(92, 94) }).ToList();
        var lines = Enumerable.Range(-3, 7).Select(static i => new Panel { Position = new(-780, 16 * i), Size = new(90, 12) });
        _player.Show(new Widget { Anchor = Anchor.Fill, Children = [.. strip, .. lines] });
        Spotlight.PointAt(strip[1]);
        _player.Step(30);
        var light = _player.Host.Scenes.Find<Spotlight>()!;
        // Locate gives the button's place as the spotlight sees it, to compare with the arrow. The
        // strip includes the button pointed at, which must stay free as well.
        Assert.DoesNotContain(strip, button => light.Arrow.Overlaps(light.Placement.Locate(button)));
    }

    /// <summary>A refusal is neither an error nor a success: a message is shown, and no further step runs.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhatIsRefusedIsTold(bool isAgreed)
    {
        // Both buttons wait for this one request, so a single Complete settles them together.
        var (request, gains, told) = (new ActionTask<bool>(), 0, new List<Exception>());
        var (asked, stepped) =
            (new WaitButton("Claim") { Refused = told.Add }, new WaitButton("Draw") { Refused = told.Add, Position = new(0, 200) });
        // Two ways of writing the same thing: here the gain hangs on the request with Then, while
        // Steps waits for it and calls Demand.
        asked.Run = () => request.Then(_ => gains++);
        stepped.Run = Steps;
        _player.Show(new Widget { Anchor = Anchor.Fill, Children = [asked, stepped] });
        _player.Click(asked);
        _player.Click(stepped);
        // Both can wait at once because their parent is a plain Widget; inside one Window the
        // first would block the second.
        Assert.Equal((true, true, 0), (asked.IsWaiting, stepped.IsWaiting, gains));
        request.Complete(isAgreed);
        _player.Step(2);
        Assert.Equal((false, false, isAgreed ? 2 : 0), (asked.IsWaiting, stepped.IsWaiting, gains));
        Assert.Equal(isAgreed ? 0 : 2, told.OfType<RefusedException>().Count());

        IEnumerator Steps()
        {
            yield return request;
            // A refused request throws here, so the gain below is skipped and the button gets the
            // RefusedException to tell.
            request.Demand();
            gains++;
        }
    }

    /// <summary>The button's coroutine continues after its window has closed, so that paid items are granted.</summary>
    [Fact]
    public void StepsOutliveTheirWindow()
    {
        var (request, gains) = (new ActionTask<bool>(), 0);
        var button = _player.Show(new WaitButton("Draw") { Run = Steps });
        _player.Click(button);
        button.Object.Destroy();
        // Two frames pass between the destruction and the answer, so a coroutine tied to the
        // button would have stopped by now.
        _player.Step(2);
        request.Complete(true);
        _player.Step(2);
        Assert.Equal(1, gains);

        IEnumerator Steps()
        {
            yield return request;
            gains++;
        }
    }

    [Fact]
    public void AWindowThatClosesWhileItWaitsCanBeUsedAgain()
    {
        var runs = 0;
        var button = _player.Show(new WaitButton("Buy") { Run = () => Count(ref runs, new Errand()) });
        _player.Click(button);
        // The errand never ends, so the second click can only count if switching the button off
        // has ended its waiting.
        button.Active = false;
        _player.Step();
        button.Active = true;
        _player.Step();
        _player.Click(button);
        Assert.Equal(2, runs);
    }

    [Fact]
    public void ACountdownEndsOnceAndOnTime()
    {
        var ends = 0;
        var countdown = _player.Show(new Countdown { Until = App.ServerTime.AddSeconds(90), Words = "{0} left", Ended = () => ends++ });
        Assert.Equal("1m 30s left", countdown.Text);
        // 89 steps of one second leave one of the 90.
        _player.Step(89, 1);
        Assert.Equal(("1s left", 0), (countdown.Text, ends));
        // Five more seconds run well past the end: the text stays at zero and Ended isn't called
        // again.
        _player.Step(5, 1);
        Assert.Equal(("0s left", 1), (countdown.Text, ends));
        // A new time arms the countdown once more, so Ended comes a second time.
        countdown.Until = App.ServerTime.AddSeconds(1);
        _player.Step(3, 1);
        Assert.Equal(2, ends);
    }

    /// <summary>With any frame rate, the animation ends at the value, which is clamped, and then stops repainting.</summary>
    [Theory]
    [InlineData(0.1f, 0.7f, 0.07)]
    [InlineData(0, 1 / 3f, 0.0167)]
    [InlineData(0.9f, 0.3f, 0.013)]
    [InlineData(0.2f, 1.1f, 0.031)]
    public void ABarEndsWithItsTime(float from, float to, double frame)
    {
        var meter = new Meter { Value = from };
        // It shares the canvas with the meter and so counts the repaints that the meter causes.
        var paints = new PaintCounter();
        _player.Canvas.Children = [meter, paints];
        _player.Step();
        meter.Value = to;
        var before = paints.Count;
        // As many frames as fit into 0.7 seconds, for example 53 of 0.013. More than three
        // repaints show that the bar moved rather than jumped.
        _player.Step((int)(0.7 / frame), frame);
        Assert.True(paints.Count > before + 3);
        before = paints.Count;
        _player.Step(20, frame);
        Assert.Equal(before, paints.Count);
    }

    [Fact]
    public void AWindowGrowsWithItsContentAndThenScrolls()
    {
        var rows = new RowList<InfoRow>(() => new InfoRow("Row")) { Count = 2 };
        var frame = new WindowFrame(_player.Show(new Window()), "Title", rows) { Actions = [new Button("OK")] };
        _player.Canvas.Children = [frame];
        _player.Step(3);
        var low = frame.Height;
        rows.Count = 4;
        _player.Step(3);
        // Two more rows add 2 * 96 = 192 to the height, give or take one.
        Assert.Equal(low + (2 * (82 + 14)), frame.Height, 1f);
        rows.Count = 50;
        _player.Step(3);
        // 48 more rows would need 4608, so growth must have stopped at the limit.
        Assert.InRange(frame.Height, 900, 1000);
        var (last, button) = (rows[49].Placement.GetBounds(), frame.Actions[0].Placement.GetBounds());
        Assert.True(last.Top < button.Y, "The list goes on below the window");
        // Position zero is the end of the list. Before this the last row lay below the actions;
        // now it must lie wholly above them.
        frame.GetBelow<ScrollView>()!.ScrollPosition = new(0, 0);
        Assert.True(rows[49].Placement.GetBounds().Y >= button.Top, "The last row lies under the actions");
    }

    [Fact]
    public void OneTabIsOpenAndShowsItsPage()
    {
        var (a, b) = (new Widget(), new Widget());
        var tabs = new TabBar(new Tab("A", a), new Tab("B", b));
        _player.Show(new Widget { Anchor = Anchor.Fill, Children = [tabs, tabs.Pages] });
        Assert.Equal((true, false), (a.ActiveInScene, b.ActiveInScene));
        var changes = new List<int>();
        tabs.Changed = changes.Add;
        _player.Click(tabs.Tabs[1]);
        // Clicking the tab that is already open must not be reported, so Changed is called only
        // once.
        _player.Click(tabs.Tabs[1]);
        Assert.Equal((false, true), (a.ActiveInScene, b.ActiveInScene));
        Assert.Equal([1], changes);
    }

    /// <summary>The chat has five tabs in half a screen, and long words for them in some languages.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TabsStayInTheirRowWhenAllHaveNews(bool isNew)
    {
        var tabs = new WordTabs(["Português", "Mundo", "Legião", "Avisos", "Esquadrões"]) { Size = new(728, 58) };
        _player.Show(tabs);
        for (var i = 0; i < 5; i++)
            tabs.Mark(i, isNew ? 28 : 0);
        _player.Step(2);
        var places = tabs.Bar.Tabs.Select(static tab => tab.Placement.GetBounds()).ToList();
        Assert.True(places[^1].Max.X <= tabs.Placement.GetBounds().Max.X + 1);
        // The words shrink below size 24 only when the marks need room; without news they must
        // keep at least that size.
        Assert.Equal(isNew, tabs.Bar.Tabs[0].Label!.Style.Size < 24);
    }

    /// <summary>The animation of a collected reward is drawn above everything, and removes itself.</summary>
    [Fact]
    public void WhatWasGainedFliesToItsPurse()
    {
        var purse = Purse.Gold;
        var button = new Button("Collect") { Position = new(0, -300) };
        _player.Show(new Widget { Anchor = Anchor.Fill, Children = [purse, button] });
        FlyingGain.Show(button, Icons.Get("gold"), 3);
        _player.Step(10);
        var pieces = _player.Host.Scenes.Find<FlyingGain>()!.GetAllBelow<Image>();
        // The same pieces are measured twice, ten frames apart. The button is low on the screen,
        // so flying to the purse means rising.
        var heights = pieces.Select(p => p.Placement.GetBounds().Centre.Y).ToList();
        _player.Step(10);
        Assert.All(pieces.Zip(heights), p => Assert.True(p.First.Placement.GetBounds().Centre.Y > p.Second));
        _player.Step(40);
        Assert.Null(_player.Host.Scenes.Find<FlyingGain>());
    }

    /// <summary>Icon, amount and button of a reward must not overlap.</summary>
    [Theory]
    [InlineData(104, 104)]
    [InlineData(172, 146)]
    [InlineData(220, 240)]
    public void NothingCoversWhatWaits(float width, float height)
    {
        var tile = new RewardTile(new Reward(Icons.Get("gold"), "250")) { State = RewardTile.Stage.Ready, Size = new(width, height) };
        _player.Show(tile);
        _player.Step(2);
        // Find gives null when no label reads "250", which the next line turns into a clear
        // failure.
        var (picture, amount) = (tile.GetBelow<Image>()!, tile.GetAllBelow<Label>().Find(static label => label.Text == "250"));
        Assert.NotNull(amount);
        // Ordered from bottom to top: panel, amount, picture. Each must end where the next begins,
        // with half a unit of tolerance, and the picture keeps a quarter of the height, which is
        // 26 in a tile of 104.
        Rect[] parts = [.. new Widget[] { tile.GetBelow<Panel>()!, amount, picture }.Select(static part => part.Placement.GetBounds())];
        Assert.True(
            parts[0].Top <= parts[1].Y + 0.5f && parts[1].Top <= parts[2].Y + 0.5f && parts[2].Height >= 0.25f * height,
            string.Join(' ', parts));
    }

    /// <summary>
    /// Counts a run and hands the operation on as what the button has to wait for; null means there
    /// is nothing to wait for.
    /// </summary>
    private static IEnumerator? Count(ref int runs, IEnumerator? operation)
    {
        runs++;
        return operation;
    }

    /// <summary>Counts how often the canvas is painted.</summary>
    private sealed class PaintCounter : Widget
    {
        public int Count { get; private set; }

        protected override void Paint(Painter painter) => Count++;
    }

    /// <summary>
    /// A task that ends only when the test says so, and then with an error.
    /// </summary>
    private sealed class Errand : Duskroll.Core.Tasks.Task
    {
        public void End(Exception error) => Throw(error);
    }
}
