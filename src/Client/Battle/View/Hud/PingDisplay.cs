/*
 * Shows the latest ping as a number beside a network icon, both in the same colour. The icon is
 * built inactive and appears with the first call of Show, so it doesn't suggest a quality before
 * there is a value.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud;

/// <summary>Round-trip time to the server in milliseconds, with a colour for its quality.</summary>
public sealed class PingDisplay : HorizontalLayout
{
    private const int GoodPing = 200;
    private const int FairPing = 400;

    private Image _networkStatus = null!;
    private NumberLabel _pingText = null!;

    public void Show(int milliseconds)
    {
        _networkStatus.Active = true;
        _pingText.Number = milliseconds;
        // The bounds are inclusive: 200 is still green, 201 to 400 is yellow, and 401 is red.
        _networkStatus.Color = _pingText.Color = milliseconds <= GoodPing ? new(0, 1, 0)
            : milliseconds <= FairPing ? new(1, 0.92f, 0.016f)
            : new(1, 0, 0);
    }

    protected override void Build()
    {
        (Spacing, Stretch) = (8, false);
        Children =
        [
            _networkStatus = new Image(Icons.Get("network")) { Size = new(26), StopsPointer = false, Active = false },
            _pingText = new NumberLabel(
                Look.Strong with { Size = 21, Outline = 2, OutlineColor = Look.Night.Fade(0.6f) },
                $"{{0}} {Texts.Milliseconds}"),
        ];
    }
}
