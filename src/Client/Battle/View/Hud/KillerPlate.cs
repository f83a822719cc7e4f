/*
 * Fills a plate with a snapshot of the tank that destroyed the player. Build creates it hidden; a
 * call of Show then copies name, flag, tank, picture and energy from the controller, or hides the
 * plate for null. Nothing here follows the killer afterwards, so later changes need another call.
 */
using Duskroll.Battle.Sim;
using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud;

/// <summary>Shows who destroyed the player's tank, with the killer's tank and remaining energy.</summary>
public sealed class KillerPlate : Widget
{
    private Image _flag = null!;
    private Label _name = null!;
    private Label _tank = null!;
    private Image _picture = null!;
    private Label _left = null!;
    private Gauge _energy = null!;

    /// <summary>Hides the plate when there is no killer.</summary>
    public void Show(TankController? killer)
    {
        Active = killer != null;
        if (killer == null)
            return;
        // Profile, country and tank may each be missing: the flag is then hidden, and the name or
        // tank title is empty.
        _flag.Picture = killer.UserProfile?.CountryFlag?.Sprite;
        _flag.Active = _flag.Picture != null;
        _name.Text = killer.UserProfile?.Nickname ?? "";
        _tank.Text = killer.Tank is { } tank ? tank.Title : "";
        _picture.Picture = killer.Tank?.Data.Thumbnail;
        (_left.Text, _energy.Value) = ($"{killer.Energy:N0} / {killer.MaxEnergy:N0}", killer.EnergyRatio);
    }

    protected override void Build()
    {
        Active = false;
        // Assigns the fields that Show writes to, so Build must have run first. The nickname has
        // markup turned off, so that characters typed by a player are not taken for formatting.
        Children =
        [
            _picture = new Image { Anchor = Anchor.Fill, Margins = new(130, 64, 0, 24), StopsPointer = false },
            new Label(Texts.DestroyedBy, Look.Caption) { Anchor = Anchor.TopLeft, Wraps = false },
            new HorizontalLayout
            {
                Anchor = Anchor.TopLeft, Position = new(0, -32), Spacing = 10, Align = Anchor.Left, Stretch = false,
                Children =
                [
                    _flag = new Image { Size = new(42, 28), StopsPointer = false },
                    _name = new Label(Look.Heading with { Color = Look.Enemy }) { HasMarkup = false, Wraps = false },
                ],
            },
            _tank = new Label(Look.Strong) { Anchor = Anchor.TopLeft, Position = new(0, -84), Wraps = false },
            _left = new Label(Look.Small with { Color = Look.Ink }) { Anchor = Anchor.BottomLeft, Position = new(0, 28), Wraps = false },
            _energy = new Gauge { Anchor = Anchor.BottomEdge, Height = 18, Color = Look.Enemy },
        ];
    }
}
