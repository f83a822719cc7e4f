using Duskroll.Engine.Drawing;

namespace Duskroll.Engine.Models;

/// <summary>The meshes of one design, and the places where they go.</summary>
internal sealed class TankParts(TankKit kit)
{
    public TankKit Kit { get; } = kit;

    public Mesh Hull { get; } = kit.MakeHull().ToMesh("Hull");

    public Mesh Turret { get; } = kit.MakeTurret().ToMesh("Turret");

    public Mesh Track { get; } = kit.MakeTrack().ToMesh("Track");

    public Mesh RoadWheel { get; } = kit.MakeWheel(kit.WheelRadius).ToMesh("Road wheel");

    public Mesh EndWheel { get; } = kit.MakeWheel(kit.EndRadius).ToMesh("End wheel");

    /// <summary>A torn-off side plate.</summary>
    public Mesh Plate { get; } = kit.MakePlate().ToMesh("Plate");
}
