/*
 * Lets the player pick a point on a square minimap and turns it into a world position for a card.
 * Open stores the slot and radius and activates the widget; OnFrame then loads the map data once,
 * places the icons and lets the target ring glide towards _powerUpPos. Clicks and drags on the
 * PlacementArea change only _powerUpPos, which ActivatePowerUp converts and hands to Placed. Map
 * positions are measured from the centre of the square, and both conversions use _factor, so
 * TryGetMap has to succeed before a converted position is meaningful.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Modes;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.View.Hud;

/// <summary>Map on which the player chooses the target position of a card.</summary>
public sealed class PowerUpPlacement : Widget
{
    private const float Side = 860;
    private const float StartDistance = 80;
    /// <summary>
    /// Share of the remaining way that the ring covers per second: a frame of 1/60 s closes 15/60 =
    /// 0.25 of the gap.
    /// </summary>
    private const float GlideSpeed = 15;
    /// <summary>
    /// Size of each icon pool. ShowOthers leaves out tanks beyond it instead of creating more
    /// icons.
    /// </summary>
    private const int MaxTanks = 8;

    private readonly Image[] _teammatesIcons = MakeIcons("dot", 26, Look.Ally);
    private readonly Image[] _enemiesIcons = MakeIcons("diamond", 32, Look.Enemy);
    private readonly Image _playerIcon = new(Icons.Get("player-arrow")) { Size = new(36, 40), StopsPointer = false };
    private readonly Image _conquestAreaImage = new(Icons.Get("dot")) { StopsPointer = false, Active = false };
    private readonly Target _targetArea = new() { Size = new(90) };
    private readonly PlacementArea _placementArea;
    private readonly Image _rawImage;
    private readonly Label _title;
    private readonly Widget _map;
    private MapInfo? _mapInfo;
    private IConquestController? _conquestController;
    private TankController? _player;
    /// <summary>
    /// Map units per world unit on each axis; a world 430 units wide gives 860 / 430 = 2.
    /// </summary>
    private Vector2 _factor = Vector2.One;
    /// <summary>
    /// Chosen point in map units. The drawn ring lags behind it, so confirming during the glide
    /// still uses the final point.
    /// </summary>
    private Vector2 _powerUpPos;
    private float _radius;
    private bool _startPositionPlaced;

    public PowerUpPlacement()
    {
        (Anchor, StopsPointer, Active) = (Anchor.Fill, true, false);
        _placementArea = new PlacementArea
        {
            Size = new(Side), Masks = true, StopsPointer = true, Clicked = OnClickPowerUpPlacement, Dragged = OnDragPowerUpPlacement,
            Children =
            [
                _rawImage = new Image { Anchor = Anchor.Fill, StopsPointer = false },
                _conquestAreaImage, .. _teammatesIcons, .. _enemiesIcons, _playerIcon, _targetArea,
            ],
        };
        Children =
        [
            new Panel(new PanelStyle(Look.Night.Fade(0.72f))) { Anchor = Anchor.Fill, Margins = new(-400), StopsPointer = false },
            _map = new Panel(Look.Window with { TopLine = 4 })
            {
                Size = new(Side + 24), Position = new(-150, 0), Children = [_placementArea],
            },
            _title = new Label(Look.Title with { Size = 32 })
            {
                Anchor = Anchor.Right, Position = new(-60, 190), Size = new(380, 120), Align = Anchor.Right,
            },
            new Button(Texts.PlaceCard, Look.Main)
            {
                Anchor = Anchor.Right, Position = new(-60, 40), Size = new(320, 110), CanFocus = false, Clicked = ActivatePowerUp,
                Children = [new KeyCap(Key.Enter)],
            },
            new Button(Ui.Texts.Cancel, Look.Plain)
            {
                Anchor = Anchor.Right, Position = new(-60, -80), Size = new(320, 84), CanFocus = false, Clicked = () => Active = false,
            },
        ];
    }

    /// <summary>Called with the card's slot and the chosen world position.</summary>
    public Action<int, Vector3>? Placed { get; init; }

    /// <summary>Energy bars by player id, which tell which tanks are visible.</summary>
    public IReadOnlyDictionary<short, EnergyBar> EnergyBars { get; init; } = new Dictionary<short, EnergyBar>();

    /// <summary>Slot of the card to place.</summary>
    public int Card { get; private set; }

    /// <summary>
    /// Active comes last in the tuple, so slot, title and radius are set by the time the widget is
    /// enabled.
    /// </summary>
    public void Open(int slot, PowerUpCardData card) =>
        (Card, _title.Text, _radius, Active) = (slot, card.Title, card.AreaRadius, true);

    /// <summary>
    /// Adds to the chosen point, not to the gliding ring, so fast drags lose no distance. A step
    /// that would leave the map is dropped whole.
    /// </summary>
    public void OnDragPowerUpPlacement(Vector2 way) => PlacePowerUpPositio(_powerUpPos + way);

    public void OnClickPowerUpPlacement(Vector2 place) => PlacePowerUpPositio(place);

    /// <summary>Moves the target; positions outside the map are ignored.</summary>
    public void PlacePowerUpPositio(Vector2 relativePosition)
    {
        // The rectangle runs from -430 to 430 on both axes.
        if (CheckIfInbounds(relativePosition, new(-Side / 2, -Side / 2, Side, Side)))
            _powerUpPos = relativePosition;
    }

    public void ActivatePowerUp()
    {
        // Closes before the callback, so a handler that opens the map again doesn't have it closed
        // afterwards.
        Active = false;
        Placed?.Invoke(Card, GetWorldPosition(_powerUpPos));
    }

    /// <summary>
    /// Points exactly on an edge count as outside. Top is the upper limit of Y.
    /// </summary>
    public static bool CheckIfInbounds(Vector2 pos, Rect rect) =>
        pos.X > rect.X && pos.X < rect.Right && pos.Y > rect.Y && pos.Y < rect.Top;

    /// <summary>
    /// World Z becomes map Y and the height is dropped: with a factor of 2, (10, 3, -20) gives (20,
    /// -40).
    /// </summary>
    public Vector2 GetMinimapPos(Vector3 place) => new Vector2(place.X, place.Z) * _factor;

    /// <summary>
    /// Reverses GetMinimapPos, except that the height is 0 and not that of the terrain.
    /// </summary>
    public Vector3 GetWorldPosition(Vector2 pos) => new(pos.X / _factor.X, 0, pos.Y / _factor.Y);

    protected override void OnEnabled()
    {
        // Makes ShowPlayer put the target ahead of the tank again at each opening.
        _startPositionPlaced = false;
        // At once, since the first picture would show a white map, or all tanks in its middle.
        OnFrame();
    }

    protected override void OnFrame()
    {
        if (!TryGetMap())
            return;
        _player = App.NetworkManager.LocalController;
        // An EMP effect hides the map but not the title and buttons. A missing player counts as
        // unaffected here and is caught by the next check.
        _map.Active = _player is not { Effects.EMP: > 0 };
        if (!_player.Exists() || !_map.Active || Camera.Main is not { } camera)
            return;
        ShowPlayer(_player, camera.Object.Angles.Y);
        ShowOthers(_player);
        // Only teams A and B count as scoring; any other value paints the area in the neutral
        // colour.
        if (_conquestController != null)
            _conquestAreaImage.Color = (_conquestController.ScoringTeam is var team and (GameTeam.A or GameTeam.B)
                ? team == _player.Team ? Look.Ally : Look.Enemy
                : Look.Ink).Fade(0.35f);
        // Diameter in map units: a radius of 20 at a factor of 2 gives 80. One axis serves for
        // both, which keeps the ring round.
        _targetArea.Size = new(2 * _radius * _factor.X);
        // Without the clamp, a frame longer than 1/15 s would carry the ring past its goal.
        _targetArea.Position = Vector2.Lerp(_targetArea.Position, _powerUpPos, Maths.Clamp01(GlideSpeed * Clock.Delta));
    }

    private static Image[] MakeIcons(string icon, float size, Color color) =>
        [.. Enumerable.Range(0, MaxTanks)
            .Select(_ => new Image(Icons.Get(icon)) { Size = new(size), Color = color, StopsPointer = false, Active = false })];

    private bool TryGetMap()
    {
        if (_mapInfo != null)
            return true;
        // The field stays null after a failed search, so the next frame tries again.
        if ((_mapInfo = Utils.FindTypeTag<MapInfo>()) == null)
            return false;
        _rawImage.Picture = _mapInfo.MinimapImage;
        _factor = new Vector2(Side) / _mapInfo.MapSize;
        // Searched only once, together with the map. Without a controller the area stays hidden.
        _conquestController = Host.Scenes.Find<IConquestController>();
        _conquestAreaImage.Active = _conquestController != null;
        (_conquestAreaImage.Position, _conquestAreaImage.Size) =
            (_mapInfo.ConquestPosition * _factor, 2 * _mapInfo.ConquestRadius * _factor);
        return true;
    }

    private void ShowPlayer(TankController player, float heading)
    {
        (_playerIcon.Position, _playerIcon.Angle, _playerIcon.Active) = (GetMinimapPos(player.Object.Position), -heading, player.IsAlive);
        if (_startPositionPlaced)
            return;
        _startPositionPlaced = true;
        // Heading 0 points up the map and 90 to the right, so at 90 the target starts 80 units to
        // the right of the tank.
        var (sin, cos) = MathF.SinCos(heading * Maths.ToRadians);
        // Limits the start to -429 to 429, inside the strict bounds of CheckIfInbounds. Setting
        // both positions makes the ring appear there without a glide.
        _powerUpPos = _targetArea.Position = Vector2.Clamp(
            _playerIcon.Position + (new Vector2(sin, cos) * StartDistance), new(1 - (Side / 2)), new((Side / 2) - 1));
    }

    private void ShowOthers(TankController player)
    {
        // Each counter is both the number of icons used and the index of the next free one.
        var (mates, enemies) = (0, 0);
        foreach (var tank in App.NetworkManager.SpawnedOnClient)
        {
            if (!tank.Exists() || tank == player || !tank.IsAlive)
                continue;
            if (tank.Team == player.Team && tank.Team != GameTeam.None && mates < MaxTanks)
                Put(_teammatesIcons[mates++], tank, Look.Ally);
            else if (tank.Team != player.Team && enemies < MaxTanks
                && MinimapController.Detect(player, tank, EnergyBars) is { } color)
                Put(_enemiesIcons[enemies++], tank, color);
        }
        // Icons are reused by index, so those left over from a frame with more tanks must be
        // hidden.
        for (; mates < MaxTanks; mates++)
            _teammatesIcons[mates].Active = false;
        for (; enemies < MaxTanks; enemies++)
            _enemiesIcons[enemies].Active = false;
    }

    private void Put(Image icon, TankController tank, Color color) =>
        (icon.Position, icon.Color, icon.Active) = (GetMinimapPos(tank.Object.Position), color, true);

    /// <summary>The card's area, with a crosshair over the whole map.</summary>
    private sealed class Target : Widget
    {
        protected override void OnFrame() => Repaint();

        protected override void Paint(Painter painter)
        {
            var place = Position;
            // Painting is relative to the ring, so subtracting its position keeps the ends at the
            // map's edges: at X = 100 the line runs from -530 to 330.
            painter.Line(new(-(Side / 2) - place.X, 0), new((Side / 2) - place.X, 0), 2, Look.Amber.Fade(0.6f));
            painter.Line(new(0, -(Side / 2) - place.Y), new(0, (Side / 2) - place.Y), 2, Look.Amber.Fade(0.6f));
            painter.Arc(default, Width / 2, 5, 0, 360, Look.Amber);
        }
    }

    /// <summary>Receives the clicks and drags that move the target.</summary>
    private sealed class PlacementArea : Widget, IPointerClick, IDrag
    {
        public required Action<Vector2> Clicked { get; init; }

        public required Action<Vector2> Dragged { get; init; }

        /// <summary>The end of a drag isn't a click.</summary>
        public void OnPointerClick(PointerEvent pointer)
        {
            if (!pointer.IsDragging)
                Clicked(Placement.ToLocal(pointer.Position));
        }

        /// <summary>
        /// Converting both ends of the movement and subtracting gives the way in map units rather
        /// than screen units.
        /// </summary>
        public void OnDrag(PointerEvent pointer) =>
            Dragged(Placement.ToLocal(pointer.Position) - Placement.ToLocal(pointer.Position - pointer.Delta));
    }
}
