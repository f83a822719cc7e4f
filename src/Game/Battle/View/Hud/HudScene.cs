using Duskroll.Battle.View.Cameras;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Hud;

/// The scene that a battle adds for its player: the overlay, and the camera behind the own tank.
public static class HudScene
{
    public const string Name = "Battle/Hud";

    /// Whoever composes a run with a window calls this; a battle without it is neither seen nor steered.
    public static void Register(Host host) => host.Scenes.Register(Name, Make);

    private static void Make(Scene scene)
    {
        var camera = new GameCamera { Components = { new Camera() } };
        camera.Object.Tag = Camera.MainTag;
        scene.Add(camera);
        scene.Add(new SpectatorController(camera));
        scene.Add(new NewKillCam { Object = { Tag = nameof(NewKillCam) } });
        scene.Add(new GameHud());
    }
}
