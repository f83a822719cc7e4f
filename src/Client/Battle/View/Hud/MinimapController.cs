/*
 * Draws the battle around the player's tank. SetUp waits for the map's data, then derives the
 * scale between world and map and looks up the controllers of the game modes. From then on
 * OnAfterFrame sorts the spawned tanks into the player's and the others, applies EMP and UAV
 * effects, and calls UpdateMap. Everything placed on the map goes through GetMinimapPos and is
 * clamped to a circle of _maskRadius around the player, so the zoom has to be set before any icon
 * is placed.
 */
using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Modes;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// <summary>Round minimap that follows the player and turns with the camera. Shows allies, and enemies within radio range while they are
/// visible or firing.</summary>
public sealed partial class MinimapController : Widget
{
    private static readonly Color _seen = new(1, 0, 0);

    /// <summary>
    /// The tanks other than the player's, collected anew in each frame.
    /// </summary>
    private readonly List<TankController> _duroz = [];
    private TankNetworkManager _tankNetworkManager = null!;
    /// <summary>
    /// Stays set after the tank has left the spawned list, hence the Exists check before use.
    /// </summary>
    private TankController? _player;
    private MapInfo? _mapInfo;
    private IConquestController? _conquestController;
    private ICaptureTheFlagController? _captureTheFlagController;
    /// <summary>
    /// Map units per world unit on each axis, set once by SetUp.
    /// </summary>
    private Vector2 _factor;
    /// <summary>
    /// Radius of the visible circle in map units, not in screen units. It is 0 until the first
    /// Zoom.
    /// </summary>
    private float _maskRadius;
    private Vector2 _conquestImagePos;
    private float _conquestRadius;
    private Vector2 _flagAreaAPos;
    private Vector2 _flagAreaBPos;
    private bool _empPlaying;

    /// <summary>Energy bars by player id, which tell which tanks are visible.</summary>
    public IReadOnlyDictionary<short, EnergyBar> EnergyBars { get; init; } = new Dictionary<short, EnergyBar>();

    /// <summary>Power-ups to show; destroyed ones are removed from the list.</summary>
    public List<PowerUpMinimapIcon.PowerUpMinimapIconData> PowerUps { get; init; } = [];

    public BattleAudio? Audio { get; init; }

    /// <summary>Runs after the tanks and the camera were moved.</summary>
    public override AfterFramePlace AfterFramePlace => AfterFramePlace.Screen;

    /// <summary>Magnifies the map, which then shows a smaller area.</summary>
    public new void Zoom(float scale)
    {
        // The radius check lets the first call through even if the scale already matches;
        // otherwise _maskRadius would stay 0 and every icon would be clamped to the middle.
        if (_map.Scale == scale && _maskRadius > 0)
            return;
        _map.Scale = scale;
        // A magnified map shows less within the same circle: at a width of 400, scale 1 gives a
        // radius of 200 and scale 2 gives 100.
        _maskRadius = Width / 2 / scale;
    }

    /// <summary>Converts a world position (x and z) to map coordinates.</summary>
    public Vector2 GetMinimapPos(Vector2 pos) => pos * _factor;

    protected override void OnStart()
    {
        _tankNetworkManager = App.NetworkManager;
        StartRoutine(SetUp());
    }

    protected override void OnAfterFrame()
    {
        // SetUp doesn't yield again once it has found the map's data, so a value here means that
        // the factor and the radius are set too.
        if (_mapInfo == null)
            return;
        _duroz.Clear();
        foreach (var tank in _tankNetworkManager.SpawnedOnClient)
        {
            if (!tank.Exists())
                continue;
            if (!tank.IsLocalPlayer)
            {
                _duroz.Add(tank);
                continue;
            }
            _player = tank;
            // Returning here skips UpdateMap, so the incomplete list of tanks isn't used and the
            // hidden map keeps its last positions.
            if (Jam(tank.Effects.EMP > 0))
                return;
            Scout(tank.Effects.UAV > 0);
        }
        if (_player.Exists() && Camera.Main is { } camera)
            UpdateMap(_player, camera.Object.Angles.Y);
    }

    /// <summary>Stops the looping EMP sound.</summary>
    protected override void OnDisabled()
    {
        // Clears the flag along with the sound, so that Jam starts the sound again if the EMP
        // still lasts when the widget is back.
        if (_empPlaying)
            Audio?.PlayEmp(_empPlaying = false);
    }

    private IEnumerator SetUp()
    {
        // The map's data may appear later than this widget, so it is looked for every 0.1 seconds.
        while ((_mapInfo = Utils.FindTypeTag<MapInfo>()) == null)
            yield return Wait.Seconds(0.1f);
        _conquestController = Host.Scenes.Find<IConquestController>();
        _captureTheFlagController = Host.Scenes.Find<ICaptureTheFlagController>();
        (_rawImage.Map, _rawImage.Ground) = (_mapInfo.MinimapImage, _mapInfo.Ground);
        // A picture 1024 wide for a map 512 wide gives a factor of 2. Without a picture, map
        // coordinates equal world coordinates.
        _factor = _mapInfo.MinimapImage is { } picture ? new Vector2(picture.Width, picture.Height) / _mapInfo.MapSize : Vector2.One;
        Zoom(1);
        if (_conquestController != null)
        {
            _conquestAreaImage.Active = true;
            _conquestImagePos = GetMinimapPos(_mapInfo.ConquestPosition);
            _conquestRadius = _mapInfo.ConquestRadius * _factor.X;
        }
        if (_captureTheFlagController is { } flags)
        {
            _flagAreaA.Active = _flagAreaB.Active = _flagA.Active = _flagB.Active = true;
            (_flagAreaAPos, _flagAreaBPos) = (PlaceOf(flags.SpawnAPosition), PlaceOf(flags.SpawnBPosition));
        }
    }

    /// <summary>Blanks the map while an EMP affects the player's tank; returns <paramref name="jammed"/>.</summary>
    private bool Jam(bool jammed)
    {
        // Equality means that the map is in the wrong state, as it must be active exactly when it
        // isn't jammed. The widgets are thus touched only when the state changes.
        if (_map.Active == jammed)
        {
            _map.Active = !jammed;
            _empAttackEffect.Active = jammed;
            _playerIcon.Active = !jammed;
        }
        // Tracked apart from the map's state, because OnDisabled stops the sound without showing
        // the map again.
        if (_empPlaying != jammed)
        {
            _empPlaying = jammed;
            Audio?.PlayEmp(jammed);
        }
        return jammed;
    }

    /// <summary>Shows that a scout plane reveals the enemies.</summary>
    private void Scout(bool scouting)
    {
        // The overlay's previous state serves as memory, so the sound plays once at the start of
        // the effect. The check must come before the assignment below.
        if (scouting && !_uavEffect.Active)
            Audio?.PlayUavSound();
        _uavEffect.Active = scouting;
    }

    private void UpdateMap(TankController player, float heading)
    {
        var view = player.Effects.MapFovModifier.Current;
        // Equals 2 - Scale - Bias, so a wider view zooms out: Scale 1.2 and Bias 0 give 0.8, and
        // the visible radius grows from 200 to 250.
        Zoom(1 - (view.Scale - 1 + view.Bias));
        var middle = PlaceOf(player.TankBody.Position);
        // Shifts the map against the player's place, which brings that place to the pivot of _map.
        _rawImage.Position = -middle;
        _rawImage.ShowAround(middle, _maskRadius);
        _map.Angle = heading;
        _playerIcon.Active = player.IsAlive;
        var (mates, enemies) = (0, 0);
        foreach (var tank in _duroz)
        {
            if (!tank.IsAlive)
                continue;
            if (tank.Team == player.Team)
            {
                if (mates < _teammatesIcons.Length)
                    Put(_teammatesIcons[mates++], tank.TankBody, middle);
            }
            else if (enemies < _enemiesIcons.Length && Detect(player, tank, EnergyBars) is { } color)
            {
                _enemiesIcons[enemies].Color = color;
                Put(_enemiesIcons[enemies++], tank.TankBody, middle);
            }
        }
        // Switches off icons left from an update that showed more tanks.
        HideRest(_teammatesIcons, mates);
        HideRest(_enemiesIcons, enemies);
        UpdatePowerUps(middle);
        UpdateAreas(player, middle);
    }

    /// <summary>Colour of an enemy on the map, or null when hidden. Hidden enemies are revealed for a moment when they fire.</summary>
    internal static Color? Detect(TankController player, TankController enemy, IReadOnlyDictionary<short, EnergyBar> bars)
    {
        // The order decides. A UAV reveals enemies at any distance; without it, being out of
        // signal range hides even an enemy that is in view or firing.
        if (player.Effects.UAV > 0)
            return _seen;
        if (!player.HasSignalToReach(enemy))
            return null;
        if (bars.TryGetValue(enemy.UserId, out var bar) && bar.InView)
            return _seen;
        // The mark fades as the shot goes on: after a quarter of ShotTime the factor is 1 - 0.25 =
        // 0.75.
        return enemy.TankVisual is { Shooting: true } visual ? _seen.Fade(1 - (visual.ShootElapsed / visual.ShotTime)) : null;
    }

    private void UpdatePowerUps(Vector2 middle)
    {
        var used = 0;
        for (var i = 0; i < PowerUps.Count; i++)
        {
            if (PowerUps[i].Target.Destroyed)
            {
                // Stepping back makes the loop visit the entry that has just moved into this
                // index.
                PowerUps.RemoveAt(i--);
                continue;
            }
            // Continues instead of leaving the loop, so that destroyed entries are removed even
            // when the icons have run out.
            if (used == _powerUpIcons.Length)
                continue;
            var icon = _powerUpIcons[used++];
            icon.SetUp(PowerUps[i]);
            // Cancels the turn of _map, which keeps the picture upright.
            icon.Angle = -_map.Angle;
            Put(icon, PowerUps[i].Target, middle);
        }
        HideRest(_powerUpIcons, used);
    }

    private void UpdateAreas(TankController player, Vector2 middle)
    {
        const float Smallest = 22;
        // A margin keeps the conquest area and the flags within the circle.
        if (_conquestController is { } conquest)
        {
            // An area that reaches beyond the circle shrinks towards its near edge, so that a player outside it isn't shown inside.
            var near = Vector2.Distance(_conquestImagePos, middle) - _conquestRadius;
            // With an area radius of 60, a circle of 200 and a distance of 180, near is 120 and
            // the radius becomes (200 - 120) / 2 = 40. Its centre is then clamped to 160, so the
            // mark spans 120 to 200 and keeps its true near edge. Farther away the radius stops at
            // 22, unless the area itself is smaller.
            var radius = MathF.Min(_conquestRadius, MathF.Max(Smallest, (_maskRadius - near) / 2));
            _conquestAreaImage.Size = new(2 * radius);
            _conquestAreaImage.Position = Clamp(_conquestImagePos, middle, _maskRadius - radius);
            _conquestAreaImage.Color = (conquest.ScoringTeam is GameTeam.A or GameTeam.B
                ? conquest.ScoringTeam == player.Team ? Look.Ally : Look.Enemy
                : Look.Ink).Fade(0.35f);
        }
        if (_captureTheFlagController is not { } flags)
            return;
        _flagAreaA.Position = Clamp(_flagAreaAPos, middle, _maskRadius);
        _flagAreaB.Position = Clamp(_flagAreaBPos, middle, _maskRadius);
        // The smaller radius leaves room for the flag's picture, while the flag areas may lie with
        // their centres on the edge.
        _flagA.Position = Clamp(PlaceOf(flags.FlagAPosition), middle, _maskRadius - _flagA.Height);
        _flagB.Position = Clamp(PlaceOf(flags.FlagBPosition), middle, _maskRadius - _flagB.Height);
        _flagA.Angle = _flagB.Angle = -_map.Angle;
        (_flagA.Color, _flagB.Color) = player.Team == GameTeam.A ? (Look.Ally, Look.Enemy) : (Look.Enemy, Look.Ally);
        (_flagAreaA.Color, _flagAreaB.Color) = (_flagA.Color.Fade(0.4f), _flagB.Color.Fade(0.4f));
    }

    /// <summary>
    /// The map is seen from above, so the height Y is dropped.
    /// </summary>
    private Vector2 PlaceOf(Vector3 point) => GetMinimapPos(new(point.X, point.Z));

    private void Put(Widget icon, SceneObject item, Vector2 middle)
    {
        icon.Position = Clamp(PlaceOf(item.Position), middle, _maskRadius);
        icon.Active = true;
    }

    /// <summary>Moves positions outside the circle to its edge.</summary>
    private static Vector2 Clamp(Vector2 place, Vector2 middle, float radius)
    {
        var way = place - middle;
        var length = way.Length();
        // Shortens the offset but keeps its direction: (30, 40) has length 50, and with a radius
        // of 25 becomes (15, 20).
        return length > radius ? middle + (way * (radius / length)) : place;
    }

    /// <summary>
    /// Starts at the count of icons in use, so the icons before it stay as they are.
    /// </summary>
    private static void HideRest(Widget[] icons, int used)
    {
        for (; used < icons.Length; used++)
            icons[used].Active = false;
    }
}
