using Duskroll.Engine.Drawing;

namespace Duskroll.Engine.Models;

/// <summary>Meshes of one tank design.</summary>
internal sealed class TankParts(TankKit kit)
{
    public TankKit Kit { get; } = kit;

    public Mesh Hull { get; } = kit.Make("Hull", part => part.MakeHull());

    public Mesh Turret { get; } = kit.Make("Turret", part => part.MakeTurret());

    /// <summary>Lamps that are lit, on the hull and on the turret; null for tanks without.</summary>
    public Mesh? HullLamps { get; } = kit.HasLamps(ofTurret: false) ? kit.Make("Lamps", part => part.MakeLamps(ofTurret: false)) : null;

    public Mesh? TurretLamps { get; } = kit.HasLamps(ofTurret: true) ? kit.Make("Lamps", part => part.MakeLamps(ofTurret: true)) : null;

    public Mesh? Fan { get; } = kit.HasFan ? kit.Make("Fan", part => part.MakeFan()) : null;

    public Mesh Track { get; } = kit.Make("Track", part => part.MakeTrack());

    public Mesh RoadWheel { get; } = kit.Make("Road wheel", part => part.MakeWheel(part.WheelRadius));

    public Mesh EndWheel { get; } = kit.Make("End wheel", part => part.MakeWheel(part.EndRadius));

    /// <summary>A side plate that is torn off in an explosion.</summary>
    public Mesh Plate { get; } = kit.Make("Plate", part => part.MakePlate());
}
