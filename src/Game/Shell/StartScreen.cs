using Duskroll.Battle.Net;
using Duskroll.Battle.View;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Shell;

/// Where the game begins, and where players come back to after a battle, as long as there are no menus: the own tank, how
/// it is driven, and the way into a battle.
public sealed partial class StartScreen(TankData.Item? tank) : Widget
{
    private bool _isLeaving;

    /// Fills the scene.
    public static void Open(Scene scene)
    {
        var hangar = scene.Add(new Hangar());
        var tank = App.UserProfile?.EquippedTank;
        if (tank?.GaragePrefab?.Guid is { } model)
            hangar.Tank = scene.Host.Get<Templates>().Find(model)?.Make().Get<TankModel>();
        scene.Add(new Canvas { Children = [new StartScreen(tank)] });
        scene.Add(new GarageAudio());
    }

    /// The tank wears the player's paint.
    protected override void OnStart()
    {
        if (tank == null || Host.Scenes.Find<TankVisualCustoms>() is not { } customs)
            return;
        customs.ApplyPattern(tank.EquippedPattern);
        customs.ApplyDecal(tank.EquippedDecal);
    }

    private void Fight()
    {
        if (_isLeaving)
            return;
        _isLeaving = true;
        var (player, play) = (App.UserProfile!, GameData.Current.OfflineBattle);
        // There is nobody yet who teaches newcomers, and only who was taught has all of a battle's controls.
        player.TutorialFinished = true;
        OfflineBattle.Start(Host, player, play, OfflineBattle.NextMap(player, play));
    }
}
