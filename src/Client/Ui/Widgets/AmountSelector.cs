using System.Globalization;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>Selects an amount from 0 to <see cref="MaxValue"/> with a slider, with plus and minus, or by typing it.</summary>
public sealed class AmountSelector : HorizontalLayout
{
    private readonly Slider _slider;
    private readonly InputField _inputField;
    private int _amount;
    private bool _isWriting;

    public AmountSelector()
    {
        (Height, Spacing, Align) = (Look.Touch, 16, Anchor.Centre);
        Children =
        [
            new Button("−", Look.Icon) { Width = Look.Touch, Clicked = Decrease },
            _slider = new Slider { Grow = 1, WholeNumbers = true, Changed = Slide },
            new Button("+", Look.Icon) { Width = Look.Touch, Clicked = Increase },
            _inputField = new InputField { Width = 150, Limit = 9, Text = "0", Changed = _ => Type() },
        ];
    }

    /// <summary>Called with each amount that is selected, also by code.</summary>
    public Action<int>? OnValueChanged { get; set; }

    /// <summary>Difference that plus and minus make, and to whose multiples the slider snaps.</summary>
    public int Step { get; init; } = 1;

    public int MaxValue
    {
        get;
        set
        {
            (field, _isWriting) = (value, true);
            _slider.Max = value;
            Amount = _amount;
        }
    } = 100;

    public int Amount
    {
        get => _amount;
        set
        {
            (_amount, _isWriting) = (Math.Clamp(value, 0, Math.Max(0, MaxValue)), true);
            (_slider.Value, _inputField.Text) = (_amount, _amount.ToString(CultureInfo.InvariantCulture));
            _isWriting = false;
            OnValueChanged?.Invoke(_amount);
        }
    }

    public void Increase() => Amount += Step;

    public void Decrease() => Amount -= Step;

    private void Slide(float value)
    {
        if (!_isWriting)
            Amount = value >= MaxValue ? MaxValue : (int)MathF.Round(value / Step) * Step;
    }

    /// <summary>Anything but a number counts as 0.</summary>
    private void Type()
    {
        if (!_isWriting)
            Amount = int.TryParse(_inputField.Text, NumberStyles.None, CultureInfo.InvariantCulture, out var typed) ? typed : 0;
    }
}
