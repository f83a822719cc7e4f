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

    /// <summary>Difference that plus, minus and each step of the slider make.</summary>
    public int Step { get; init; } = 1;

    public int MaxValue
    {
        get;
        set
        {
            field = value;
            Amount = _amount;
        }
    } = 100;

    public int Amount
    {
        get => _amount;
        set
        {
            (_amount, _isWriting) = (Math.Clamp(value, 0, Math.Max(0, MaxValue)), true);
            (_slider.Max, _slider.Value) = (CountSteps(MaxValue), CountSteps(_amount));
            _inputField.Text = _amount.ToString(CultureInfo.InvariantCulture);
            _isWriting = false;
            OnValueChanged?.Invoke(_amount);
        }
    }

    public void Increase() => Amount += Step;

    public void Decrease() => Amount -= Step;

    /// <summary>Number of steps up to an amount. The last one may be smaller.</summary>
    private float CountSteps(int amount) => MathF.Ceiling(amount / (float)Step);

    private void Slide(float steps)
    {
        if (!_isWriting)
            Amount = (int)steps * Step;
    }

    /// <summary>Accepts the digits of any script. Anything but a number counts as 0.</summary>
    private void Type()
    {
        if (_isWriting)
            return;
        var digits = string.Concat(_inputField.Text.Select(
            static letter => char.IsDigit(letter) ? (char)('0' + CharUnicodeInfo.GetDecimalDigitValue(letter)) : letter));
        Amount = int.TryParse(digits, NumberStyles.None, CultureInfo.InvariantCulture, out var typed) ? typed : 0;
    }
}
