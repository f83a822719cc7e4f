/*
 * Shows for some seconds who destroyed the own tank. Show fills in the flag, the name and the tank
 * line from the killer, then starts the routine Stay, which lands the plate with a zoom and hides
 * it at the end. The plate is inactive until the first Show.
 */
using System.Collections;
using Duskroll.Battle.Sim;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud;

/// Tells the player who has just destroyed the own tank, and with what.
public sealed class KillerPlate : Panel
{
    private static readonly PanelStyle _plate = Look.BattlePlate with { Cut = Look.CutSmall, TopLine = 4, TopLineColor = Look.Enemy };
    private static readonly Curve _landing = Curve.Smooth((0, 1.5f), (0.16f, 1));

    private readonly Image _flag = new() { Size = new(42, 28), StopsPointer = false };
    /// <summary>
    /// A nickname is text of a player's choice, so markup in it is not interpreted.
    /// </summary>
    private readonly Label _name = new(Look.Heading with { Color = Look.Enemy }) { HasMarkup = false, Wraps = false };
    private readonly Label _tank = new(Look.Small with { Color = Look.Ink }) { Wraps = false };

    public KillerPlate() : base(_plate)
    {
        (StopsPointer, Active) = (false, false);
        Components.Add(new HorizontalLayout { Padding = new(26, 12), Spacing = 18, Align = Anchor.Centre, Stretch = false });
        Children =
        [
            new Image(Icons.Get("revenge")) { Size = new(52), StopsPointer = false },
            new VerticalLayout
            {
                Spacing = 1, Align = Anchor.Left, Stretch = false, Children =
                [
                    new Label(Texts.DestroyedBy, Look.Caption) { Wraps = false },
                    new HorizontalLayout { Spacing = 10, Align = Anchor.Left, Stretch = false, Children = [_flag, _name] },
                    _tank,
                ],
            },
        ];
    }

    /// Tells it for some seconds.
    public void Show(TankController killer, float seconds)
    {
        _flag.Picture = killer.UserProfile?.CountryFlag?.Sprite;
        // Without a profile or a flag the picture is null, and the image is switched off.
        _flag.Active = _flag.Picture != null;
        _name.Text = killer.UserProfile?.Nickname ?? "";
        _tank.Text = killer.Tank is { } tank ? $"{tank.Title} · {killer.Energy:N0} / {killer.MaxEnergy:N0}" : "";
        Active = true;
        // Ends the Stay of an earlier call, which would otherwise hide the plate too early and set
        // the zoom as well.
        StopRoutines();
        StartRoutine(Stay(seconds));
    }

    private IEnumerator Stay(float seconds)
    {
        // The zoom goes from 1.5 down to 1 within the first 0.16 s. With seconds at 0 or below the
        // loop is skipped and the plate is hidden.
        for (var time = 0f; time < seconds; time += Clock.Delta)
        {
            Placement.Zoom = _landing.At(time);
            yield return null;
        }
        Active = false;
    }
}
