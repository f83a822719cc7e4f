/*
 * Marks damage as coming from a shot and carries its ammo and hit area; skills test for this type
 * to tell shots from other damage.
 */
using Duskroll.Data;

namespace Duskroll.Battle.Sim;

public sealed class ShotDamageSource(AmmoData? ammo, TankController.TankArea area = TankController.TankArea.None) : IDamageSource
{
    public AmmoData? Ammo { get; } = ammo;

    public TankController.TankArea Area { get; } = area;

    /// <summary>
    /// Zero when the shot has no ammo.
    /// </summary>
    public float ArmorPenetration => Ammo?.ArmorPenetration ?? 0;

    public bool AllowKillCam => true;

    public bool ActivatesProtection => true;
}
