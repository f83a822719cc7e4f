/*
 * Draws a cup run as a row of numbered steps. Init creates one Tick for each step, OnResized lays
 * them out, and setting Value restyles them all. OnFrame only changes their zoom, from Value and
 * the time of the last stamp. A bar of losses uses crosses and has neither a pulsing step nor
 * prize marks.
 */
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Battle.Entry;

/// <summary>Progress bar of a cup run with one step for each win, or for each loss.</summary>
public sealed class DynamicTournamentProgress : Widget
{
    /// <summary>Space between two steps.</summary>
    public const float Gap = 14;

    private const float BreathsASecond = 0.35f;
    private const float Breath = 0.03f;

    private static readonly PanelStyle _open = Look.Field with { Cut = Look.Cut };
    private static readonly PanelStyle _next = _open with { Border = 4, BorderColor = Look.Amber };
    private static readonly PanelStyle _won = Look.Premium.Panel;
    private static readonly PanelStyle _lost = Look.Danger.Panel;

    /// <summary>
    /// A completed step lands at 1.8 times its size, dips to 0.94 after 0.16 seconds and rests at 1
    /// from 0.26 seconds on.
    /// </summary>
    private static readonly Curve _stamp = Curve.Smooth((0, 1.8f), (0.16f, 0.94f), (0.26f, 1));

    private readonly bool _isLosses;
    private readonly List<Tick> _ticks = [];
    private int _total;
    /// <summary>
    /// Negative infinity means no stamp is running: the elapsed time is then infinite, is capped at
    /// 1 in OnFrame and gives the end of the curve.
    /// </summary>
    private double _stampedAt = double.NegativeInfinity;

    public DynamicTournamentProgress(bool isLosses = false) => _isLosses = isLosses;

    /// <summary>Number of completed steps.</summary>
    public int Value
    {
        get;
        set
        {
            // Only a rise by exactly one is stamped. A jump from 2 to 5 or a fall just changes the
            // styles.
            if (value == field + 1)
                _stampedAt = Clock.UnscaledTime;
            field = value;
            ShowValue();
        }
    }

    /// <summary>Width of a step including the gap after it.</summary>
    public int StepWidth => _total < 1 ? 0 : (int)Rect.Width / _total;

    /// <summary>Rebuilds the bar with <paramref name="value"/> completed steps, without an animation. Wins that are listed in
    /// <paramref name="prizes"/> carry a mark; losses never do.</summary>
    public void Init(int total, List<int> prizes, int value = 0)
    {
        foreach (var tick in _ticks)
            tick.Object.Destroy();
        _ticks.Clear();
        _total = total;
        for (var i = 1; i <= total; i++)
        {
            // Steps are numbered from 1, so a 3 in the list marks the third step, at index 2.
            var tick = new Tick(i, prizes.Contains(i) && !_isLosses);
            _ticks.Add(tick);
            Object.AddChild(tick.Object);
        }
        // The new ticks have no size or place yet. After this, _stampedAt is reset behind Value,
        // because going from 0 to 1 in the setter would start the stamp.
        OnResized();
        (Value, _stampedAt) = (value, double.NegativeInfinity);
    }

    /// <summary>Animates the last completed step and pulses the next one.</summary>
    protected override void OnFrame()
    {
        for (var i = 0; i < _ticks.Count; i++)
        {
            // With Value 3, index 2 plays the stamp, index 3 swings between 0.97 and 1.03, and the
            // rest stay at 1.
            _ticks[i].Zoom = i == Value - 1 ? _stamp.At((float)Math.Min(1, Clock.UnscaledTime - _stampedAt))
                : i == Value && !_isLosses ? 1 + (Breath * MathF.Sin((float)(Clock.UnscaledTime * BreathsASecond % 1) * MathF.Tau)) : 1;
        }
    }

    protected override void OnResized()
    {
        // StepWidth is a whole number: a width of 500 with 3 steps gives 166, so the ticks are 152
        // wide and start at 0, 166 and 332.
        for (var i = 0; i < _ticks.Count; i++)
            (_ticks[i].Size, _ticks[i].Position) = (new(StepWidth - Gap, Rect.Height), new(StepWidth * i, 0));
    }

    private void ShowValue()
    {
        for (var i = 0; i < _ticks.Count; i++)
            _ticks[i].Show(i < Value ? (_isLosses ? _lost : _won) : i == Value && !_isLosses ? _next : _open, i < Value, _isLosses);
    }

    private sealed class Tick : Panel
    {
        private static readonly Picture _tick = Icons.Get("tick");
        private static readonly Picture _cross = Icons.Get("close");

        private readonly Image _done = new() { Anchor = Anchor.Fill, Margins = new(12), StopsPointer = false };
        private readonly Label _number;

        public Tick(int number, bool hasPrize) : base(_open)
        {
            Anchor = Anchor.TopLeft;
            Children =
            [
                _number = new Label($"{number}", Look.Value with { Size = 40, Weight = 800 })
                {
                    Anchor = Anchor.Fill, Align = Anchor.Centre, Wraps = false,
                }, _done,
                new Image(Icons.Get("gold"))
                {
                    Anchor = Anchor.Top, Position = new(0, 14), Size = new(30), StopsPointer = false, Active = hasPrize,
                },
            ];
        }

        public void Show(PanelStyle style, bool isDone, bool isLoss)
        {
            Style = style;
            (_done.Picture, _done.Color, _done.Active) = (isLoss ? _cross : _tick, isLoss ? Look.Ink : Look.OnGold, isDone || isLoss);
            // A loss that hasn't happened yet shows a faint cross in place of its number.
            _done.Alpha = isDone ? 1 : 0.2f;
            (_number.Active, _number.Color) = (!isDone && !isLoss, style == _next ? Look.Amber : Look.Line);
        }
    }
}
