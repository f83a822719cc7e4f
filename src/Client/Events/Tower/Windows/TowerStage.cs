/*
 * Runs the tower's 3D scene inside the menus' hangar, which it borrows from one owner window at a
 * time. ShowWhole and ShowLift take the stage over, which hides the hangar's own place and camera
 * and builds the tower and tank if missing, and then set a camera flight that OnFrame plays. Ride,
 * BlowUp and Repair animate the scene afterwards. End destroys the tower and tank and gives the
 * hangar back, but only for the current owner, because the next window may have taken the stage
 * before the previous one is dismissed.
 */
using System.Collections;
using Duskroll.Battle.View;
using Duskroll.Battle.View.Tanks;
using Duskroll.Crates;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Engine.Physics;
using Duskroll.Garage.Windows;
using Duskroll.Players;

namespace Duskroll.Events.Tower.Windows;

/// <summary>3D scene of the fortune tower, with the player's tank on its lift. The camera shows the whole tower, or the lift from the
/// side.</summary>
public sealed class TowerStage : Component
{
    /// <summary>Height of the first floor above the ground, in metres.</summary>
    private const float Base = 0.5f;

    private const float OpeningTime = 1.2f;
    private const float FlightTime = 0.5f;
    private const float RideTime = 1.2f;
    private const float ShakeTime = 0.4f;
    private const float ShakeWidth = 0.16f;
    private const float MendTime = 0.7f;

    private static readonly Color _plain = new(0xFFD9A8);
    private static readonly Color _safe = new(0x9BE05A);
    private static readonly Color _gold = new(0xFFD24A);
    private static readonly Vector3 _tankPlace = new(0.1f, 0, -ModelKit.TowerLift);

    /// <summary>
    /// _foot and _whole share the camera's position and differ only in the target's height, 4
    /// against 24.5, so the opening tilts the camera without moving it.
    /// </summary>
    private static readonly Parade.View _foot = new(new(-19, 2.2f, -55), new(-16.5f, 4, 0), 55);
    private static readonly Parade.View _whole = new(new(-19, 2.2f, -55), new(-16.5f, 24.5f, 0), 55);
    private static readonly Parade.View _lift = new(new(2, 3, -34), new(7.6f, 2.6f, 0), 30);

    /// <summary>
    /// Holds the camera, the lift and the tank, which all keep their place while the tower moves.
    /// It outlives End and is only switched off there.
    /// </summary>
    private readonly SceneObject _place = new("Before the tower") { Active = false };
    private readonly Camera _camera = new() { KeepsWidth = true, Object = { Tag = Camera.MainTag } };
    private Hangar _hangar = null!;
    private SceneObject? _tower;
    private TankBody? _tank;
    /// <summary>
    /// The window that holds the stage; null while the hangar is in normal use, and OnFrame then
    /// does nothing.
    /// </summary>
    private object? _owner;
    private (Parade.View From, Parade.View To) _view;
    /// <summary>
    /// Target of the latest flight, kept as it was before ForReaders, so that ShowLift can start
    /// from it without applying ForReaders twice.
    /// </summary>
    private Parade.View _last;
    /// <summary>
    /// Seconds flown, never more than _flight. The two being equal means that the flight is over,
    /// which SwitchOn also relies on.
    /// </summary>
    private float _time;
    private float _flight;
    /// <summary>
    /// Seconds of shaking left.
    /// </summary>
    private float _shake;

    /// <summary>The stage in the menus' hangar, created on first use; null without a hangar.</summary>
    public static TowerStage? Current =>
        Host.Current.Scenes.Find<Hangar>() is { } hangar ? hangar.Get<TowerStage>() ?? hangar.Object.Add(new TowerStage()) : null;

    /// <summary>Floor of the lift; fractional while it moves.</summary>
    public float Floor
    {
        get;
        private set
        {
            field = value;
            // Floor 1 has height 0 and floor 3 has two floor heights. _place is a child of the
            // surroundings, so its opposite shift cancels theirs and the lift stands still. The
            // initial value 1 bypasses this setter, which needs _hangar.
            var height = (value - 1) * ModelKit.TowerFloorHeight;
            // The lift keeps its place and the surroundings move down.
            (_hangar.Surroundings.LocalPosition, _place.LocalPosition) = (new(0, -height - Base, 0), new(0, height + Base, 0));
        }
    } = 1;

    /// <summary>
    /// True only while RideTo runs. ShowLift and End clear it themselves, since stopping the
    /// routine skips its last line.
    /// </summary>
    public bool IsRiding { get; private set; }

    /// <summary>Moves the camera up the tower while the lamps go on floor by floor.</summary>
    public void ShowWhole(object owner, int floors)
    {
        // The tower must exist before SwitchOn looks for its lamps, and the flight must be set
        // before that too, because SwitchOn waits only while _time is below _flight.
        TakeOver(owner, floors);
        Floor = 1;
        MoveCamera(_foot, _whole, OpeningTime);
        StartRoutine(SwitchOn(floors));
    }

    /// <summary>Skips the opening animation.</summary>
    public void SkipOpening() => _time = _flight;

    /// <summary>Shows the lift from the side, on a floor.</summary>
    public void ShowLift(object owner, int floors, int floor)
    {
        // Read before TakeOver replaces the owner. On a fresh stage the camera starts at the lift;
        // otherwise it flies there from its last target.
        var isNew = _owner == null;
        TakeOver(owner, floors);
        // Ends an opening, ride or repair that is still running. What these would have finished is
        // then set directly: the floor, the lamps and the tank.
        StopRoutines();
        (Floor, IsRiding) = (floor, false);
        foreach (var lamps in FindLamps())
            lamps.Enabled = true;
        MoveCamera(isNew ? _lift : _last, _lift, FlightTime);
        Restore();
    }

    /// <summary>Moves the lift to a floor.</summary>
    public void Ride(int floor) => StartRoutine(RideTo(floor));

    /// <summary>Plays the explosion of the tank on a mine.</summary>
    public void BlowUp()
    {
        _tank?.Explode();
        _shake = ShakeTime;
    }

    /// <summary>Reassembles the exploded tank.</summary>
    public void Repair() => StartRoutine(Gather());

    /// <summary>Restores the hangar, unless another window has taken over the stage.</summary>
    public void End(object owner)
    {
        // A window that has already been replaced must not tear down the scene of its successor.
        if (_owner != owner)
            return;
        StopRoutines();
        // Floor has shifted the surroundings, so the hangar would otherwise stay displaced.
        _hangar.Surroundings.LocalPosition = default;
        (_owner, IsRiding) = (null, false);
        _tank?.Object.Destroy();
        _tower?.Destroy();
        // Build moved the lift out of the tower, so destroying the tower doesn't remove it.
        _place.Find("Lift")?.Destroy();
        (_tank, _tower) = (null, null);
        (_hangar.Place.Active, _hangar.Camera.Enabled, _place.Active) = (true, true, false);
    }

    protected override void OnCreated()
    {
        // Current adds this component to the hangar's own object, which is why the hangar is found
        // here.
        _hangar = Get<Hangar>()!;
        _hangar.Surroundings.AddChild(_place);
        _place.AddChild(_camera.Object);
    }

    protected override void OnFrame()
    {
        if (_owner == null)
            return;
        _time = MathF.Min(_flight, _time + Clock.UnscaledDelta);
        _shake = MathF.Max(0, _shake - Clock.UnscaledDelta);
        // A flight of 0 seconds goes straight to its target and avoids a division by zero.
        var part = _flight == 0 ? 1 : Ease(_time / _flight);
        var (from, to) = (Vector3.Lerp(_view.From.From, _view.To.From, part), Vector3.Lerp(_view.From.To, _view.To.To, part));
        // The swing shrinks with the time left: up to 0.16 at 0.4 s and 0.08 at 0.2 s. It is added
        // to the position only, so the camera's direction stays steady.
        var shake = new Vector3(MathF.Sin(_shake * 90), MathF.Cos(_shake * 71), 0) * (ShakeWidth * _shake / ShakeTime);
        (_camera.Object.LocalPosition, _camera.Object.LocalRotation) = (from + shake, Maths.LookRotation(to - from));
        _camera.FieldOfView = Maths.Lerp(_view.From.Width, _view.To.Width, part);
    }

    private void TakeOver(object owner, int floors)
    {
        // While a tower stands it is reused, and floors has no effect. A missing tank is tried
        // again at each takeover.
        _owner = owner;
        (_hangar.Place.Active, _hangar.Camera.Enabled, _place.Active) = (false, false, true);
        _hangar.Companion = null;
        if (_tower == null)
            Build(floors);
        if (_tank == null && App.UserProfile is { } profile)
            BringTank(profile);
    }

    private IEnumerator Gather()
    {
        for (var passed = 0f; passed < MendTime; passed += Clock.UnscaledDelta)
        {
            _tank?.Gather(Ease(passed / MendTime));
            yield return null;
        }
        Restore();
    }

    /// <summary>
    /// Also called by ShowLift, so that a tank left exploded is whole again without the animation.
    /// </summary>
    private void Restore()
    {
        _tank?.Respawn();
        _tank?.ExplodedVisual.Active = false;
        _tank?.VisualCustoms.ResetMaterial();
    }

    /// <summary>
    /// Equal views need no flight, so the duration becomes 0 and the next OnFrame shows the target.
    /// </summary>
    private void MoveCamera(Parade.View from, Parade.View to, float seconds) =>
        (_last, _view, _time, _flight) = (to, (from.ForReaders(), to.ForReaders()), 0, from == to ? 0 : seconds);

    private void Build(int floors)
    {
        var kit = Host.Get<ModelKit>();
        // Rich floors by the configuration; the list is empty without one. The top is coloured
        // gold even when it is in this list.
        var safe = Enumerable.Range(1, floors).Where(static floor => App.ActivityData.fortuneTowerConfig?.IsRich(floor) == true).ToList();
        _tower =
            kit.MakeTower(
                [.. Enumerable.Range(1, floors)
                    .Select(floor => floor == floors ? _gold : safe.Contains(floor) ? _safe : _plain)]);
        _tower.LocalPosition = new(0, Base, 0);
        _hangar.Surroundings.AddChild(_tower);
        // Taken out of the tower and put under _place, so that it doesn't sink with the floors.
        // End finds it there by the same name.
        var lift = _tower.Find("Lift")!;
        // Debris of the tank lands on it.
        lift.Add(new BoxCollider { Center = new(0, -0.25f, 0), Size = new(9, 0.5f, 4.6f) });
        _place.AddChild(lift);
        // Crates on the safe floors and on the top.
        foreach (var floor in safe)
        {
            var crate = kit.MakeCrate(new(new(0x86807B), new(0xB9B1AA)));
            (crate.LocalPosition, crate.LocalAngles, crate.LocalScale) = (new(1.6f, 0.08f, -2.6f), new(0, 186, 0), new(1.9f));
            // The loop covers only the floors in safe, so the top gets a crate when the
            // configuration marks it as rich.
            _tower.Find($"Floor {floor}")!.AddChild(crate);
            _tower.AddChild(new Decal
            {
                Size = new(34, 1, 26), Material = Hangar.MakeSpot(Shader.Glow, (floor == floors ? _gold : _safe).Fade(0.4f)),
                Object = { LocalPosition = new(0, ((floor - 0.5f) * ModelKit.TowerFloorHeight), 0), LocalAngles = new(-90, 0, 0) },
            }.Object);
        }
    }

    private void BringTank(LocalProfile profile)
    {
        // Without an equipped tank, a template for it or a TankBody, _tank stays null. The other
        // methods allow for that and the tower is shown without a tank.
        if (profile.EquippedTank is not { PrefabVisual.Guid: { } name } tank || Host.Get<Templates>().Find(name)?.Make() is not { } made
            || made.Get<TankBody>() is not { } body)
            return;
        _tank = body;
        _place.AddChild(made);
        (made.LocalPosition, made.LocalAngles) = (_tankPlace, new(0, 118, 0));
        body.VisualCustoms.ApplyPattern(tank.EquippedPattern);
        body.VisualCustoms.ApplyDecal(tank.EquippedDecal);
        made.Get<TankModel>()?.ShowUpgrades(tank);
    }

    /// <summary>
    /// Smooth start and stop for a part from 0 to 1: 0.25 gives about 0.16, 0.5 gives 0.5 and 1
    /// gives 1.
    /// </summary>
    private static float Ease(float part) => part * part * (3 - (2 * part));

    /// <summary>
    /// Needs a built tower. The lamp is the last mesh renderer of a floor, so the order of a
    /// floor's components matters, and a floor without a renderer throws.
    /// </summary>
    private IEnumerable<MeshRenderer> FindLamps() =>
        _tower!.Children.Where(static floor => floor.Name.StartsWith("Floor", StringComparison.Ordinal))
            .Select(static floor => floor.Components.OfType<MeshRenderer>().Last());

    private IEnumerator SwitchOn(int floors)
    {
        var lamps = FindLamps().ToList();
        lamps.ForEach(static lamp => lamp.Enabled = false);
        foreach (var lamp in lamps)
        {
            // With 12 floors each lamp waits about 0.1 s. Once the flight has ended or been
            // skipped the waits fall through, and the remaining lamps go on in the same frame.
            for (var waited = 0f; waited < OpeningTime / floors && _time < _flight; waited += Clock.UnscaledDelta)
                yield return null;
            lamp.Enabled = true;
        }
    }

    private IEnumerator RideTo(int floor)
    {
        IsRiding = true;
        // Kept because Floor changes on each step. The loop ends short of the goal, so the exact
        // floor is set after it.
        var from = Floor;
        for (var passed = 0f; passed < RideTime; passed += Clock.UnscaledDelta)
        {
            Floor = Maths.Lerp(from, floor, Ease(passed / RideTime));
            yield return null;
        }
        (Floor, IsRiding) = (floor, false);
    }
}
