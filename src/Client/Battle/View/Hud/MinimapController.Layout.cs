/*
 * Builds the minimap's widgets: a round plate, the map layer that turns and zooms, and overlays
 * that stay fixed in front of the player. The icons of tanks and power-ups are created here in
 * fixed numbers and start inactive; UpdateMap and its helpers then only place, colour and hide
 * them, so no icon is created during a battle.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud;

public sealed partial class MinimapController
{
    private const float Diameter = 400;
    private const float Rim = 8;
    /// <summary>
    /// Size of each team's pool. UpdateMap leaves out living tanks beyond this number.
    /// </summary>
    private const int MaxTanks = 8;
    private const int MaxPowerUps = 12;

    /// <summary>
    /// The pools are filled from the front in each update and HideRest switches off the tail, so an
    /// index isn't tied to a particular tank.
    /// </summary>
    private readonly Image[] _teammatesIcons = new Image[MaxTanks];
    private readonly Image[] _enemiesIcons = new Image[MaxTanks];
    private readonly PowerUpMinimapIcon[] _powerUpIcons = new PowerUpMinimapIcon[MaxPowerUps];
    /// <summary>
    /// Takes the angle and the zoom, while _rawImage inside it takes the offset. This split makes
    /// the map turn around the player instead of around the middle of the picture.
    /// </summary>
    private Widget _map = null!;
    private MapView _rawImage = null!;
    private Image _playerIcon = null!;
    private Image _conquestAreaImage = null!;
    private Image _flagAreaA = null!;
    private Image _flagAreaB = null!;
    private Image _flagA = null!;
    private Image _flagB = null!;
    private Widget _empAttackEffect = null!;
    private Widget _uavEffect = null!;

    protected override void Build()
    {
        Size = new(Diameter);
        // The pools must be full before Children is assigned, because their elements are spread
        // into the list there.
        for (var i = 0; i < MaxTanks; i++)
        {
            _teammatesIcons[i] = Mark("dot", 24, Look.Ally);
            _enemiesIcons[i] = Mark("diamond", 30, Look.Enemy);
        }
        for (var i = 0; i < MaxPowerUps; i++)
            _powerUpIcons[i] = new PowerUpMinimapIcon { Active = false };
        Children =
        [
            new Panel(new PanelStyle(Look.Night.Fade(0.7f)) { Radius = (Diameter / 2) + Rim, Border = Rim, BorderColor = Look.Line })
            {
                // The negative margin lets the plate stand out by the rim on each side: 400 + 2 ×
                // 8 = 416 across, which fits its radius of 200 + 8.
                Anchor = Anchor.Fill, Margins = new(-Rim), StopsPointer = false,
            },
            _map = new Widget
            {
                Children =
                [
                    _rawImage = new MapView
                    {
                        Children =
                        [
                            _conquestAreaImage = Mark("dot", 1, Look.Ink), _flagAreaA = Mark("dot", 44, Look.Ally),
                            _flagAreaB = Mark("dot", 44, Look.Enemy),
                            .. _powerUpIcons, .. _teammatesIcons, .. _enemiesIcons,
                            _flagA = Mark("flag", 40, Look.Ally), _flagB = Mark("flag", 40, Look.Enemy),
                        ],
                    },
                ],
            },
            _playerIcon = new Image(Icons.Get("player-arrow")) { Size = new(30, 33), StopsPointer = false },
            _empAttackEffect = new Label(Texts.NoSignal, Look.Strong with { Color = Look.Bad }) { Active = false },
            _uavEffect = new Panel(new PanelStyle(Color.Clear) { Radius = Diameter / 2, Border = 5, BorderColor = Look.Amber })
            {
                Anchor = Anchor.Fill, Margins = new(8), StopsPointer = false, Active = false,
            },
        ];
    }

    /// <summary>
    /// The size given here is final for the tank and flag marks, but the conquest area's 1 is only
    /// a start value that UpdateAreas replaces.
    /// </summary>
    private static Image Mark(string icon, float size, Color color) =>
        new(Icons.Get(icon)) { Size = new(size), Color = color, StopsPointer = false, Active = false };
}
