using Duskroll.Battle.Entry.Windows.Unused;
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Hud;
using Duskroll.Data;
using Duskroll.Home;
using Duskroll.LocalServer;
using Duskroll.Shell;
using Duskroll.Tests.Core;

namespace Duskroll.Tests.Battle.Entry;

/// <summary>The auto-play mode for developers.</summary>
public sealed class AutoPlayTests : RunTest
{
    /// <summary>The mode finds a battle, leaves it when it is over, and finds the next one.</summary>
    [Fact]
    public void WhatPlaysByItselfGoesFromBattleToBattle()
    {
        GameRun.Start(Host);
        using var servers = new LocalServers(Host, Folder);
        FramesUntil(() => App.NetworkManager.LocalController != null);
        Host.Scenes.Find<GameHud>()!.LeaveGame();
        FramesUntil(() => Host.Scenes.Find<GarageHome>() != null && !App.ScreenOverlay.IsFading());
        App.Instance.StartRoutine(AutoPlay.StartAutoPlay());
        for (var battle = 0; battle < 2; battle++)
        {
            // The pauses between battles are long, and so is the one after each.
            Frames(120, 0.1);
            FramesUntil(() => App.State == App.AppState.Battle && App.NetworkManager.LocalController != null);
            Assert.Equal(GameMode.DeathMatch, Host.Scenes.Find<GameHud>()!.GameRules?.Mode);
            App.NetworkManager.Leave();
            Frames(80, 0.1);
            FramesUntil(() => App.State == App.AppState.Menus);
        }
    }
}
