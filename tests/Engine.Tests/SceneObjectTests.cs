/*
 * Checks the tree of scene objects and components: how they are found, which steps they go through
 * when they are switched, moved or destroyed, and how places and templates carry over. Probes note
 * their steps as "name step", and an action put into Then runs right after the note of its step,
 * which lets a test change the tree in the middle of a walk. Destroy takes effect for searches at
 * once, but the disabled and destroyed steps follow in the next frame. Tank, Gun, Flag and Driver
 * are small components that serve as things to find.
 */
using System.Collections;
using System.Numerics;

namespace Duskroll.Engine.Tests;

public sealed class SceneObjectTests : HostTest
{
    private interface ICrew;

    [Fact]
    public void ALayoutIsATreeOfComponentsThatWorksBeforeItIsShown()
    {
        // Tank's Build has already set Children to the gun. Setting it again here adds the flag
        // and leaves the gun in place, as the next lines show.
        var tank = new Tank(radio: true) { Children = [new Flag()], Components = { new Driver() } };
        Assert.Equal(("Tank", "Gun", "Flag"), (tank.Name, tank.Gun.Name, tank.GetBelow<Flag>()!.Name));
        Assert.True(tank.Gun.HasRadio);
        // The search upwards also accepts an interface, and finds the driver on the tank's own
        // object.
        Assert.Same(tank.Get<Driver>(), tank.Gun.GetAbove<ICrew>());
        Assert.Same(tank, tank.Gun.GetAbove<Tank>());
        // Get looks at the object itself, while the flag sits on a child.
        Assert.Null(tank.Get<Flag>());

        tank.Gun.Active = false;
        Assert.Null(tank.GetBelow<Gun>());
        Assert.Same(tank.Gun, tank.GetBelow<Gun>(inactive: true));
        // The tank isn't in a scene yet, so searches of the scenes can't see it.
        Assert.Null(Host.Scenes.Find<Tank>());
        tank.Object.Tag = "Player";
        Host.Scenes.Current.Add(tank);
        Assert.Same(tank, Host.Scenes.Find<Tank>());
        Assert.Same(tank.Object, Host.Scenes.FindTag("Player"));
        Assert.Null(Host.Scenes.Find<Gun>());
    }

    [Fact]
    public void StepsFollowTheObjectsAbove()
    {
        var parent = new SceneObject("parent") { Active = false };
        Host.Scenes.Current.Add(parent);
        var probe = AddProbe();
        Taken();
        probe.Object.SetParent(parent);
        Assert.Equal(["a disabled"], Taken());
        // Below an inactive parent the probe's own switch changes nothing that counts, so no step
        // is noted.
        probe.Active = false;
        probe.Active = true;
        Assert.Empty(Taken());
        parent.Active = true;
        Assert.Equal(["a enabled"], Taken());
    }

    [Fact]
    public void SiblingsThatChangeWhileTheyWakeAllWake()
    {
        var parent = new SceneObject("parent") { Active = false };
        Host.Scenes.Current.Add(parent);
        Probe[] probes = [AddProbe("a"), AddProbe("b"), AddProbe("c"), AddProbe("d")];
        foreach (var probe in probes)
            parent.AddChild(probe.Object);
        Taken();
        // The first probe moves itself to the end and the second destroys itself while the parent
        // is waking its children. A plain walk by index would then skip one or wake one twice.
        probes[0].Then["enabled"] = () => probes[0].Object.SiblingIndex = 3;
        probes[1].Then["enabled"] = probes[1].Object.Destroy;
        parent.Active = true;
        Assert.Equal(["a enabled", "b enabled", "c enabled", "d enabled"], Taken());
    }

    [Fact]
    public void WhatIsDestroyedIsGoneAtOnceAndEndsLater()
    {
        var parent = AddProbe("a");
        var child = AddProbe("b");
        parent.Object.AddChild(child.Object);
        // Three frames lead to this end: one of the usual length, one of 0.3 s, after which the
        // flag must still exist, and one of 0.2 s, which completes the 0.5 s.
        Host.Scenes.Current.Add(new Flag()).Object.Destroy(0.5f);
        Taken();

        parent.Object.Destroy();
        Assert.Equal((false, false), (child.Exists(), child.Object.Exists()));
        Assert.Empty(Host.Scenes.FindAll<Probe>(inactive: true));
        // Moving or adding a destroyed object has no effect: the flag's object stays the single
        // root.
        parent.Object.SiblingIndex = 0;
        Host.Scenes.Current.Add(parent);
        Assert.Single(Host.Scenes.Current.Roots);
        Frame();
        Assert.Equal(["a disabled", "a destroyed", "b disabled", "b destroyed"], Taken());

        Frame(0.3);
        Assert.True(Host.Scenes.Find<Flag>().Exists());
        Frame(0.2);
        Assert.Null(Host.Scenes.Find<Flag>());

        var now = AddProbe("c");
        Taken();
        now.Object.DestroyNow();
        // The second call must not repeat the steps.
        now.Object.DestroyNow();
        Assert.Equal(["c disabled", "c destroyed"], Taken());
    }

    [Fact]
    public void RoutinesThatEndWithTheirObjectMayChangeWhatIsAroundIt()
    {
        var parent = AddProbe("a");
        Probe[] children = [AddProbe("b"), AddProbe("c"), AddProbe("d")];
        foreach (var child in children)
            parent.Object.AddChild(child.Object);
        // The cleanup code changes the tree that is being destroyed: one child is destroyed a
        // second time and the parent gets a new component. Each object must still go through its
        // steps once, parent before children.
        parent.StartRoutine(Clean(() => children[1].Object.Destroy()));
        children[0].StartRoutine(Clean(() =>
        {
            // The whole branch counts as gone before any cleanup runs, even a sibling whose turn
            // has not come.
            Note($"d exists: {children[2].Exists()}");
            parent.Object.Add(new Flag());
        }));
        Taken();
        parent.Object.Destroy();
        Assert.False(parent.Get<Flag>().Exists());
        Frame();
        Assert.Equal(
            [
                "d exists: False", "a disabled", "a destroyed", "b disabled", "b destroyed", "c disabled", "c destroyed", "d disabled",
                "d destroyed",
            ],
            Taken());

        static IEnumerator Clean(Action last)
        {
            try
            {
                while (true)
                    yield return null;
            }
            finally
            {
                last();
            }
        }
    }

    [Fact]
    public void AnObjectKeepsItsPlaceInTheWorldWhenItsParentChanges()
    {
        // The child is (0, 0, 4) away from the parent. Undoing the turn of 90 degrees about Y
        // gives (-4, 0, 0), and the scale of 2 halves that to (-2, 0, 0).
        var parent = new SceneObject { Position = new(10, 0, 0), LocalAngles = new(0, 90, 0), LocalScale = new(2, 2, 2) };
        var child = new SceneObject { Position = new(10, 0, 4) };
        Host.Scenes.Current.Add(parent);
        Host.Scenes.Current.Add(child);
        child.SetParent(parent);
        AssertNear(new(-2, 0, 0), child.LocalPosition);
        AssertNear(Vector3.UnitZ, child.Forward);
        parent.Position = Vector3.Zero;
        AssertNear(new(0, 0, 4), child.Position);
        // The child is already below the parent, so this would close a circle.
        Assert.Throws<InvalidOperationException>(() => parent.SetParent(child));
    }

    [Fact]
    public void WhatATemplateMadeCanBeMadeAgain()
    {
        var made = new Template("Leopard", () => new Tank(radio: false).Object).Make();
        // The copy has a gun although the tank it is taken from has lost its own. Its name comes
        // from the template, not from the component.
        made.Get<Tank>()!.Gun.Object.Destroy();
        var copy = made.Copy();
        Assert.Equal("Leopard", copy.Name);
        Assert.True(copy.Get<Tank>()!.Gun.Exists());
    }

    /// <summary>
    /// Turning and scaling leave rounding errors, so places are compared by distance. NaN fails as
    /// well, because the comparison is then false.
    /// </summary>
    private static void AssertNear(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 1e-4f, $"{actual} instead of {expected}");

    private sealed class Flag : Component;

    private sealed class Driver : Component, ICrew;

    private sealed class Gun : Component
    {
        public bool HasRadio { get; init; }
    }

    private sealed class Tank(bool radio) : Component
    {
        private Gun _gun = null!;

        public Gun Gun => _gun;

        /// <summary>
        /// This works even when called from the base constructor: C# stores the captured parameter
        /// and runs field initializers before that, so the null of _gun can't overwrite the gun.
        /// </summary>
        protected override void Build() => Children = [_gun = new Gun { HasRadio = radio }];
    }
}
