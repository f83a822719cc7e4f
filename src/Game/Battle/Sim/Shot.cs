namespace Duskroll.Battle.Sim;

/// <summary>Result of a shot's ray: a live tank and the area hit, or only a point, or nothing.</summary>
public readonly record struct Shot(TankController? Target, TankController.TankArea HitArea, Vector3 HitPosition, Vector3 HitNormal)
{
    public Shot(Vector3 hitPosition, Vector3 hitNormal) : this(null, TankController.TankArea.None, hitPosition, hitNormal)
    {
    }

    public bool Missed => !Target.Exists();
}
