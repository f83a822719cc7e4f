/*
 * Lights up one part of a tank at a time with coloured decals projected from boxes around it.
 * HightlightPart makes the decals of a part when it is first needed, keeps them in a dictionary
 * and switches them on; HideAll only switches them off. While something is lit, OnFrame recolours
 * it to pulse, and Flash adds a short white glow on top.
 */
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Engine.Values;

namespace Duskroll.Garage.Windows;

/// <summary>Highlights a part of a tank with a pulsing light.</summary>
public sealed class PartHightlightController(TankModel tank) : Component
{
    /// <summary>
    /// Seconds for a full pulse.
    /// </summary>
    private const float Breath = 2;
    private const float FlashTime = 0.6f;

    private static readonly Color _from = new(0xFFB43C, 0.4f);
    private static readonly Color _to = new(0xFFC860, 0.7f);

    private readonly Dictionary<TankData.PartName, Decal[]> _parts = [];
    /// <summary>
    /// One of the arrays in _parts, or an empty one when nothing is lit. For the tracks it holds
    /// two decals, and Place reports the last.
    /// </summary>
    private Decal[] _lit = [];
    private float _time;
    /// <summary>
    /// Share of white, from 1 down to 0. It fades only while a part is lit, so a flash requested
    /// before that shows once one is.
    /// </summary>
    private float _flash;

    /// <summary>World position of the highlighted part, or null.</summary>
    public Vector3? Place => _lit.Length > 0 ? _lit[^1].Object.Position : null;

    /// <summary>Flashes the part after an upgrade.</summary>
    public void Flash() => _flash = 1;

    public void HideAll()
    {
        foreach (var light in _lit)
            light.Enabled = false;
        // Stops the pulse and makes Place null. Lighting the same part again then counts as a
        // change and restarts it.
        _lit = [];
    }

    public void HightlightPart(TankData.PartName partName)
    {
        var lights = _parts.GetValueOrDefault(partName) ?? (_parts[partName] = Make(partName));
        // The cached array is the same object for the same part, so repeated calls don't restart
        // the pulse.
        if (lights == _lit)
            return;
        // Has to come before _lit is replaced, or the former part would stay lit.
        HideAll();
        (_lit, _time) = (lights, 0);
        foreach (var light in lights)
            light.Enabled = true;
    }

    protected override void OnFrame()
    {
        if (_lit.Length == 0)
            return;
        _time += Clock.Delta;
        // Starts halfway and gets brighter first: 0.5 at 0 s, 1 at 0.5 s, 0.5 at 1 s and 0 at 1.5
        // s.
        var mix = 0.5f - (0.5f * MathF.Cos((_time / Breath * MathF.Tau) + (MathF.PI / 2)));
        _flash = MathF.Max(0, _flash - (Clock.Delta / FlashTime));
        // White is mixed in last, so a fresh flash covers the pulse whatever its phase.
        var color = Color.Lerp(Color.Lerp(_from, _to, mix), Color.White, _flash);
        foreach (var light in _lit)
            light.Material!.Color = color;
    }

    /// <summary>Projects light onto a part. The boxes don't overlap, so neighbouring parts stay dark.</summary>
    private Decal[] Make(TankData.PartName part)
    {
        var (hull, tracks, turret, gun) = (tank.Design.Hull, tank.Design.Tracks, tank.Design.Turret, tank.Design.Gun);
        // Height just above the tracks, where the boxes of the hull begin.
        var fenders = tracks.Height + 0.05f;
        // The bustle shifts the turret box backwards: a length of 2 and a bustle of 0.2 put the
        // back at -1.2 and the front at 0.8.
        var (back, barrel) = (-turret.Length * (0.5f + (turret.Bustle / 2)), tank.Muzzle.LocalPosition);
        var front = back + turret.Length;
        // The gun's box runs from the turret's front to the muzzle, 0.05 longer at each end. Any
        // part not named here gets a pair of boxes, one per track.
        return part switch
        {
            TankData.PartName.Turret =>
                [Light(
                    tank.Turret, new(0, turret.Height * 0.75f, (back + front) / 2),
                    new(turret.Width * 1.2f, turret.Height * 1.46f, turret.Length * 1.02f))],
            TankData.PartName.Muzzle =>
                [Light(
                    tank.Turret, new(0, barrel.Y, (front + barrel.Z) / 2),
                    new(MathF.Max(gun.Radius * 6, turret.Width * 0.5f), gun.Radius * 7, barrel.Z - front + 0.1f))],
            TankData.PartName.Chassis =>
                [Light(tank.Object, new(0, (fenders + hull.Height) / 2, 0), new(
                    hull.Width * 1.1f, hull.Height - fenders, hull.Length * 1.2f))],
            TankData.PartName.Engine =>
                [Light(
                    tank.Object, new(0, (fenders + hull.Height) / 2, -hull.Length * 0.42f),
                    new(hull.Width * 1.1f, hull.Height - fenders + 0.2f, hull.Length * 0.36f))],
            _ => [.. new[] { -1, 1 }.Select(side => Light(
                tank.Object,
                new(side * (hull.Width - tracks.Width) / 2, (fenders / 2) + 0.02f, 0),
                new(tracks.Width * 1.5f, fenders - 0.02f, hull.Length * 1.1f)))],
        };
    }

    /// <summary>
    /// The middle is relative to the parent, so lights attached to the turret turn with it. Each
    /// decal gets its own material and starts disabled until HightlightPart enables it.
    /// </summary>
    private static Decal Light(SceneObject parent, Vector3 middle, Vector3 size)
    {
        var material = new Material(Shader.Overlay, "Part light") { Color = _from };
        material.SetTexture("_MainTex", Textures.White);
        var place = new SceneObject("Part light") { LocalPosition = middle };
        parent.AddChild(place);
        return place.Add(new Decal { IsProjected = true, Size = size, Material = material, Enabled = false });
    }
}
