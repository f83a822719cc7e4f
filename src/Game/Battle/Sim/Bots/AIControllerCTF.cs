/*
 * Chooses where a flag-match bot drives, from the states of both flags and who carries them.
 * OnStart looks up the flags and subscribes MoveToRandomTarget to their state changes, with
 * FindRandomTarget supplying the destination; OnDestroyed unsubscribes. IsCarrier also rules out
 * loot detours and reactions to hits.
 */
using Duskroll.Battle.Net.Modes;
using Duskroll.Core.Helpers;
using Duskroll.Data;
using static Duskroll.Battle.Net.Modes.FlagController;

namespace Duskroll.Battle.Sim.Bots;

/// <summary>Captures the enemy flag, and recovers the own one.</summary>
public sealed class AIControllerCTF : AIController
{
    private FlagController? _teamFlag;
    private FlagController? _enemyFlag;

    /// <summary>The enemy who carries the own flag, or null.</summary>
    private TankController? Thief => _teamFlag is { State: FlagState.Stolen } flag ? flag.CapturedBy : null;

    private bool IsCarrier => _enemyFlag is { State: FlagState.Stolen } flag && flag.CapturedBy == MyTankController;

    protected override void OnStart()
    {
        base.OnStart();
        // Without the mode's controller both flags stay null, and FindRandomTarget returns the
        // bot's own position.
        if (Utils.FindTypeTag<CaptureTheFlagController>() is not { } controller)
            return;
        _teamFlag = controller.FlagOf(MyTankController.Team);
        _enemyFlag = controller.FlagOf(MyTankController.Team == GameTeam.A ? GameTeam.B : GameTeam.A);
        foreach (var flag in new[] { _teamFlag, _enemyFlag })
        {
            if (flag != null)
                flag.EventStateChanged += MoveToRandomTarget;
        }
        MoveToRandomTarget();
    }

    protected override void OnDestroyed()
    {
        foreach (var flag in new[] { _teamFlag, _enemyFlag })
        {
            if (flag != null)
                flag.EventStateChanged -= MoveToRandomTarget;
        }
        base.OnDestroyed();
    }

    /// <summary>No detours while the bot carries the flag or its own flag is away.</summary>
    protected override float LootReach => IsCarrier || _teamFlag is { State: not FlagState.InSpawn } ? 0 : 12;

    /// <summary>A flag carrier doesn't react to hits.</summary>
    protected override void OnReceiveShot(TankController attacker, TankController.TankArea area)
    {
        if (!IsCarrier)
            base.OnReceiveShot(attacker, area);
    }

    protected override bool StopsForTankTarget() => false;

    /// <summary>The enemy flag carrier has priority.</summary>
    protected override bool IsBetterTarget(float distance, float smallestDistance, TankController? bestTank)
    {
        // While there is a thief, candidates replace the best tank until it is the thief, whom
        // none replaces, whatever the distance.
        var thief = Thief;
        return (thief == null && base.IsBetterTarget(distance, smallestDistance, bestTank)) || bestTank != thief;
    }

    protected override Vector3 FindRandomTarget()
    {
        if (_teamFlag is not { } own || _enemyFlag is not { } other)
            return MyTankController.Object.Position;
        // Must precede the cases below, where a stolen enemy flag means that another tank has it.
        if (IsCarrier)
            return other.Objective!.Position;
        var (toOwn, toOther) = (DistanceTo(own), DistanceTo(other));
        // With the own flag 40 m away and the enemy flag 25 m, the bot goes for the enemy flag,
        // unless that is already stolen.
        if (own.State != FlagState.InSpawn)
            return other.State == FlagState.Stolen || toOwn < toOther ? own.Object.Position : other.Object.Position;
        // The own flag is home: once another tank carries the enemy flag, the bot heads for a
        // spawn point of the team whose flag is nearer.
        return other.State == FlagState.Stolen ? FindSpawnPoint(toOwn < toOther ? own.Team : other.Team) : other.Object.Position;
    }

    private float DistanceTo(FlagController flag) => Vector3.Distance(flag.Object.Position, MyTankController.Object.Position);
}
