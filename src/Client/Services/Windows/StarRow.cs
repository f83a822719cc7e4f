/*
 * Shows five star buttons and passes the number of a pressed one to `Chosen`, without lighting
 * anything itself. The owner keeps the chosen number and hands it to `Fill` each frame, which
 * moves `_lit` towards it star by star. `_lit` and `_wait` carry the animation between frames.
 */
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Services.Windows;

/// <summary>Choice of one to five stars, which light up one after the other.</summary>
public sealed class StarRow : HorizontalLayout
{
    private const float StepTime = 0.05f;

    private static readonly Color _dark = new(0x38444E);

    private readonly Star[] _stars;
    private int _lit;
    private float _wait;

    public StarRow()
    {
        Spacing = 12;
        Children = _stars =
        [
            .. Enumerable.Range(1, 5).Select(number => new Star { Size = new(124), Pressed = () => Chosen?.Invoke(number) }),
        ];
    }

    /// <summary>
    /// Read at the moment of a press, so it can be set after the row is built.
    /// </summary>
    public Action<int>? Chosen { get; set; }

    /// <summary>Animates the lit stars towards <paramref name="count"/>. Call it each frame.</summary>
    public void Fill(int count)
    {
        // Runs down while nothing changes too, so the first step after a pause comes at once.
        _wait -= Clock.UnscaledDelta;
        if (_lit == count || _wait > 0)
            return;
        _wait = StepTime;
        if (_lit < count)
            App.GarageAudio?.PlayStar(_lit);
        // One star per step in either direction: from five to two it passes 4 and 3, and only a
        // rising count plays sounds.
        _lit += Math.Sign(count - _lit);
        for (var i = 0; i < _stars.Length; i++)
            _stars[i].IsLit = i < _lit;
    }

    private sealed class Star : Button
    {
        private readonly Image _picture = new(Icons.Get("star-lit")) { Anchor = Anchor.Fill, StopsPointer = false };

        public Star() : base(new ButtonStyle(new(Color.Clear), Look.Ink))
        {
            Shines = false;
            Children = [_picture];
            // Reports the same number as `OnPointerDown`, so a handler of `Chosen` should bear
            // hearing it twice.
            Clicked = () => Pressed?.Invoke();
        }

        public Action? Pressed { get; init; }

        public bool IsLit
        {
            set => (_picture.Grey, _picture.Color) = (!value, value ? Color.White : _dark);
        }

        /// <summary>Reacts when the pointer is pressed, not when it is released.</summary>
        public override void OnPointerDown(PointerEvent pointer)
        {
            base.OnPointerDown(pointer);
            Pressed?.Invoke();
        }
    }
}
