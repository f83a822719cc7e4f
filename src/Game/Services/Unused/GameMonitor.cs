using Duskroll.Core.Managers;
using Duskroll.Services.Modules;

namespace Duskroll.Services.Unused;

/// <summary>Placeholder for performance monitoring. Only stores whether a battle is running.</summary>
public sealed class GameMonitor : AutoCreateManager<GameMonitor>
{
    private bool _isGameplay;

    public static bool IsGameplay
    {
        set => Instance?._isGameplay = value;
    }

    public static void GameInitialized() => Create();
}
