using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.View;
using Duskroll.Battle.View.Hud;
using Duskroll.Battle.View.Hud.Scores;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Tests.Rooms;

namespace Duskroll.Benchmark.Twice;

/// <summary>Describes in lines what a player sees of a battle.</summary>
internal static class BattleContent
{
    /// <summary>Objects that only tell how long one has been there: the scenery's traffic, traces on the ground, and explosions, which a
    /// player who returns sees some seconds later.</summary>
    private static readonly HashSet<string> _passing = ["ScenarioPlanes", "Birds", "Skid marks", "Scorch", "TankBlast", "Tank blast"];

    public static List<string> Describe(RoomPlayer player)
    {
        var lines = new List<string>();
        using var _ = player.Host.Enter();
        if (player.Host.Scenes.Find<GameHud>() is { } hud)
            ScreenContent.Add(hud.Object, lines, widget => IsLeftOut(widget, player.Tank is { IsDead: true }));
        foreach (var tank in player.Manager.SpawnedOnClient.Where(static tank => tank.Exists()))
            lines.AddRange(Describe(tank).Select(line => $"tank {tank.UserId} {tank.UserProfile?.Nickname}: {line}"));
        foreach (var root in player.Host.Scenes.Open.SelectMany(static scene => scene.Roots))
        {
            if (root.Get<GameHud>() == null)
                AddWorld(root, "", lines);
        }
        if (player.Manager.Result is { } result)
        {
            lines.Add($"result {result.TeamA}:{result.TeamB} {string.Join(", ", result.FinalScores)}");
            lines.Add($"own result {Json.Text(result.Stats)}");
        }
        return lines;
    }

    /// <summary>Describes the tanks on the server.</summary>
    public static string DescribeTruth(RoomMatch match)
    {
        using var _ = match.Room.Host.Enter();
        return string.Join('\n', match.Match.SpawnedOnServer.Values.Where(static client => client.IsValid).Select(static client =>
        {
            var (tank, stats) = (client.TankController!, client.UserProfile.Stats);
            return $"{client.UserProfile.Nickname} {tank.Energy} {tank.Object.Position:F0} {stats.Score} {stats.Kills}";
        }));
    }

    /// <summary>Skips the closed scoreboard, which still exists, and accolades, which wait for each other. A game that was started again
    /// doesn't know cards and shells that are used up, nor how much energy the killer had. The mark of a turning gun depends on
    /// the view, which begins anew. While the tank is destroyed, the camera looks past the wreck on either side, and sees other
    /// tanks.</summary>
    private static bool IsLeftOut(Widget widget, bool isDead) =>
        widget is ScoresWindow { IsOpen: false } or AccoladesManager or KillerPlate or FixedSight
            or PowerUpCardButton { Finished: true } or AmmoSlot { IsUsedUp: true }
        || (isDead && widget is EnergyBarLayer or MinimapController);

    private static IEnumerable<string> Describe(TankController tank)
    {
        yield return $"{tank.Tank?.Data.Name}, team {tank.Team}, alive {tank.IsAlive}, energy {tank.Energy} of {tank.MaxEnergy}";
        yield return $"frozen {tank.Effects.IsFrozen}, invisible {tank.IsInvisible}, EMP {tank.Effects.EMP}, UAV {tank.Effects.UAV}";
        yield return $"radio {tank.Effects.RadioSignalModifier.Current}, jamming {tank.Effects.RadioJammingModifier.Current}, "
            + $"map {tank.Effects.MapFovModifier.Current}, movement {tank.Effects.MovementModifier.Current}, "
            + $"armour {tank.Effects.ArmorModifier.Current}";
        yield return $"{tank.CurrentAttributes}";
        if (tank.IsLocalPlayer)
            yield return $"{tank.Shells} of {tank.MaxShells} shells, {tank.SelectedAmmo.Name}, blind {tank.IsInBlinding}, "
                + $"spectating {tank.Spectating}, killed by {tank.WhoKilledMe}";
    }

    private static void AddWorld(SceneObject item, string path, List<string> lines)
    {
        if (!item.ActiveInScene || item.LocalScale == Vector3.Zero || _passing.Contains(item.Name))
            return;
        path += "/" + item.Name;
        foreach (var part in item.Components)
        {
            if (part is ParticleEffect { IsPlaying: true, Active: true } or Renderer { Active: true, Enabled: true } and not ParticleEffect)
                lines.Add($"{path} {part.GetType().Name}");
        }
        foreach (var child in item.Children)
            AddWorld(child, path, lines);
    }
}
