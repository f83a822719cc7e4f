using static Duskroll.Engine.Models.TankDesign;

namespace Duskroll.Engine.Models;

/// <summary>Progress of a tank's upgrades by part, from 0 to 1. A new tank carries half of its design's fittings; upgrades add the rest and
/// a few more. Its dimensions don't change.</summary>
public readonly record struct TankBuild(float Muzzle, float Turret, float Chassis, float Engine, float Track)
{
    private const int MinSteps = 3;

    private static readonly Fitting[] _ofTurret =
    [
        Fitting.SmokeTubes, Fitting.RoofGun, Fitting.ExtraPlates, Fitting.Searchlight, Fitting.Optics, Fitting.Basket, Fitting.ArmourBlocks,
    ];
    private static readonly Fitting[] _ofChassis = [Fitting.ExtraPlates, Fitting.ArmourBlocks];
    private static readonly Fitting[] _ofEngine = [Fitting.Cargo, Fitting.Drums, Fitting.Stacks];
    private static readonly Fitting[] _ofTrack = [Fitting.SpareLinks, Fitting.Cables];

    /// <summary>The design for the hull's mesh.</summary>
    internal TankDesign ApplyToHull(TankDesign design)
    {
        var built = Copy(design);
        built.Hull.Skirts = (design.Hull.Skirts * Maths.Lerp(0.5f, 1, Chassis)) + (0.35f * Chassis);
        built.Hull.EngineDeck = (design.Hull.EngineDeck * Maths.Lerp(0.6f, 1, Engine)) + (0.12f * Engine);
        Mount(built, _ofChassis, Chassis);
        Mount(built, _ofEngine, Engine);
        Mount(built, _ofTrack, Track);
        return built;
    }

    /// <summary>The design for the tracks' mesh: upgrades widen the belts.</summary>
    internal TankDesign ApplyToTracks(TankDesign design)
    {
        var built = Copy(design);
        built.Tracks.Width *= Maths.Lerp(0.85f, 1.15f, Track);
        return built;
    }

    /// <summary>The design for the meshes of turret and gun.</summary>
    internal TankDesign ApplyToTurret(TankDesign design)
    {
        var built = Copy(design);
        built.Gun.Radius *= Maths.Lerp(0.95f, 1.25f, Muzzle);
        built.Gun.Muzzle = (MuzzleForm)Math.Clamp(
            (int)design.Gun.Muzzle + (int)MathF.Floor((2 * Muzzle) + 0.01f), 0, (int)MuzzleForm.DoubleBrake);
        built.Gun.Sleeve = Muzzle > (design.Gun.Sleeve ? 0.3f : 0.7f);
        Mount(built, _ofTurret, Turret);
        return built;
    }

    private static TankDesign Copy(TankDesign design) => Json.Read<TankDesign>(Json.Write(design))!;

    /// <summary>Adds fittings by progress; those of the design come first.</summary>
    private static void Mount(TankDesign design, Fitting[] kinds, float part)
    {
        var own = design.Fittings.FindAll(kinds.Contains);
        var first = own.Count / 2;
        var all = own.Concat(kinds.Except(own)).Take(Math.Max(first + MinSteps, own.Count)).ToList();
        design.Fittings.RemoveAll(kinds.Contains);
        design.Fittings.AddRange(all.Take(first + (int)MathF.Ceiling((part * (all.Count - first)) - 0.01f)));
    }
}
