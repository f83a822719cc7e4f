using System.Collections;
using Duskroll.Battle.View;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;

namespace Duskroll.Garage.Windows;

/// <summary>Lets other tanks stand before the hangars than the player's own, and looks at them from elsewhere: at what the next rank
/// opens, at a gift, at the last prize. It is over when the window that asked for it closes.</summary>
public sealed class Parade : Component
{
    private readonly SceneObject _place = new("Parade");
    private readonly Camera _camera = new() { KeepsWidth = true, Object = { Tag = Camera.MainTag } };
    private readonly SupplyBoxCamera _flight = new();
    private readonly List<TankModel> _tanks = [];
    private Hangar _hangar = null!;
    private Entry[] _shown = [];

    /// <summary>The one of the menus, or none where there is no hangar.</summary>
    public static Parade? Current =>
        Host.Current.Scenes.Find<Hangar>() is { } hangar ? hangar.Get<Parade>() ?? hangar.Object.Add(new Parade()) : null;

    /// <summary>Those that stand there now, in their order.</summary>
    public IReadOnlyList<TankModel> Tanks => _tanks;

    /// <summary>Shows these tanks. Those that come anew drive in.</summary>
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
            Bring(tank);
    }

    /// <summary>Turns what stands there.</summary>
    public void Turn(float degrees)
    {
        foreach (var tank in _tanks)
            tank.Object.LocalAngles += new Vector3(0, degrees, 0);
    }

    /// <summary>The player's tank has its place again.</summary>
    public void End()
    {
        Clear();
        (_hangar.Place.Active, _hangar.Camera.Enabled, _place.Active) = (true, true, false);
    }

    protected override void OnCreated()
    {
        _hangar = Get<Hangar>()!;
        // The evening turns with the hangar's camera, and all this with it.
        _hangar.Surroundings.AddChild(_place);
        _camera.Components.Add(_flight);
        _place.AddChild(_camera.Object);
        _place.Active = false;
    }

    private void Bring(Entry entry)
    {
        if (entry.Tank.GaragePrefab is not { Guid: { } name } || Host.Get<Templates>().Find(name)?.Make() is not { } made
            || made.Get<TankModel>() is not { } tank)
            return;
        _tanks.Add(tank);
        _place.AddChild(made);
        // On the other side a tank still looks into the picture.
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

    /// <summary>From where one looks to what, and how wide.</summary>
    public readonly record struct View(Vector3 From, Vector3 To, float Width)
    {
        /// <summary>Where one reads from the right, the panels are on the other side, and what is looked at makes room for them.</summary>
        public View ForReaders() =>
            Display.Current.FromRight ? this with { From = From with { X = -From.X }, To = To with { X = -To.X } } : this;
    }

    /// <summary>A tank, and where it stands: x to the right and y away from the camera. Somebody's own looks as far built as it
    /// is.</summary>
    public readonly record struct Entry(
        TankData Tank, Vector2 Place, float Yaw, TankPatternData? Pattern = null, TankDecalData? Decal = null, TankData.Item? Built = null);
}
