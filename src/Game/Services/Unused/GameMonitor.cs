using Duskroll.Core.Managers;
using Duskroll.Services.Modules;

namespace Duskroll.Services.Unused;

/// <summary>Would watch how smoothly the game runs. It knows whether there is a battle; nothing has it report yet.</summary>
public sealed class GameMonitor : AutoCreateManager<GameMonitor>
{
    private bool _isGameplay;

    public static bool IsGameplay
    {
        set => Instance?._isGameplay = value;
    }

    public static void GameInitialized() => Create();
}
