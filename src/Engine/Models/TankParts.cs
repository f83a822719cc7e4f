using Duskroll.Engine.Drawing;

namespace Duskroll.Engine.Models;

/// <summary>Meshes of one tank design.</summary>
internal sealed class TankParts(TankKit kit)
{
    public TankKit Kit { get; } = kit;

    public Mesh Hull { get; } = kit.Make("Hull", part => part.MakeHull());

    public Mesh Turret { get; } = kit.Make("Turret", part => part.MakeTurret());

    public Mesh Track { get; } = kit.Make("Track", part => part.MakeTrack());

    public Mesh RoadWheel { get; } = kit.Make("Road wheel", part => part.MakeWheel(part.WheelRadius));

    public Mesh EndWheel { get; } = kit.Make("End wheel", part => part.MakeWheel(part.EndRadius));

    /// <summary>A side plate that is torn off in an explosion.</summary>
    public Mesh Plate { get; } = kit.Make("Plate", part => part.MakePlate());
}
