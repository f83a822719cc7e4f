/*
 * Tests small behaviours of widgets and scene components by running them in a simulated game. Each
 * test builds its objects, puts them into the player's scene, and lets frames pass with Step,
 * which gives the components their time to act. It then compares the widgets' state, or what their
 * callbacks wrote to the log, with values that can be worked out by hand. The test framework
 * creates the class anew for each test case, so the player, its clock and the log start fresh.
 */
using System.Numerics;
using Duskroll.Core.Chance;
using Duskroll.Core.Unused;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Tests.Interface;
using Duskroll.Ui.Unused;

namespace Duskroll.Tests.Ui;

public sealed class BehaviourTests : IDisposable
{
    private readonly Player _player = new();
    /// <summary>
    /// Callbacks write here, so one comparison checks their order as well as their number.
    /// </summary>
    private readonly List<string> _log = [];

    public void Dispose() => _player.Dispose();

    [Fact]
    public void AHeldButtonClicksFasterAndFaster()
    {
        var times = new List<double>();
        var button = new Button("+") { Clicked = () => times.Add(Math.Round(_player.Host.Clock.Time, 2)) };
        button.Components.Add(new RepeatedTouchPress { SpeedUpFactor = 2 });
        _player.Show(button);
        _player.Click(button);
        Assert.Single(times);
        times.Clear();
        // The press is posted without a release, so the button stays held during the steps below.
        _player.Devices.Post(InputEvent.MouseDown(button.Placement.GetBounds().Centre));
        _player.Step();
        var start = _player.Host.Clock.Time;
        _player.Step(95);
        // Counted from the press, the gaps are 1.02, 0.52 and 0.26 seconds: each is about half the
        // one before, as the factor of 2 demands.
        Assert.Equal([1.02, 1.54, 1.8], times.Take(3).Select(t => Math.Round(t - start, 2)));
        // The release happens away from the button, and must still leave it interactable.
        _player.Devices.Post(InputEvent.MouseUp(new(1, 1)));
        _player.Step();
        Assert.True(button.Interactable);
        button.Interactable = false;
        times.Clear();
        _player.Click(button);
        Assert.False(button.Interactable);
        Assert.Empty(times);
    }

    [Fact]
    public void ASelectionTellsEveryWrite()
    {
        var selection = new Selection<string>();
        selection.Selected += (_, previous, item) => _log.Add($"{previous}>{item}");
        selection.Item = "a";
        selection.Item = "b";
        // Writing the same item again raises the event too, hence "b>b".
        selection.Item = "b";
        Assert.Equal([">a", "a>b", "b>b"], _log);
    }

    /// <summary>
    /// The half second keeps the one frame that passes from changing the shown second, and
    /// fractions are cut off. 90000.5 is 86400 + 3600 + 0.5, so one day and one hour.
    /// </summary>
    [Theory]
    [InlineData(59.5f, "00 00 00 59")]
    [InlineData(60.5f, "00 00 01 00")]
    [InlineData(3600.5f, "00 01 00 00")]
    [InlineData(90000.5f, "01 01 00 00")]
    public void ATimerShowsDaysHoursMinutesAndSeconds(float left, string shown)
    {
        var labels = Enumerable.Range(0, 4).Select(_ => new Label()).ToArray();
        var timer = new AlertTimer
        {
            DayText = labels[0], HourText = labels[1], MinText = labels[2], SecText = labels[3], FinishedEvent = () => _log.Add("over"),
        };
        _player.Host.Scenes.Current.Add(timer);
        timer.Restart(left);
        _player.Step();
        Assert.Equal(shown, string.Join(' ', labels.Select(l => l.Text)));
        timer.Restart(0.1f);
        // The steps go on after the time has run out, yet the event must come only once.
        _player.Step(10);
        Assert.Equal(["over"], _log);
        Assert.All(labels, l => Assert.Equal("00", l.Text));
    }

    [Fact]
    public void ANumberCountsUpInItsTime()
    {
        var label = _player.Show(new Label());
        var counter = label.Object.Add(new NumberCounter { Extra = " XP" });
        counter.StartCounting(0, 1_000_000);
        // The integer division gives 0 for any count below 500,000, so the exact start doesn't
        // matter. Parsing would fail if the suffix were already there; it appears only with
        // FinishCounting.
        Assert.Equal(0, int.Parse(label.Text, System.Globalization.NumberStyles.AllowThousands, null) / 500_000);
        _player.Step(15);
        Assert.Equal($"{1_000_000:N0}", label.Text);
        counter.FinishCounting();
        Assert.Equal($"{1_000_000:N0} XP", label.Text);
    }

    /// <summary>A price in real money is plain text; finishing all counting animations must not change it.</summary>
    [Fact]
    public void OnlyWhatCountsIsFinished()
    {
        var price = _player.Show(new Duskroll.Ui.Widgets.Counter { Text = "$9.99" });
        price.Finish();
        Assert.Equal("$9.99", price.Text);
        (price.Value, price.Value) = (10, 500);
        // No frame has passed since the value was set, so Finish itself must bring the text to
        // 500.
        price.Finish();
        Assert.Equal("500", price.Text);
    }

    [Fact]
    public void TheLastObjectiveCompletesTheRow()
    {
        var images = Enumerable.Range(0, 2).Select(_ => new Image()).ToArray();
        var row = _player.Host.Scenes.Current.Add(
            new ObjectiveCheckBox(images) { Step = () => _log.Add("step"), Completed = () => _log.Add("all") });
        _player.Step();
        Assert.All(images, i => Assert.False(i.Enabled));
        row.Complete();
        row.Complete();
        row.Complete();
        // With two images, the second call logs its step and then the completion. The third has no
        // image left and logs only the completion again.
        Assert.Equal(["step", "step", "all", "all"], _log);
    }

    /// <summary>
    /// Of three children, a chance of 1 shows all and 0 none. An exclusive chance of 1 leaves a
    /// single one, even though the chance is also 1.
    /// </summary>
    [Theory]
    [InlineData(1, 0, 3)]
    [InlineData(0, 0, 0)]
    [InlineData(1, 1, 1)]
    public void ChildrenShowByChance(float chance, float exclusive, int shown)
    {
        var parent = new RandomChildrenEnabler { Chance = chance, ExclusiveChance = exclusive };
        for (var i = 0; i < 3; i++)
            parent.Object.AddChild(new SceneObject());
        _player.Host.Scenes.Current.Add(parent);
        _player.Step();
        Assert.Equal(shown, parent.Object.Children.Count(c => c.Active));
    }

    /// <summary>The highest draw is the sum of all weights.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void AChildWithoutWeightNeverShows(float draw)
    {
        using var _ = _player.Host.Enter();
        RandomChildrenEnabler.Random = new Draws(draw);
        var parent = new RandomChildrenEnabler { ExclusiveChance = 1 };
        // The weights add up to 0.5, and the two draws fall on the ends of that range, where a
        // child without weight could be picked by a careless comparison.
        foreach (var weight in (float[])[0, 0.5f, 0])
            parent.Object.AddChild(new RandomWeight { Weight = weight }.Object);
        _player.Host.Scenes.Current.Add(parent);
        _player.Step();
        Assert.Equal([false, true, false], parent.Object.Children.Select(static child => child.Active));
    }

    [Fact]
    public void GridsFitTheirRoom()
    {
        var grid = new GridLayout { Width = 1000, Columns = 4, CellSize = new(100, 50), Spacing = new(10, 10), Padding = new(20, 0) };
        grid.Components.Add(new GridLayoutInit());
        _player.Show(grid);
        // 1000 less 2 × 20 padding and 3 × 10 spacing leaves 930, or 232.5 for each of 4 columns.
        // The height grows by the same factor: 50 × 2.325 = 116.25.
        Assert.Equal(new Vector2(232.5f, 116.25f), grid.CellSize);
        var dynamic = new GridLayout
        {
            Width = 500, CellSize = new(100, 100), Spacing = new(20, 20), Children = [.. Enumerable.Range(0, 8).Select(_ => new Widget())],
        };
        dynamic.Components.Add(new DynamicGridSize());
        _player.Show(dynamic);
        _player.Step();
        // Four columns need 4 × 100 + 3 × 20 = 460 of the 500, and five would need 580. Eight
        // children then fill two rows: 2 × 100 + 20 = 220.
        Assert.Equal((4, 220), (dynamic.Columns, dynamic.Height));
        dynamic.Width = 300;
        _player.Step();
        // Now two columns fit, since three would need 340. Four rows take 4 × 100 + 3 × 20 = 460.
        Assert.Equal((2, 460), (dynamic.Columns, dynamic.Height));
    }

    [Fact]
    public void ARectangleIsResizedAboutItsPivot()
    {
        var inner = new Widget { Anchor = Anchor.Fill, Pivot = Vector2.Zero };
        _player.Show(new Widget { Size = new(400, 400), Children = [inner] });
        inner.SetSize(new(500, 300));
        Assert.Equal(new Vector2(500, 300), inner.GetSize());
        // The pivot is the minimum corner, so that corner stays on the parent's while the size
        // changes by 100 each way.
        Assert.Equal(new Vector2(760, 340), inner.Placement.GetBounds().Min);
    }

    private sealed class Draws(float value) : IRandom
    {
        public float Value => value;

        /// <summary>
        /// A value of 1 returns max itself, so a test can reach the very end of the range.
        /// </summary>
        public float Range(float min, float max) => min + (value * (max - min));

        public int Range(int min, int max) => min;
    }
}
