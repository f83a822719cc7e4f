using Duskroll.Engine.Drawing;

namespace Duskroll.Engine.Models;

/// <summary>Meshes of one tank design, each built on first use: upgrades replace only some of them.</summary>
internal sealed class TankParts(TankKit kit)
{
    public TankKit Kit { get; } = kit;

    public Mesh Hull => field ??= Kit.Make("Hull", static part => part.MakeHull());

    public Mesh Turret => field ??= Kit.Make("Turret", static part => part.MakeTurret());

    /// <summary>Lamps that are lit, on the hull and on the turret; null for tanks without.</summary>
    public Mesh? HullLamps => field ??= MakeLamps(ofTurret: false);

    public Mesh? TurretLamps => field ??= MakeLamps(ofTurret: true);

    public Mesh? Fan => field ??= Kit.HasFan ? Kit.Make("Fan", static part => part.MakeFan()) : null;

    public Mesh Track => field ??= Kit.Make("Track", static part => part.MakeTrack());

    public Mesh RoadWheel => field ??= Kit.Make("Road wheel", static part => part.MakeWheel(part.WheelRadius));

    public Mesh EndWheel => field ??= Kit.Make("End wheel", static part => part.MakeWheel(part.EndRadius));

    /// <summary>A side plate that is torn off in an explosion.</summary>
    public Mesh Plate => field ??= Kit.Make("Plate", static part => part.MakePlate());

    private Mesh? MakeLamps(bool ofTurret) =>
        Kit.HasLamps(ofTurret) ? Kit.Make("Lamps", part => part.MakeLamps(ofTurret)) : null;
}
