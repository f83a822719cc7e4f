using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Data;

namespace Duskroll.Battle.Net;

// The authority's word on shots and on what else the tanks do to one another. All of it is gathered for those who follow
// the match from elsewhere; a match inside the application has nobody to tell.
public sealed partial class TankNetworkManager
{
    /// Seconds between two batches of reports.
    private const float SendEventsRate = 0.1f;

    private readonly NetworkMessageList<WorldEvent> _worldEventMessageList = new();
    private float _sendElapsedTime;

    /// A card's effect hit a tank. The damage is a multiple of the caster's, before the target's armour.
    public void PowerUpHit(TankController who, TankController target, float damageMultiplier, short id)
    {
        if (!who.Exists() || !target.Exists())
            return;
        _worldEventMessageList.Add(new WorldEvent
        {
            Kind = WorldEvent.Type.PowerUpHit,
            WhoId = who.UserId,
            TargetId = target.UserId,
            HitNormal = Vector3.UnitY,
            HitArea = id,
        });
        var damage = (int)MathF.Ceiling(who.CurrentAttributes.BaseDamage * damageMultiplier);
        if (who.UserProfile is { } profile)
            profile.Stats.DamageInflicted += damage;
        target.InflictDamage(damage, who, null);
    }

    /// A skill of a tank went on or off.
    public void SkillActivation(TankController who, bool active)
    {
        if (who.Exists())
            _worldEventMessageList.Add(new WorldEvent { Kind = WorldEvent.Type.SkillActivation, WhoId = who.UserId, Active = active });
    }

    protected override void OnPhysicsStep() => SendWorldEvents();

    private void SendWorldEvents()
    {
        _sendElapsedTime += Clock.PhysicsDelta;
        if (_sendElapsedTime <= SendEventsRate)
            return;
        _sendElapsedTime = 0;
        _worldEventMessageList.Clear();
    }

    private void TankFired(TankController who, AmmoData ammo)
    {
        var shot = who.Fire();
        who.UserProfile?.Stats.AddShot(ammo.UniqueId);
        if (shot.Missed)
        {
            Report(WorldEvent.Type.TankFired, who, ammo, shot);
            who.ClientFired(ammo, shot.HitPosition, shot.HitNormal, true);
            who.MissedHit();
        }
        else if (AreEnemies(who, shot.Target!))
        {
            var hit = shot.Target!.ServerRegisterUserShot(who, ammo, shot.HitPosition, shot.HitNormal, shot.HitArea);
            Report(WorldEvent.Type.TankShot, who, ammo, shot, hit.Damage);
        }
        else
        {
            who.MissedHit();
        }
        who.ClientFiredShot(ammo);
    }

    private bool AreEnemies(TankController a, TankController b) =>
        GameRules is not { IsTeams: true } || (a.Team != b.Team && a.Team != GameTeam.None && b.Team != GameTeam.None);

    private void Report(WorldEvent.Type kind, TankController who, AmmoData ammo, in Shot shot, int damage = 0) =>
        _worldEventMessageList.Add(new WorldEvent
        {
            Kind = kind,
            WhoId = who.UserId,
            TargetId = shot.Target?.UserId ?? -1,
            HitPoint = shot.HitPosition,
            HitNormal = shot.HitNormal,
            HitArea = (short)shot.HitArea,
            HitDamage = damage,
            Ammo = ammo.UniqueId,
        });
}
