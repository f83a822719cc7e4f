/*
 * Checks how scenes replace one another and how several hosts share a process. A scene is
 * registered under a name with a function that fills it. Load returns an operation that later
 * frames carry out, and that can be waited for in a routine or held back through AllowActivation.
 */
using System.Collections;

namespace Duskroll.Engine.Tests;

public sealed class ScenesTests : HostTest
{
    [Fact]
    public void ASceneIsWholeBeforeItsObjectsStart()
    {
        var old = AddProbe("old");
        // Objects that the old scene creates in its last steps are destroyed with it.
        old.Then["destroyed"] = () => Host.Scenes.Current.Add(new SceneObject("wreck"));
        var lasting = AddProbe("lasting");
        Host.Scenes.Keep(lasting.Object);
        Host.Scenes.Register("Garage", scene =>
        {
            // The keeper is added after this probe, yet its first step finds it: the steps wait
            // until the function has returned.
            scene.Add(AddProbe("a")).Then["created"] = () => Note($"sees the {Host.Scenes.Find<Keeper>()?.Name}");
            // The three are a, b and the kept probe. The old one is already gone.
            scene.Add(AddProbe("b")).Then["created"] = () => Note($"sees {Host.Scenes.FindAll<Probe>().Count}");
            scene.Add(new Keeper());
            Note("made");
        });
        Host.Scenes.Loaded += scene => Note($"{scene.Name} loaded");
        Taken();

        // The kept object owns the routine, so the end of the old scene doesn't cut it off.
        lasting.StartRoutine(Load());
        Frame();
        // The later notes of the frame don't matter here, so the comparison stops after 13.
        Assert.Equal(
            [
                "old disabled", "old destroyed", "made", "a created", "sees the Keeper", "a enabled", "b created", "sees 3", "b enabled",
                "Garage loaded", "lasting start", "a start", "b start",
            ],
            Taken()[..13]);
        Assert.False(old.Exists());
        Assert.Single(Host.Scenes.Lasting.Roots);

        IEnumerator Load()
        {
            yield return Host.Scenes.Load("Garage");
        }
    }

    [Fact]
    public void AHeldBackSceneWaitsAndHoldsNoOtherBack()
    {
        Host.Scenes.Register("Map", _ => { });
        Host.Scenes.Register("Menu", _ => { });
        var map = Host.Scenes.Load("Map");
        map.AllowActivation = false;
        var menu = Host.Scenes.Load("Menu", additive: true);
        var unknown = Host.Scenes.Load("Moon");
        Frame();
        // A held back scene is loaded up to 0.9 and waits there. An unknown name ends its
        // operation too, with an error in the log and no scene.
        Assert.Equal((false, 0.9f, true, true), (map.IsDone, map.Progress, menu.IsDone, unknown.IsDone));
        Assert.Null(unknown.Scene);
        Assert.Equal("Error: There is no scene 'Moon'", Assert.Single(Logged));
        map.AllowActivation = true;
        Frame();
        Assert.Same(map.Scene, Host.Scenes.Current);
        // The map isn't additive, so it closes the menu, although the menu was asked for later.
        Assert.DoesNotContain(menu.Scene, Host.Scenes.Open);

        // Even after its last scene is unloaded the host has a current one that takes objects.
        Host.Scenes.Unload(map.Scene!);
        Assert.True(Host.Scenes.Current.Add(new Probe([], "x")).ActiveInScene);
    }

    [Fact]
    public void HostsLiveSideBySide()
    {
        using var other = new Host(Time);
        Assert.Same(other, Host.Current);
        other.Post(() => Note(Host.Current == other ? "other" : "wrong"));
        // Host is both a type and the inherited property: Host.Post goes to the instance,
        // Host.Current to the static member. Each host must make itself current while it steps.
        Host.Post(() => Note(Host.Current == Host ? "first" : "wrong"));
        other.Step();
        Host.Step();
        Assert.Equal(["other", "first"], Taken());
        // The using declaration disposes this host again at the end, so a second call has to be
        // harmless to the first host.
        other.Dispose();
        Assert.Same(Host, Host.Current);
    }

    private sealed class Keeper : Component;
}
