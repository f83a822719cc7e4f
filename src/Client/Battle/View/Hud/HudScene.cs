using Duskroll.Battle.Maps.Motion;
using Duskroll.Battle.View.Cameras;
using Duskroll.Battle.View.Effects;
using Duskroll.Battle.View.Onboarding;
using Duskroll.Core.Audio;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Plane = Duskroll.Battle.Maps.Motion.Plane;

namespace Duskroll.Battle.View.Hud;

/// <summary>The scene with the battle's interface and the camera behind the player's tank.</summary>
public static class HudScene
{
    public const string Name = "Battle/Hud";

    /// <summary>Called by programs with a window; without it a battle runs headless.</summary>
    public static void Register(Host host)
    {
        host.Scenes.Register(Name, Fill);
        host.Scenes.Register(FirstBattle.SceneName, FirstBattle.Make);
    }

    internal static void Fill(Scene scene)
    {
        var lens = new Camera();
        var camera = new GameCamera { Components = { lens }, Children = [new ShaderWarmUp(lens)] };
        camera.Object.Tag = Camera.MainTag;
        scene.Add(camera);
        scene.Add(new SpectatorController(camera));
        scene.Add(new NewKillCam { Object = { Tag = nameof(NewKillCam) } });
        scene.Add(new GameHud());
        scene.Add(new ScenarioPlanes(MakePlane(scene.Host, new(0x6E7A70), 1), MakePlane(scene.Host, new(0x86705A), 2)));
    }

    /// <summary>Creates a plane that flies over the battlefield as decoration.</summary>
    private static Plane MakePlane(Host host, Color paint, ulong seed)
    {
        var model = host.Get<ModelKit>().MakePlane(paint);
        foreach (var propeller in model.Children)
            propeller.Add(new TurnHelices(new(0, 0, 1300)));
        model.CreateAudioSource(BattleSounds.Current.Get("plane", BattleSounds.Current.World, 0.7f));
        return new Plane(model, seed);
    }
}
