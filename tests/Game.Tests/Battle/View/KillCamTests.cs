/*
 * Checks the slow view of a deciding shot: how far the clock is slowed, that the main camera ends
 * where it began, and when the callback runs. The constructor adds a camera with the main tag
 * before a test creates the NewKillCam, and a frame passes before it is started. The clock's scale
 * is shared by the whole host, so each way of ending has to set it back to 1.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Cameras;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Input;
using Duskroll.Engine.Tests;

namespace Duskroll.Tests.Battle.View;

public sealed class KillCamTests : HostTest
{
    private readonly Camera _camera;

    public KillCamTests()
    {
        _camera = Host.Scenes.Current.Add(new Camera { Object = { Tag = Camera.MainTag, Position = new(0, 3, -8) } });
    }

    [Fact]
    public void TheShotThatDecidesIsSeenSlowlyFromWhereOneStands()
    {
        var killCam = Host.Scenes.Current.Add(new NewKillCam());
        Frame();
        var seen = new List<float>();
        // The callback records the clock's scale at the moment it runs. A single 1 in the list
        // shows that time is normal before the callback is told, and that it is told once.
        killCam.StartKillCam(new(0, 1, 0), new(0, 1, 40), false, () => seen.Add(Host.Clock.Scale));
        var frames = 0;
        for (; seen.Count == 0; frames++)
        {
            Assert.InRange(Host.Clock.Scale, 0.01f, 0.5f);
            Assert.Equal(new(0, 3, -8), _camera.Object.Position);
            Frame(1 / 60.0);
        }
        Assert.Equal([1f], seen);
        Assert.InRange(frames / 60f, 1, 3);
        // The shaking ends soon, and the camera is back in its place.
        Frames(120, 1 / 60.0);
        Assert.Equal((new(0, 3, -8), 0.3f), (_camera.Object.Position, _camera.Near));
        Assert.Null(_camera.Get<MotionBlur>());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AKeyStartsItForShowAndNeverInABattle(bool isBattle)
    {
        App.NetworkManager.GameRules = isBattle ? new GameRulesInfo(GameMode.DeathMatch, 60, 0) : null;
        Host.Scenes.Current.Add(new NewKillCam { MoveFrom = new SceneObject(), MoveTo = new SceneObject { Position = new(0, 0, 40) } });
        Frame();
        Host.Get<Devices>().Post(InputEvent.KeyDown(Key.H));
        Frames(2);
        // In a battle the key must leave the scale at 1; without game rules it must change it.
        Assert.Equal(isBattle, Host.Clock.Scale == 1);
    }

    [Fact]
    public void TimeIsItselfAgainHoweverItEnds()
    {
        var killCam = Host.Scenes.Current.Add(new NewKillCam());
        Frame();
        var ends = 0;
        killCam.StartKillCam(new(0, 1, 0), new(0, 1, 40), true, () => ends++);
        Frames(5);
        // The first callback adds 1 and the second 10, so the sum tells which have run. Starting
        // again ends the first view, while destroying the component restores time without calling
        // the second.
        killCam.StartKillCam(new(0, 1, 0), new(0, 1, 40), true, () => ends += 10);
        Assert.Equal(1, ends);
        Frames(5);
        Assert.True(Host.Clock.Scale < 0.5f);
        killCam.Object.Destroy();
        Frame();
        Assert.Equal((1f, 1), (Host.Clock.Scale, ends));
    }
}
