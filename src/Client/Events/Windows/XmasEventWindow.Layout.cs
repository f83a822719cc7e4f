/*
 * Builds the Christmas calendar window and redraws it from the calendar data. Build creates the
 * widgets and keeps those that change later, so it must have run before Setup, which Refresh calls
 * each time. Setup fills the grid of days, then the ladder of big rewards, then picks one of two
 * button states by whether the calendar is over. The button runs GoOn, which checks the time again
 * and either collects a crate or opens the mail.
 */
using Duskroll.Crates;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows;

public sealed partial class XmasEventWindow
{
    private const int DaysInRow = 7;
    private const float LadderStart = 250;
    /// <summary>
    /// Width of one collected day on the ladder. The meter is 84 × 12.5 = 1050 wide and its value
    /// is count / 12.5, so 5 days fill 420 and end at 250 + 420 = 670, the centre of a reward for 5
    /// days. Changing 12.5 in only one of its two places breaks this match.
    /// </summary>
    private const float LadderStep = 84;
    private const float TodaysZoom = 1.16f;

    private TimeChip _time = null!;
    private Label _day = null!;
    private RowList<XmasEventCell> _days = null!;
    private Panel _ladder = null!;
    private Label _taken = null!;
    private Meter _progress = null!;
    private readonly List<BigReward> _bigRewards = [];
    private MainButton _collect = null!;

    protected override void Build() => Children =
    [
        new ScreenFrame(this, Texts.Christmas, Purse.Silver, Purse.Gold) { HasGround = false },
        _time = new TimeChip
        {
            Anchor = Anchor.TopLeft, Position = new(40, -130), Words = Ui.Texts.TimeLeft, Time = { Ended = Refresh },
        },
        _day = new Label(Look.Title with { Size = 112, Weight = 900, Spacing = 0, Shadow = new(0, 6) })
        {
            Anchor = Anchor.TopRight, Position = new(-44, -146), Size = new(980, 140), Wraps = false,
        },
        _days = new RowList<XmasEventCell>(
            static () => new XmasEventCell(),
            new CardGrid { CellSize = new(133, 186), Spacing = new(8, 10) })
        {
            // A cell with its gap takes 133 + 8 = 141. Seven cells need 979, so the 993 here
            // leaves no room for an eighth.
            Anchor = Anchor.TopRight, Position = new(-27, -310), Size = new((DaysInRow * 141) + 6, 392),
        },
        _ladder = new Panel(Look.Plate with { Cut = Look.CutLarge })
        {
            Anchor = Anchor.BottomLeft, Position = new(40, 40), Size = new(1356, 160), Children =
            [
                _taken = new Label(Look.Value with { Size = 42, Weight = 800 })
                {
                    Anchor = Anchor.TopLeft, Position = new(36, -40), Size = new(200, 56), Wraps = false,
                },
                new Label(Texts.DaysTaken, Look.Note)
                {
                    Anchor = Anchor.TopLeft, Position = new(36, -94), Size = new(200, 34), Wraps = false,
                },
                _progress = new Meter { Anchor = Anchor.BottomLeft, Position = new(LadderStart, 58), Size = new(LadderStep * 12.5f, 15) },
            ],
        },
        _collect = new MainButton(Ui.Texts.Collect, MainButton.Claim) { Run = GoOn },
    ];

    /// <summary>
    /// Needs rewards and bigRewards to be set; Refresh returns before this call when either is
    /// null.
    /// </summary>
    private void Setup(XmasEvent calendar)
    {
        var (days, count) = (calendar.rewards!, GetCheckinCount(calendar));
        // The exact moment of the end counts as over, as it does in GoOn, so the button's words
        // and its action agree.
        var isOver = EndOf(calendar) <= App.ServerTime;
        _time.Until = isOver ? null : EndOf(calendar);
        _day.Text = isOver ? Texts.ChristmasIsOver : Texts.DayX.GetLocalized($"{calendar.dayIndex + 1}");
        // Counted up by the callback below, so it matches the day only when the rows are filled in
        // list order. Days are collected under plain keys such as "3", big rewards under "big_3".
        var index = 0;
        _days.Show(days, (cell, reward) =>
        {
            cell.Setup(
                reward, index, index > calendar.dayIndex,
                calendar.collectedRewards?.Contains($"{index}") == true,
                index == calendar.GiftDay && calendar.reward != null);
            // The 1 resets a cell that was enlarged earlier, when the day changes while the window
            // is open.
            cell.Zoom = index == calendar.dayIndex ? TodaysZoom : 1;
            index++;
        });
        (_taken.Text, _progress.Value) = ($"{count} / {days.Count}", count / 12.5f);
        for (var at = 0; at < calendar.bigRewards!.Count; at++)
            ShowBigReward(at, calendar.bigRewards[at], count, IsCollected(calendar, at));
        if (isOver)
            ShowWayToMail(calendar);
        else
            ShowButton(calendar, count);
    }

    private void ShowBigReward(int at, XmasEventReward reward, int days, bool isCollected)
    {
        // Setup passes positions rising from 0, so at most one view is missing here, and later
        // refreshes reuse it. A jump past the end would fail on the index below.
        if (at == _bigRewards.Count)
        {
            _bigRewards.Add(new BigReward());
            _ladder.Object.AddChild(_bigRewards[at].Object);
        }
        (_bigRewards[at].Anchor, _bigRewards[at].Pivot, _bigRewards[at].Position) =
            (Anchor.BottomLeft, new(0.5f, 0), new(LadderStart + (LadderStep * (reward.nCheckins ?? 0)), 14));
        _bigRewards[at].Show(reward, days, isCollected);
    }

    private void ShowButton(XmasEvent calendar, int count)
    {
        // The position has to be the one in the full list, because IsCollected builds its key from
        // it. A reward without nCheckins compares as false and is never ready. The first match in
        // list order wins, whatever its number of days.
        var ready = calendar.bigRewards!.Where((reward, at) => count >= reward.nCheckins && !IsCollected(calendar, at)).FirstOrDefault();
        // Null on the last day. If no crate is ready either, the button is hidden.
        var tomorrow = calendar.rewards!.ElementAtOrDefault(calendar.dayIndex + 1);
        (_collect.Style, _collect.Interactable, _collect.Active) =
            (ready != null ? MainButton.Claim : MainButton.Resting, ready != null, ready != null || tomorrow != null);
        if (ready != null)
            (_collect.Verb, _collect.Note) =
                (Ui.Texts.Collect, Texts.CrateForDays.GetLocalized(Describe(ready), $"{ready.nCheckins}"));
        else if (tomorrow != null)
            (_collect.Verb, _collect.Note) = (Texts.ComeBack, Texts.TomorrowBrings.GetLocalized(Describe(tomorrow)));
    }

    /// <summary>After the end, uncollected rewards are in the mailbox.</summary>
    private void ShowWayToMail(XmasEvent calendar)
    {
        (_collect.Style, _collect.Interactable, _collect.Active) =
            (MainButton.Claim, true, CountReady(calendar) > 0 || calendar.reward != null);
        (_collect.Verb, _collect.Note) = (Texts.ToTheMail, Texts.TheRestIsThere);
    }

    /// <summary>
    /// A crate goes before money and gold before silver, so a reward with several of them is
    /// described by one only.
    /// </summary>
    private static string Describe(XmasEventReward reward) => XmasEventCell.FaceOf(reward) is { Crate: { } crate } ? crate.Title
        : reward.hardCurrency > 0 ? $"{reward.hardCurrency} {Crates.Texts.Gold.GetLocalized()}"
        : $"{reward.softCurrency:N0} {Crates.Texts.Silver.GetLocalized()}";

    /// <summary>A reward for a number of collected days. A crate shakes when it can be collected.</summary>
    private sealed class BigReward : Widget
    {
        private readonly ModelView _crate = new()
        {
            Anchor = Anchor.TopEdge, Height = 158, Yaw = 200, Pitch = 10, StandsBelow = true, StopsPointer = false,
        };
        private readonly Amount _money = new(size: 44) { Position = new(0, 16) };
        private readonly Label _checkinsNeededLabel = new(Look.Strong with { Size = 24 })
        {
            Anchor = Anchor.BottomEdge, Height = 32, Align = Anchor.Centre, Wraps = false,
        };
        private readonly Image _collected = new(Icons.Get("tick"))
        {
            Size = new(110), Position = new(0, 30), Color = Look.Good, StopsPointer = false,
        };
        /// <summary>
        /// The crate whose model is loaded. A refresh with the same crate keeps the model instead
        /// of building it again.
        /// </summary>
        private ChestData? _shown;
        private bool _knocks;

        public BigReward()
        {
            Size = new(200, 218);
            Children = [_crate, _money, _collected, _checkinsNeededLabel];
        }

        public void Show(XmasEventReward reward, int days, bool isCollected)
        {
            var (picture, title, crate) = XmasEventCell.FaceOf(reward);
            if (crate != null && _shown != crate)
                _crate.Model = Host.Get<ModelKit>().MakeCrate(crate.Design);
            (_shown, _crate.Active, _money.Active) = (crate, crate != null, crate == null);
            (_money.Icon, _money.Text) = (picture, title);
            _knocks = days >= reward.nCheckins && !isCollected;
            _checkinsNeededLabel.Text = Texts.Days.GetLocalized($"{reward.nCheckins}");
            _checkinsNeededLabel.Color = _knocks ? Look.Good : isCollected ? Look.Muted : Look.Ink;
            _collected.Active = isCollected;
        }

        protected override void OnFrame()
        {
            // The slow sine is above 0.7 for about 0.64 of every 2.5 seconds, and the fast one
            // shows only then. The swing stays within 9 × 0.3 = 2.7 to either side of 200, the yaw
            // set at creation.
            if (_knocks)
                _crate.Yaw =
                    200 + (float)(9 * Math.Sin(Clock.UnscaledTime * 24) * Math.Max(0, Math.Sin(Clock.UnscaledTime * 2.5) - 0.7));
        }
    }
}
