/*
 * Decides what shots and card effects do to tanks, and reports the outcome. TankFired fires,
 * retries a failed shot against rewound tanks, lets the target register the hit and then describes
 * it. Reports take two ways: _worldEvents collects them for the physics step, while SendTo reaches
 * the player concerned directly. Without a server SendTo does nothing, so PowerUpHit and
 * BroadcastCured call the client's handlers themselves.
 */
using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net;

// The authority's decisions about shots and other effects between tanks.
public sealed partial class TankNetworkManager
{
    private readonly LatencyCompensation _latencyCompensation = new();
    /// <summary>
    /// Cleared on every reset of the match, so that no event of a former match is passed on in the
    /// next one.
    /// </summary>
    private readonly WorldEventBatch _worldEvents = new();

    /// <summary>Applies a hit of a card's effect. The damage is a multiple of the caster's, before the target's armour.</summary>
    public void PowerUpHit(TankController who, TankController target, float damageMultiplier, short id)
    {
        // An effect can hit after either tank is gone; then there is neither a report nor damage.
        if (!who.Exists() || !target.Exists())
            return;
        var hit = new WorldEvent
        {
            Kind = WorldEvent.Type.PowerUpHit, WhoId = who.UserId, TargetId = target.UserId, HitNormal = Vector3.UnitY, HitArea = id,
        };
        if (Server == null)
        {
            OnPowerUpHit(hit);
        }
        else
        {
            _worldEvents.Add(hit);
            SendTo(target, BattleMessages.PowerUpHit, hit);
        }
        // Rounded up, so a base damage of 45 with a multiplier of 0.5 gives 23. The caster's
        // statistics receive this full amount, whatever the target then loses.
        var damage = (int)MathF.Ceiling(who.CurrentAttributes.BaseDamage * damageMultiplier);
        if (who.UserProfile is { } profile)
            profile.Stats.DamageInflicted += damage;
        target.InflictDamage(damage, who, null);
    }

    /// <summary>Reports that a tank's skill was activated or deactivated.</summary>
    public void SkillActivation(TankController who, bool active)
    {
        if (!who.Exists())
            return;
        var change = new WorldEvent { Kind = WorldEvent.Type.SkillActivation, WhoId = who.UserId, Active = active };
        _worldEvents.Add(change);
        SendTo(who, BattleMessages.SkillActivation, change);
    }

    /// <summary>Ends the visible flames or ice on a tank for all clients. The effect itself ends elsewhere.</summary>
    public void BroadcastCured(TankController tank, Ailment kind)
    {
        var cured = new UserMessage(tank.UserId);
        if (Server == null)
            EndAilments(cured, kind);
        else
            Server.SendToAll(
                kind == Ailment.Burning ? BattleMessages.RemoveTankFlames : BattleMessages.RemoveTankFrozens,
                cured, BattleMessages.EventChannel);
    }

    /// <summary>Sends a message to a tank's player; ignored for bots and disconnected players.</summary>
    public void SendTo<T>(TankController tank, ushort id, T record) where T : INetworkRecord
    {
        if (Server != null && SpawnedOnServer.TryGetValue(tank.UserId, out var client))
            client.Connection?.Send(id, record, BattleMessages.EventChannel);
    }

    protected override void OnPhysicsStep() => SendWorldEvents();

    private void SendWorldEvents() => _worldEvents.Step(Server);

    private void TankFired(TankController who, AmmoData ammo)
    {
        var shot = who.Fire();
        who.UserProfile?.Stats.AddShot(ammo.UniqueId);
        // Rewinding is tried only when the direct shot hit no enemy, so it can add a hit but never
        // take one away. A null result keeps the first shot.
        if (Server != null && !IsHit(shot))
            shot = _latencyCompensation.FireWithRewind(who, SpawnedOnServer.Values, IsHit) ?? shot;
        if (shot.Missed)
        {
            _worldEvents.Add(Describe(WorldEvent.Type.TankFired, who, ammo, shot));
            who.ClientFired(ammo, shot.HitPosition, shot.HitNormal, true);
            who.MissedHit();
        }
        else if (IsHit(shot))
        {
            // The hit is registered before it is described, because the report carries the
            // resulting damage.
            var hit = shot.Target!.ServerRegisterUserShot(who, ammo, shot.HitPosition, shot.HitNormal, shot.HitArea);
            var report = Describe(WorldEvent.Type.TankShot, who, ammo, shot, hit.Damage);
            _worldEvents.Add(report);
            SendTo(shot.Target, BattleMessages.ShotReceived, report);
        }
        else
        {
            // Reached when the shot isn't marked as missed but struck no enemy, such as a
            // teammate. It counts as a miss for the shooter and adds no world event.
            who.MissedHit();
        }
        // Runs after all three outcomes. The shooter's message names only the tank and the ammo,
        // not a target or damage.
        who.ClientFiredShot(ammo);
        SendTo(
            who, BattleMessages.ShotFired, new WorldEvent { Kind = WorldEvent.Type.TankFired, WhoId = who.UserId, Ammo = ammo.UniqueId });

        bool IsHit(Shot tried) => tried.Target is { } target && AreEnemies(who, target);
    }

    /// <summary>
    /// Without team rules all tanks are enemies. In team modes a tank whose team is None is
    /// nobody's enemy.
    /// </summary>
    private bool AreEnemies(TankController a, TankController b) =>
        GameRules is not { IsTeams: true } || (a.Team != b.Team && a.Team != GameTeam.None && b.Team != GameTeam.None);

    /// <summary>
    /// A TargetId of -1 marks a shot without a target, and the damage stays 0 unless a hit was
    /// registered.
    /// </summary>
    private static WorldEvent Describe(WorldEvent.Type kind, TankController who, AmmoData ammo, in Shot shot, int damage = 0) => new()
    {
        Kind = kind,
        WhoId = who.UserId,
        TargetId = shot.Target?.UserId ?? -1,
        HitPoint = shot.HitPosition,
        HitNormal = shot.HitNormal,
        HitArea = (short)shot.HitArea,
        HitDamage = damage,
        Ammo = ammo.UniqueId,
    };
}
