using System.Collections;

namespace Duskroll.Battle.Sim.Bots;

/// <summary>AI for offline matches and staged scenes. Operates the tank's controls directly, and adapts its difficulty to the local
/// player.</summary>
public sealed class AIControllerClient : AIController
{
    private TankController? _offlinePlayerTank;

    public AIControllerClient() => Difficulty = DifficultyLevel.Dummy;

    /// <summary>The local player's tank, or null until it has spawned.</summary>
    public TankController? OfflinePlayerTank =>
        _offlinePlayerTank ??= NetworkManager.SpawnedOnServer.Values
            .FirstOrDefault(client => client is { IsValid: true, TankController.OfflineLocalPlayer: true })?.TankController;

    protected override void OnStart()
    {
        base.OnStart();
        StartRoutine(AdjustDifficulty());
    }

    /// <summary>No input is queued: <see cref="ApplyInputs"/> has operated the controls.</summary>
    protected override void OnPhysicsStep() { }

    protected override void ApplyInputs()
    {
        if (Controllable == null)
            return;
        Controllable.MoveDirection(Speed * Direction);
        Controllable.TurretAngle(TurretRotation - MyTankController.Object.Angles.Y);
        Controllable.FireButtonState(ApplyFireDelay(FireState));
    }

    protected override List<TankController> GetTankClients() => NetworkManager.SpawnedOnClient;

    /// <summary>Raises the difficulty after each kill by the player, and lowers it after each death.</summary>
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
