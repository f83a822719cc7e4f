using static Duskroll.Engine.Models.TankDesign;

namespace Duskroll.Engine.Models;

/// <summary>Progress of a tank's upgrades by part, from 0 to 1. Its dimensions don't change.</summary>
public readonly record struct TankBuild(float Muzzle, float Turret, float Chassis, float Engine, float Track)
{
    internal float Of(Part part) => part switch
    {
        Part.Muzzle => Muzzle,
        Part.Turret => Turret,
        Part.Chassis => Chassis,
        Part.Engine => Engine,
        _ => Track,
    };

    /// <summary>The design for the meshes of hull, turret and gun: with the blocks that these levels have, and a thicker gun.</summary>
    internal TankDesign Apply(TankDesign design)
    {
        var (built, build) = (Copy(design), this);
        built.Blocks.RemoveAll(block => !block.IsThere(build, design.Levels));
        built.Fittings.AddRange(built.Blocks.Select(static block => block.Fitting).OfType<Fitting>());
        built.Gun.Radius *= 1 + (0.2f * Muzzle);
        return built;
    }

    /// <summary>The design for the tracks' mesh: upgrades widen the belts.</summary>
    internal TankDesign ApplyToTracks(TankDesign design)
    {
        var built = Copy(design);
        built.Tracks.Width *= 1 + (0.2f * Track);
        return built;
    }

    private static TankDesign Copy(TankDesign design) => Json.Read<TankDesign>(Json.Write(design))!;
}
