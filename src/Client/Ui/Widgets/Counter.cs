using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;

namespace Duskroll.Ui.Widgets;

/// <summary>A number that counts to its new value when it changes while it is visible.</summary>
public sealed class Counter(TextStyle? style = null) : Label(style)
{
    private const float CountTime = 0.6f;

    private double _from;
    private float _passed = CountTime;
    private bool _wasShown;

    /// <summary>Formats the number; by default with thousands separators.</summary>
    public Func<long, string> Format { get; set; } = static value => value.ToString("N0");

    public long Value
    {
        get;
        set
        {
            if (field == value && _wasShown)
                return;
            _from = _wasShown && ActiveInScene ? Current : value;
            _passed = _from == value ? CountTime : 0;
            field = value;
            _wasShown = true;
            Write();
        }
    }

    private double Current => Value - ((Value - _from) * (1 - Maths.Clamp01(_passed / CountTime)));

    /// <summary>Counts from zero to the current value.</summary>
    public void CountUp()
    {
        (_from, _passed) = (0, 0);
        Write();
    }

    /// <summary>Skips the animation. A text that has replaced the number stays.</summary>
    public void Finish()
    {
        if (_passed >= CountTime)
            return;
        _passed = CountTime;
        Write();
    }

    protected override void OnFrame()
    {
        if (_passed >= CountTime)
            return;
        _passed += Clock.UnscaledDelta;
        Write();
    }

    private void Write() => Text = Format((long)Math.Round(Current));
}
