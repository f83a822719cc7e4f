using System.Collections;
using Duskroll.Battle.View;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;

namespace Duskroll.Garage.Windows;

/// <summary>Shows other tanks in the hangar scene with a camera of its own, such as those of the next rank or a prize. Ended by the window
/// that has started it.</summary>
public sealed class Parade : Component
{
    private readonly SceneObject _place = new("Parade");
    private readonly Camera _camera = new() { KeepsWidth = true, Object = { Tag = Camera.MainTag } };
    private readonly SupplyBoxCamera _flight = new();
    private readonly List<TankModel> _tanks = [];
    private Hangar _hangar = null!;
    private Entry[] _shown = [];

    /// <summary>The instance of the current scene; null without a hangar.</summary>
    public static Parade? Current =>
        Host.Current.Scenes.Find<Hangar>() is { } hangar ? hangar.Get<Parade>() ?? hangar.Object.Add(new Parade()) : null;

    /// <summary>The displayed tanks, in the order of their entries.</summary>
    public IReadOnlyList<TankModel> Tanks => _tanks;

    /// <summary>Shows these tanks; new ones drive in.</summary>
    public void Show(View view, params Entry[] tanks)
    {
        if (!_place.Active)
            _flight.StoreCameraInitialPosition(_hangar.Camera);
        (_hangar.Place.Active, _hangar.Camera.Enabled, _place.Active) = (false, false, true);
        _hangar.Companion = null;
        _flight.ViewSupplyBoxes(view.ForReaders());
        if (tanks.SequenceEqual(_shown))
            return;
        Clear();
        _shown = tanks;
        foreach (var tank in tanks)
            AddTank(tank);
    }

    /// <summary>Rotates all tanks.</summary>
    public void Turn(float degrees)
    {
        foreach (var tank in _tanks)
            tank.Object.LocalAngles += new Vector3(0, degrees, 0);
    }

    /// <summary>Shows the player's tank again.</summary>
    public void End()
    {
        Clear();
        (_hangar.Place.Active, _hangar.Camera.Enabled, _place.Active) = (true, true, false);
    }

    protected override void OnCreated()
    {
        _hangar = Get<Hangar>()!;
        // The surroundings turn with the hangar's camera, so this must turn as well.
        _hangar.Surroundings.AddChild(_place);
        _camera.Components.Add(_flight);
        _place.AddChild(_camera.Object);
        _place.Active = false;
    }

    private void AddTank(Entry entry)
    {
        if (entry.Tank.GaragePrefab is not { Guid: { } name } || Host.Get<Templates>().Find(name)?.Make() is not { } made
            || made.Get<TankModel>() is not { } tank)
            return;
        _tanks.Add(tank);
        _place.AddChild(made);
        // Mirrored in right-to-left languages, so that tanks still face the centre.
        var side = Display.Current.FromRight ? -1 : 1;
        made.LocalAngles = new(0, side * entry.Yaw, 0);
        if (entry.Built != null)
            tank.ShowUpgrades(entry.Built);
        if (made.Get<TankVisualCustoms>() is { } customs)
        {
            customs.ApplyPattern(entry.Pattern?.CreatePatternItem());
            customs.ApplyDecal(entry.Decal?.CreateDecalItem());
        }
        StartRoutine(DriveIn(tank, new(side * entry.Place.X, 0, entry.Place.Y)));
    }

    private IEnumerator DriveIn(TankModel tank, Vector3 place)
    {
        var ahead = tank.Object.LocalRotation.Rotate(Vector3.UnitZ);
        for (var time = 0f; time < Arrival.Time && tank.Exists(); time += Clock.Delta)
        {
            Arrival.Place(tank, place, ahead, time);
            yield return null;
        }
        if (tank.Exists())
            Arrival.Place(tank, place, ahead, Arrival.Time);
    }

    private void Clear()
    {
        StopRoutines();
        foreach (var tank in _tanks)
            tank.Object.Destroy();
        _tanks.Clear();
        _shown = [];
    }

    /// <summary>Position and target of the camera, and its vertical field of view in degrees.</summary>
    public readonly record struct View(Vector3 From, Vector3 To, float Width)
    {
        /// <summary>Mirrors the view for right-to-left languages, where the panels are on the other side.</summary>
        public View ForReaders() =>
            Display.Current.FromRight ? this with { From = From with { X = -From.X }, To = To with { X = -To.X } } : this;
    }

    /// <summary>A tank with its position: x to the right and y away from the camera. <paramref name="Built"/> is a player's tank whose
    /// upgrades are shown.</summary>
    public readonly record struct Entry(
        TankData Tank, Vector2 Place, float Yaw, TankPatternData? Pattern = null, TankDecalData? Decal = null, TankData.Item? Built = null);
}
