/*
 * Checks that a running host allocates no managed memory in its frames once caches and pools are
 * filled. The theory picks one of the Add methods by name; this fills the scene and, in most
 * cases, passes Each an action that an Idle component calls every frame. One stretch of frames
 * warms everything up and a second, equally long, is measured. The actions are measured too, so
 * whatever they need must be created beforehand in the Add method.
 */
using System.Collections;
using System.Numerics;
using System.Reflection;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Engine.Physics;
using Duskroll.Engine.Sound;

namespace Duskroll.Engine.Tests;

public sealed class WarmFrameTests : HostTest
{
    [Theory]
    [InlineData(nameof(AddWidgets))]
    [InlineData(nameof(AddModels))]
    [InlineData(nameof(AddEffects))]
    [InlineData(nameof(AddRoutines))]
    [InlineData(nameof(AddPhysics))]
    [InlineData(nameof(AddInput))]
    public void OnceWarmAFrameAllocatesNothing(string part)
    {
        // The methods are private, so the lookup needs the NonPublic flag, and they must take no
        // parameters.
        GetType().GetMethod(part, BindingFlags.Instance | BindingFlags.NonPublic)!.Invoke(this, []);
        // 300 frames are five simulated seconds. Each periodic change in the actions must occur
        // within them, or its first use would be counted as an allocation below.
        Frames(300, 1 / 60.0);
        // The counter covers only the current thread; what other threads allocate in the meantime
        // is not measured.
        var before = GC.GetAllocatedBytesForCurrentThread();
        Frames(300, 1 / 60.0);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        // A component that failed and did no work might also allocate nothing, so a logged message
        // fails the test.
        Assert.Empty(Logged);
    }

    private void AddWidgets()
    {
        var gauge = new Gauge();
        var image =
            new Image(Picture.FromSvg("<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 8 8'><circle cx='4' cy='4' r='4'/></svg>"));
        var list = new ScrollView
        {
            Size = new(400, 400),
            Content = new VerticalLayout { Children = [.. Enumerable.Range(0, 30).Select(i => new Button($"{i}"))] },
        };
        Host.Scenes.Current.Add(
            new Canvas
            {
                Children = [new Panel
                {
                    Size = new(600, 900), Children = [new VerticalLayout { Children = [gauge, new Label("Fuel"), image] }, list],
                }],
            });
        Each(frame =>
        {
            gauge.Value = frame % 60 / 60f;
            image.FillAmount = frame % 100 / 100f;
            list.Position = new(frame % 50, 0);
            // The list is pushed at every 60th frame, with 900 at frames 0, 120, 240 and -900 at
            // 60, 180, so it scrolls both ways during warming and measuring.
            if (frame % 60 == 0)
                list.Velocity = new(0, frame % 120 == 0 ? 900 : -900);
        });
    }

    private void AddModels()
    {
        var camera = Host.Scenes.Current.Add(new Camera());
        Host.Scenes.Current.Add(new Light());
        var tank = Host.Get<ModelKit>().MakeTank(new TankDesign());
        Host.Scenes.Current.Add(tank);
        // The material is fetched once here, so that the action only changes its offset.
        var material = tank.GetBelow<MeshRenderer>()!.OwnMaterial()!;
        Each(frame =>
        {
            // A new pose in every frame keeps cached positions and matrices from hiding the cost
            // of an update.
            tank.Object.SetPose(new(frame * 0.1f, 0, 0), Maths.Euler(0, frame, 0));
            material.SetOffset("_MainMap", new(frame * 0.01f, 0));
            camera.Object.LookAt(tank.Object.Position);
            camera.WorldToScreen(tank.Object.Position);
        });
    }

    private void AddEffects()
    {
        // Particles arise by time, by distance and in bursts; the swinging position set below
        // feeds the part that counts metres.
        var smoke = Host.Scenes.Current.Add(
            new ParticleEffect { Loops = true, Rate = 60, RatePerMetre = 3, PlaysWhenEnabled = true, Bursts = { new(0.5f, 20) } });
        var trail = Host.Scenes.Current.Add(new RibbonRenderer());
        Host.Scenes.Current.Add(
            new AudioSource { SpatialBlend = 1, Loop = true, PlaysWhenEnabled = true, Clip = new AudioClip("hum", new short[4800]) });
        // The trigger leads from "Closed" to "Open" and the After link leads back, so the animator
        // keeps changing state. The delegate that sets the width is created once, with the clip.
        var opened = new Animator
        {
            States = { new("Closed", new AnimationClip("Closed") { { Curve.Ease(0, 1, 0.3f), x => trail.Width = x } }), new("Open") },
            Links = { new("Closed", "Open") { On = "open" }, new("Open", "Closed") { After = 1 } },
        };
        Host.Scenes.Current.Add(opened);
        Each(frame =>
        {
            smoke.Object.Position = trail.Object.Position = new(MathF.Sin(frame * 0.1f) * 5, 0, 0);
            if (frame % 20 == 0)
                opened.SetTrigger("open");
        });
    }

    private void AddRoutines()
    {
        for (var i = 0; i < 20; i++)
        {
            var walker = Host.Scenes.Current.Add(new Walker());
            walker.StartRoutine(Walk());
            walker.StartRoutine(Doze());
            walker.Every(0, 0.02f, walker.Turn);
        }

        // Calling an iterator method allocates its object, but resuming it doesn't. What remains
        // to be tested is the cost of the yielded waits and of the scheduling.
        static IEnumerator Walk()
        {
            while (true)
            {
                yield return null;
                yield return Wait.PhysicsStep;
                yield return Wait.EndOfFrame;
            }
        }

        static IEnumerator Doze()
        {
            // Both waits are created before the loop and yielded repeatedly, so a wait must start
            // afresh each time it is used.
            var (wait, until) = (Wait.Seconds(0.1f), Wait.Until(static () => true));
            while (true)
            {
                yield return wait;
                yield return until;
            }
        }
    }

    private void AddPhysics()
    {
        var physics = Host.Get<PhysicsWorld>();
        // The floor is 1 high with its centre at -0.5, so its top lies at height 0.
        Host.Scenes.Current.Add(new BoxCollider { Size = new(100, 1, 100) }).Object.Position = new(0, -0.5f, 0);
        var wall = Host.Scenes.Current.Add(new BoxCollider { Size = new(2, 2, 2) });
        wall.Object.Position = new(0, 1, 6);
        var driver = Host.Scenes.Current.Add(new BoxCollider());
        driver.Object.Add(new RigidBody());
        var loose = Host.Scenes.Current.Add(new BoxCollider());
        loose.Object.Position = new(5, 3, 0);
        loose.Object.Add(new RigidBody { Kinematic = false });
        Each(frame =>
        {
            // The driver swings between z = 2 and z = 8 in about 126 frames, while the wall
            // reaches from 5 to 7. Contacts therefore begin and end in the warm-up as well as in
            // the measured part.
            driver.Object.Position = new(0, 0.6f, 5 + (3 * MathF.Sin(frame * 0.05f)));
            physics.RayCast(driver.Object.Position, Vector3.UnitZ, out _);
        });
    }

    private void AddInput()
    {
        var devices = Host.Get<Devices>();
        Host.Scenes.Current.Add(new Canvas { Children = [new Button("Fire") { Size = new(300, 300) }] });
        Each(frame =>
        {
            // The pointer sweeps x from 700 up to at most 1199 and starts again, passing the place
            // at 960 where the button is pressed and released five frames later.
            devices.Post(InputEvent.MouseMove(new(700 + (frame * 7 % 500), 540)));
            if (frame % 10 == 0)
                devices.Post(InputEvent.MouseDown(new(960, 540)));
            if (frame % 10 == 5)
                devices.Post(InputEvent.MouseUp(new(960, 540)));
            devices.Post(frame % 2 == 0 ? InputEvent.KeyDown(Key.W) : InputEvent.KeyUp(Key.W));
        });
    }

    private void Each(Action<int> change) => Host.Scenes.Current.Add(new Idle { Change = change });

    /// <summary>
    /// Counts its own frames from 0, so the actions depend on the number of calls and not on the
    /// clock.
    /// </summary>
    private sealed class Idle : Component
    {
        private int _frame;

        public Action<int>? Change { get; init; }

        protected override void OnFrame() => Change?.Invoke(_frame++);
    }

    private sealed class Walker : Component
    {
        /// <summary>
        /// Called from OnFrame and from the repeating timer; as it changes the direction that
        /// OnPhysicsStep moves in, the walkers go round in curves.
        /// </summary>
        public void Turn() => Object.LocalAngles += new Vector3(0, 1, 0);

        protected override void OnPhysicsStep() => Object.Position += Object.Forward * Clock.Delta;

        protected override void OnFrame() => Turn();
    }
}
