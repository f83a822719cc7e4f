/*
 * Checks how a tank's visible body follows the simulated tank, and how it explodes, reassembles,
 * shoots, takes hits and leaves marks. A scripted follower stands in for the simulation: tests
 * change its transforms, speed or life, run frames, and read the result from the body's scene
 * objects. Shots, hits, explosions and engine states are instead called on the body directly.
 * Frames without a given length last 0.01 s, so counts of frames serve as hundredths of a second.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Tanks;
using Duskroll.Core.Unused.Pools;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Engine.Physics;
using Duskroll.Engine.Tests;

namespace Duskroll.Tests.Battle.View;

public sealed class TankBodyTests : HostTest
{
    /// <summary>
    /// The tests write to this follower, and the body reads it during frames or in InstantSync;
    /// nothing moves on the screen until one of the two has run.
    /// </summary>
    private readonly Follower _tank = new();
    private readonly AmmoData _ammo;
    private readonly TankBody _body;

    public TankBodyTests()
    {
        Host.Put(new GameData(new Records()));
        BattleEffects.Register(Host.Get<Templates>());
        _ammo = MakeAmmo("Effects/Shot", "Effects/Hit");
        App.NetworkManager.Ammo.Add(_ammo);
        _body = Host.Scenes.Current.Add(TankVisuals.Make(new TankDesign()));
        _body.Init(_tank);
    }

    private ITankVisual Visual => _body;

    /// <summary>
    /// Looked up on each use. It has to be found while inactive too, since the explosion test reads
    /// it when the hull is hidden.
    /// </summary>
    private SceneObject Hull => _body.Object.Find("Hull")!;

    [Fact]
    public void ItFollowsTheLivingAndLeavesTheDeadWhereTheyLie()
    {
        _tank.TankTransform.SetPose(new(5, 0, 0), Maths.Euler(0, 40, 0));
        _tank.TurretTransform.Rotation = Maths.Euler(0, 100, 0);
        Frame();
        Assert.Equal(new Vector3(5, 0, 0), _body.Object.Position);
        Assert.Equal((40, 100), (MathF.Round(_body.Object.Angles.Y), MathF.Round(_body.Turret.Angles.Y)));

        // The player's own model follows smoothly; position and turret are twice as fast as the hull's rotation.
        _tank.LerpFactor = 0.25f;
        _tank.TankTransform.SetPose(new(9, 0, 0), Maths.Euler(0, 44, 0));
        Frame(Clock.PhysicsDelta);
        // With a factor of 0.25 the hull turns a quarter of the way, 40 + 4 × 0.25 = 41, while the
        // position covers half of it, 5 + 4 × 0.5 = 7.
        Assert.Equal((7, 41), (_body.Object.Position.X, MathF.Round(_body.Object.Angles.Y)));
        // The gun stays on its target while the hull turns.
        Assert.Equal(100, _body.Turret.Angles.Y, 0.01f);

        _tank.IsAlive = false;
        // Frames leave a dead tank's body at x = 7 although its target is 9. InstantSync ignores
        // that the tank is dead and closes the gap.
        Frame();
        Assert.Equal(7, _body.Object.Position.X);
        _body.InstantSync();
        Assert.Equal(9, _body.Object.Position.X);
    }

    /// <summary>The simulation moves it 30 times a second, and there are more pictures than that, or fewer.</summary>
    [Theory]
    [InlineData(1 / 144.0, false)]
    [InlineData(1 / 60.0, false)]
    [InlineData(0.045, false)]
    [InlineData(1 / 144.0, true)]
    [InlineData(1 / 60.0, true)]
    [InlineData(0.045, true)]
    public void ItMovesAsFarInEachFrame(double frame, bool isOwn)
    {
        const float Speed = 12;
        // The own tank's factor grows with the frame time, so that smoothing takes about equally
        // long at any frame rate: 6 × 0.045 = 0.27 on a slow screen, 6 / 144 = 0.04 on a fast one.
        // A factor of 1 follows without lag.
        _tank.LerpFactor = isOwn ? (float)frame * 6 : 1;
        // The probe moves the tank only in physics steps, by 12 / 30 = 0.4 each, so its position
        // jumps while the picture must not.
        AddProbe().Then["physics"] = () => _tank.TankTransform.Position += Vector3.UnitX * (Speed * Clock.PhysicsDelta);
        // The smoothed tank first has to reach a constant distance behind its target; until then
        // its steps still grow.
        Frames(100, frame);
        for (var i = 0; i < 30; i++)
        {
            var before = _body.Object.Position.X;
            Frame(frame);
            // At 60 frames a second each frame must move the body 0.2. Copying the simulated
            // position would give 0 and 0.4 in turn. Frames of 0.045 s are longer than a physics
            // step and contain sometimes one, sometimes two.
            Assert.Equal(Speed * frame, _body.Object.Position.X - before, 0.01);
        }
    }

    [Fact]
    public void ItsBowRisesEvenlyOnAFastScreen()
    {
        Frames(10, 1 / 144.0);
        _tank.Velocity = _tank.MaxSpeed;
        var (angle, last) = (0f, 0f);
        for (var i = 0; i < 40; i++)
        {
            Frame(1 / 144.0);
            // DeltaAngle gives the signed short way between two angles, so the sum can go below
            // zero even if the pitch is reported as, say, 350 instead of -10.
            var way = Maths.DeltaAngle(angle, _body.Body.LocalAngles.X);
            // Each frame's turn may differ from the last by 0.15 degrees at most. As the first is
            // compared with 0, the movement must also start gently, not just run evenly.
            Assert.Equal(last, way, 0.15f);
            (angle, last) = (angle + way, way);
        }
        Assert.InRange(angle, -12, -8);
    }

    /// <summary>The model approaches the new position, but isn't carried on by it.</summary>
    [Fact]
    public void ACorrectionByTheServerIsNoMovement()
    {
        _tank.LerpFactor = 0.1f;
        Frames(10, 1 / 60.0);
        _tank.TankTransform.Position += Vector3.UnitX;
        var ways = new List<float>();
        for (var i = 0; i < 12; i++)
        {
            var before = _body.Object.Position.X;
            Frame(1 / 60.0);
            ways.Add(_body.Object.Position.X - before);
        }
        // Frames before the body reacts are skipped. After that the first step must be the largest
        // and each later one no larger; a body that took the jump for speed would accelerate or
        // overshoot.
        Assert.Equal(ways.SkipWhile(static way => way == 0).OrderDescending(), ways.SkipWhile(static way => way == 0));
    }

    [Fact]
    public void ItBurstsAndComesBackWhole()
    {
        Frame();
        var before = Pose();
        // The second life shows that the first left nothing behind: a piece that wasn't put back
        // would change the pose or the next explosion.
        for (var life = 0; life < 2; life++)
        {
            _tank.IsAlive = false;
            _body.Explode();
            Frames(30, 0.02);
            // The replay at the match's end shows the explosion again.
            _body.Explode();
            Assert.True(_body.ExplodedVisual.ActiveInScene);
            Assert.False(Hull.ActiveInScene);
            var debris = _body.Object.Find("Turret debris")!;
            Assert.True(debris.LocalPosition.Y > 2.5f);
            Assert.Equal(Layers.ExplodingTank, debris.Layer);
            // Debris that has fallen far is moved closer, so that its return is visible.
            debris.LocalPosition = new(0, -300, 0);
            // The argument is the progress of the reassembly: at 0 the debris is still away from
            // the tank but within 10 units, at 1 it is back at turret height.
            _body.Gather(0);
            Frame();
            Assert.InRange(debris.LocalPosition.Length(), 1, 10);
            Assert.True(debris.Get<MeshRenderer>()!.Enabled);
            _body.Gather(1);
            Frame();
            Assert.InRange(debris.LocalPosition.Y, 0, 2.5f);
            Visual.Active(false);
            Assert.False(Visual.Visible);

            _tank.IsAlive = true;
            // The tank returns elsewhere. The poses can still be compared, because they are made
            // of local positions.
            _tank.TankTransform.Position += new Vector3(30, 0, 10);
            _body.Respawn();
            // Respawn comes before the sync and before the body is shown again, so the whole tank
            // appears at its new place at once.
            _body.InstantSync();
            Visual.Active(true);
            Frames(3);
            Assert.True(Visual.Visible && Hull.ActiveInScene);
            Assert.False(_body.ExplodedVisual.ActiveInScene);
            Assert.Equal(before, Pose());
        }

        // Without an explosion there is nothing to reassemble.
        _body.Respawn();
        Assert.Equal(before, Pose());

        // Describes each child except the effects by name, place, activity and whether its rigid
        // body is kinematic. Places are rounded to 1/50 of a unit, so tiny differences from the
        // flight don't count.
        string Pose() => string.Join('\n', _body.Object.Children.Where(c => c.Name != "VFX")
            .Select(c => $"{c.Name} {Vector3.Round(c.LocalPosition * 50)} {c.Active} {c.Get<RigidBody>()?.Kinematic}"));
    }

    /// <summary>A player's first battle lowers the quality when the machine is too slow, down to levels without shadow maps.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ItsSimpleShadowFollowsTheQuality(bool isCloaked)
    {
        if (isCloaked)
            _body.ApplyCloak(isEnemy: true);
        // Going from 3 to 0 and back checks that the blob is both switched on and switched off
        // while the tank exists. A cloaked tank must not show it at any of these levels.
        foreach (var level in (int[])[3, 0, 3])
        {
            Host.Get<Graphics>().Level = level;
            Frames(20);
            Assert.Equal(level == 0 && !isCloaked, _body.ShadowBlobs[0].ActiveInScene);
        }
    }

    [Fact]
    public void ShotsAndHitsReuseWhatWasMadeBefore()
    {
        Fire();
        // The first shot may create objects. These frames let its effects end, so that later shots
        // can take them again.
        Frames(60);
        Fire();
        var objects = Host.Scenes.Current.Roots.Count;
        // Fire runs 20 frames itself, so the cost of 20 frames without a shot is measured first
        // and allowed for in the limit.
        var quiet = Allocated(() => Frames(20));
        // Searching the effects' components allocates a few bytes.
        Assert.InRange(Allocated(Fire), 0, quiet + 1000);
        Assert.Equal(objects, Host.Scenes.Current.Roots.Count);

        void Fire()
        {
            _body.Shoot(_ammo, new(0, 1, 30), Vector3.UnitZ);
            _body.Hit(_ammo, new(0, 1, 30), -Vector3.UnitZ);
            Frames(20);
        }

        static long Allocated(Action run)
        {
            // Counts what this thread has allocated, whether or not it was collected since; a
            // garbage collection in between doesn't distort the difference.
            var before = GC.GetAllocatedBytesForCurrentThread();
            run();
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
    }

    [Fact]
    public void TheFlashStaysAtADrivingGun()
    {
        _body.Shoot(_ammo, new(0, 1, 30), Vector3.UnitZ);
        Frames(2);
        var flash = _body.LoadShootEffect(_ammo)!.GetAllBelow<ParticleEffect>().First(static effect => effect.Name == "Flash");
        var (place, muzzle) = (flash.Bounds.Center, _body.FirePivot.Position);
        _tank.TankTransform.Position += Vector3.UnitX;
        // No frame runs between the sync and the check, so the flash that is already burning has
        // to move along with the muzzle, not wait for new particles.
        _body.InstantSync();
        Assert.Equal(1, _body.FirePivot.Position.X - muzzle.X, 2);
        Assert.Equal(1, flash.Bounds.Center.X - place.X, 2);
    }

    /// <summary>A hit effect plays to its end even if the tank is removed.</summary>
    [Fact]
    public void NothingStaysBehindWhenItLeaves()
    {
        // Lets everything that the constructor's tank starts settle, so that the count of root
        // objects is a steady base.
        Frames(60, 0.02);
        var before = Host.Scenes.Current.Roots.Count;
        var other = Host.Scenes.Current.Add(TankVisuals.Make(new TankDesign()));
        Frames(60, 0.02);
        other.Hit(_ammo, new(0, 1, 30), -Vector3.UnitZ);
        other.Object.Destroy();
        Frame();
        Assert.True(Host.Scenes.Current.Roots.Count > before);
        // Eight seconds are enough for the hit effect to end. It has outlived its tank until then,
        // which is why there were more roots one frame after the removal.
        Frames(400, 0.02);
        Assert.Equal(before, Host.Scenes.Current.Roots.Count);
    }

    [Fact]
    public void AShotRocksTheTankOnceHoweverOftenItIsTold()
    {
        _body.Shoot(_ammo, Vector3.Zero, Vector3.Zero);
        Frames(20);
        Assert.True(_body.Shooting);
        Assert.NotEqual(0, _body.Tank.LocalAngles.X);
        _body.Shoot(_ammo, Vector3.Zero, Vector3.Zero);
        // The 20 frames have taken 0.2 s. A second call during the shot must not set the time back
        // to 0, or the tank would rock anew.
        Assert.Equal(0.2f, _body.ShootElapsed, 3);
        // Runs the rest of the shot, converted to frames of 0.01 s; the two extra ones make up for
        // the cast, which rounds down.
        Frames((int)((_body.ShotTime - 0.2f) * 100) + 2);
        Assert.Equal((false, 0), (_body.Shooting, _body.ShootElapsed));
        Assert.Equal(0, _body.Tank.LocalAngles.X, 2);
    }

    [Fact]
    public void AShotWithoutATargetFliesOutOfSight()
    {
        var effect = _body.LoadShootEffect(_ammo)!;
        effect.Play(new Vector3(0, 1, 53), Vector3.UnitZ);
        // Lifetime times speed is how far the trail flies. It must end near the target 53 units
        // ahead and not beyond it.
        Assert.InRange(effect.Trail!.Lifetime.Max * effect.Trail.Speed.Max, 45, 53);
        // A zero vector as the target means that nothing was hit, so the trail gets a reach of
        // more than 300 units.
        effect.Play(Vector3.Zero, Vector3.Zero);
        Assert.True(effect.Trail.Lifetime.Max * effect.Trail.Speed.Max > 300);
    }

    [Fact]
    public void WheelsAndMarksAreOnlyMovedWhereTheyCanBeSeen()
    {
        Host.Scenes.Current.Add(new MapInfo());
        var camera = Host.Scenes.Current.Add(new Camera { Object = { Tag = Camera.MainTag } });
        var wheel = _body.GetBelow<TankVisualWheel>()!;
        var marks = Host.Scenes.Find<Skidmarks>()!.Get<MeshRenderer>()!;
        Frames(3);
        Drive();
        Assert.NotEqual(Quaternion.Identity, wheel.Object.LocalRotation);
        Assert.Contains(marks.Mesh!.Colors, color => color.A > 0.9f);

        camera.Object.Position = new(0, 0, -60);
        // Lets the wheels and marks come to rest after the camera has moved, before their state is
        // recorded.
        Frames(12);
        var (turn, version) = (wheel.Object.LocalRotation, marks.Mesh.Version);
        Drive();
        // The mesh's version tells whether it was written to, so equal versions show that the work
        // was skipped and not merely that the result looks the same.
        Assert.Equal((turn, version), (wheel.Object.LocalRotation, marks.Mesh.Version));

        void Drive()
        {
            for (var i = 0; i < 10; i++)
            {
                _tank.TankTransform.Position += new Vector3(0, 0, 0.21f);
                Frame();
            }
        }
    }

    [Fact]
    public void TheExhaustTellsWhatTheEngineDoes()
    {
        var exhaust = _body.Smokes![0];
        _body.SetEngineState(EngineState.Idle);
        Assert.True(exhaust.IsPlaying);
        Assert.Equal([new ParticleBurst(0, 12)], exhaust.Bursts);
        _body.SetEngineState(EngineState.Accelerating);
        // Accelerating replaces the single puff by three, 0.11 s apart. No frame runs between the
        // calls, so each state must change the exhaust at once.
        Assert.Equal([new(0, 12), new(0.11f, 12), new(0.22f, 12)], exhaust.Bursts);
        _body.SetEngineState(EngineState.Stopped);
        Assert.False(exhaust.IsAlive);
    }

    /// <summary>
    /// The values are written by a JSON override, using the data's serialized field names. In this
    /// raw string single braces are plain text and double ones insert a value.
    /// </summary>
    internal static AmmoData MakeAmmo(string shot, string hit)
    {
        var ammo = new AmmoData();
        new SimpleJsonOverride($$"""{"_standard":true,"_shootEffect":"{{shot}}","_hitEffect":"{{hit}}"}""").Overwrite(ammo);
        return ammo;
    }
}
