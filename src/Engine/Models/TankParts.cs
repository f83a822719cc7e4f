using Duskroll.Engine.Drawing;

namespace Duskroll.Engine.Models;

/// <summary>The meshes of one design, and the places where they go.</summary>
internal sealed class TankParts(TankKit kit)
{
    public TankKit Kit { get; } = kit;

    public Mesh Hull { get; } = kit.Make("Hull", part => part.MakeHull());

    public Mesh Turret { get; } = kit.Make("Turret", part => part.MakeTurret());

    public Mesh Track { get; } = kit.Make("Track", part => part.MakeTrack());

    public Mesh RoadWheel { get; } = kit.Make("Road wheel", part => part.MakeWheel(part.WheelRadius));

    public Mesh EndWheel { get; } = kit.Make("End wheel", part => part.MakeWheel(part.EndRadius));

    /// <summary>A torn-off side plate.</summary>
    public Mesh Plate { get; } = kit.Make("Plate", part => part.MakePlate());
}
