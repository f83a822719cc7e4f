using System.Collections;

namespace Duskroll.Battle.Sim.Bots;

/// <summary>Drives a tank on this device, as the bots of an offline match and of staged scenes do: it works the tank's controls
/// itself, and plays better or worse as the local player does.</summary>
public sealed class AIControllerClient : AIController
{
    private TankController? _offlinePlayerTank;
    private bool _triggerPulled;

    public AIControllerClient() => Difficulty = DifficultyLevel.Dummy;

    /// <summary>The local player's tank, once there is one.</summary>
    public TankController? OfflinePlayerTank =>
        _offlinePlayerTank ??= NetworkManager.SpawnedOnServer.Values
            .FirstOrDefault(client => client is { IsValid: true, TankController.OfflineLocalPlayer: true })?.TankController;

    protected override void OnStart()
    {
        base.OnStart();
        StartRoutine(AdjustDifficulty());
    }

    protected override void OnPhysicsStep() => _triggerPulled = false;

    protected override void ApplyInputs()
    {
        if (Controllable == null)
            return;
        Controllable.MoveDirection(Speed * Direction);
        Controllable.TurretAngle(TurretRotation - MyTankController.Object.Angles.Y);
        // Frames can follow one another faster than steps: the trigger is held until a step has seen it.
        _triggerPulled |= ApplyFireDelay(FireState);
        Controllable.FireButtonState(_triggerPulled);
    }

    protected override List<TankController> GetTankClients() => NetworkManager.SpawnedOnClient;

    /// <summary>Each kill of the player wakes the bots up, each death calms them down.</summary>
    private IEnumerator AdjustDifficulty()
    {
        var (kills, deaths) = (0, 0);
        while (true)
        {
            yield return Wait.EndOfFrame;
            if (OfflinePlayerTank?.UserProfile?.Stats is not { } player)
                continue;
            var choice = player.Deaths > deaths ? DifficultyLevel.Dummy : player.Kills > kills ? DifficultyLevel.Easy : Difficulty;
            (kills, deaths) = (Math.Max(kills, player.Kills), Math.Max(deaths, player.Deaths));
            if (choice == Difficulty)
                continue;
            Difficulty = choice;
            Log.Info($"Auto updated bot difficulty to {choice}");
        }
    }
}
