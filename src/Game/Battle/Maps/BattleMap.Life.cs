/*
 * Fills the map with moving scenery: traffic on routes, ropes for hanging traffic, flocks of birds
 * and gates. MakeLife walks the design's lists and hands each entry on to be built and attached to
 * the map. A mover carries a traffic object along its route at height zero, while a Passer on that
 * object sets the height of the child model in each frame. Birds and the sound of their wings wait
 * for a trigger that fires once. Gates also pass through MakeLoose, so that their posts can fall.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim.Staging;
using Duskroll.Core.Assets;
using Duskroll.Core.Audio;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Engine.Physics;
using Duskroll.Engine.Sound;

namespace Duskroll.Battle.Maps;

// Traffic, birds and gates. Purely visual: each client runs its own, and nothing collides with tanks or shots.
public sealed partial class BattleMap
{
    /// <summary>Length in metres at both ends of a route where traffic rises from behind the terrain.</summary>
    private const float Fold = 18;
    /// <summary>
    /// Metres by which traffic is sunk at the very end of its route.
    /// </summary>
    private const float Depth = 6;

    /// <summary>Distance in metres from the foot of a hanging object to its rope.</summary>
    private const float RopeOver = 2.1f;

    /// <summary>
    /// Made for the first flock and shared by those after it.
    /// </summary>
    private Material? _birds;

    private void MakeLife()
    {
        // Not needed on a room server.
        if (App.NetworkManager.MatchHost != null)
            return;
        foreach (var traffic in design.Traffic)
        {
            for (var i = 0; i < traffic.Things.Count; i++)
                AddTraffic(traffic, i);
            if (traffic.Above > 0)
                AddRope(traffic);
        }
        foreach (var flock in design.Flocks)
        {
            AddFlock(flock, flock.At);
            // A twin is mirrored across X = 0: a flock at (12, 5) gets a second one at (-12, 5).
            if (flock.Twin)
                AddFlock(flock, flock.At with { X = -flock.At.X });
        }
        foreach (var gate in design.Gates)
        {
            Put(new Gate(gate.Length), gate.At, gate.Turn);
            // Mirroring reverses the sense of rotation, so the turn changes its sign along with X.
            if (gate.Twin)
                Put(new Gate(gate.Length), gate.At with { X = -gate.At.X }, -gate.Turn);
        }
    }

    private void Put(Gate gate, Vector2 at, float turn)
    {
        // Has to come before MakeLoose, which copies the stand's pose to its trigger and does
        // nothing until Gate.Build has given the stand its box.
        Put(gate.Object, at, turn);
        MakeLoose(gate.Stand);
    }

    /// <summary>
    /// Needs at least two points. The first two must differ, and so must the last two, since Way
    /// would otherwise normalise a zero vector to NaN.
    /// </summary>
    private void AddTraffic(MapTraffic traffic, int place)
    {
        // Things keep their distance through shifted ends: with a gap of 10, the third one starts
        // 20 metres before the first point and ends 20 metres short of the last. What the first
        // stretch gains, the last one loses, so all routes are equally long while the last stretch
        // is longer than the shift.
        var (points, behind) = (traffic.Points, traffic.Gap * place);
        var (from, to) = (points[0] - (behind * Way(points[0], points[1])), points[^1] - (behind * Way(points[^2], points[^1])));
        // The first waypoint carries just the pause; SetPose below puts the object at its start.
        List<Waypoint> way = [new() { WaitTime = traffic.Pause }, .. points[1..^1].Select(point => On(point)), On(to)];
        var item = new SceneObject("Traffic");
        item.Add(new RigidBody { UseGravity = false });
        var mover = item.Add(new FollowPath
        {
            Mode = traffic.Returns ? FollowPath.PlayMode.PingPong : FollowPath.PlayMode.Loop, MoveOnStart = true,
            RotationSpeed = 2, Waypoints = way,
        });
        mover.SetSpeed(traffic.Speed);
        var model = Host.Get<ModelKit>().MakeScenery(traffic.Things[place].Design());
        foreach (var collider in model.Components.OfType<Collider>().ToList())
            collider.Enabled = false;
        model.Get<MeshRenderer>()!.CastsShadow = false;
        item.AddChild(model);
        item.Add(new Passer(model, HeightOf));
        // One source of sound serves the whole column.
        if (place == 0 && traffic.Sound.Length > 0)
        {
            var source = item.CreateAudioSource(Host.Get<AssetStore>().Load<AudioClip>($"sounds/{traffic.Sound}"), 0.5f, loop: true);
            (source.PlaysWhenEnabled, source.MinDistance, source.MaxDistance) = (true, 18, 160);
        }
        item.SetPose(new(from.X, 0, from.Y), Maths.LookRotation(new(points[1].X - points[0].X, 0, points[1].Y - points[0].Y)));
        Object.AddChild(item);

        float HeightOf(Vector2 at)
        {
            if (traffic.Above > 0)
                return traffic.Above;
            // Hides the jump from the end of a loop back to its start: 9 metres from either end,
            // hidden is 0.5 and the thing 3 metres lower. Returning traffic makes no such jump and
            // stays up.
            var hidden = traffic.Returns ? 0 : 1 - Maths.Clamp01(MathF.Min(Vector2.Distance(at, from), Vector2.Distance(at, to)) / Fold);
            // HeightAt is negative beneath the painted ground, where traffic has to run at zero
            // instead.
            return MathF.Max(HeightAt(at), 0) + traffic.Above - (Depth * hidden);
        }

        static Vector2 Way(Vector2 a, Vector2 b) => Vector2.Normalize(b - a);

        static Waypoint On(Vector2 point) => new() { Point = new(point.X, 0, point.Y) };
    }

    /// <summary>Creates the rope on which overhead traffic hangs.</summary>
    private void AddRope(MapTraffic traffic)
    {
        var rope = new MeshBuilder { Bevel = 0 }.Paint(new(0x2A2E33));
        var height = traffic.Above + RopeOver;
        for (var i = 0; i + 1 < traffic.Points.Count; i++)
        {
            var (a, b) = (traffic.Points[i], traffic.Points[i + 1]);
            var (middle, way) = ((a + b) / 2, b - a);
            // The yaw is measured from Z towards X, so that a stretch of (5, 0) gives 90 degrees.
            rope.At(new(middle.X, height, middle.Y), new(0, MathF.Atan2(way.X, way.Y) * Maths.ToDegrees, 0)).Rod(0.06f, way.Length(), 4);
        }
        Object.AddChild(new MeshRenderer(rope.ToMesh("Rope"), new Material(Shader.Solid, "Rope")) { CastsShadow = false }.Object);
    }

    private void AddFlock(MapFlock flock, Vector2 at)
    {
        // The second burst takes the remainder, so an odd count loses no bird: 7 leave as 3 and
        // then 4.
        var birds = new ParticleEffect
        {
            Name = "Birds",
            Duration = 0.7f,
            Bursts = { new(0, flock.Count / 2), new(0.35f, flock.Count - (flock.Count / 2)) },
            Shape = ParticleShape.Cone(66, flock.Reach * 0.5f),
            Speed = new(3.5f, 7.5f),
            Gravity = -0.5f,
            Lifetime = new(3.5f, 5.5f),
            Size = new(0.6f, 0.95f),
            Turn = new(-16, 16),
            // Simulates beating wings.
            Growth = [.. Enumerable.Range(0, 33).Select(beat => beat % 2 == 0 ? 1f : 0.55f)],
            Colors = [flock.Colour, flock.Colour, flock.Colour, flock.Colour.Fade(0)],
            Material = _birds ??= MakeBirds(),
            Object = { LocalRotation = Maths.Euler(-90, 0, 0) },
        };
        // Inactive until the trigger's second event switches it on, which starts the sound.
        var wings = new SceneObject("Wings") { Active = false };
        wings.CreateAudioSource(Host.Get<AssetStore>().Load<AudioClip>("sounds/wings"), 0.7f).PlaysWhenEnabled = true;
        var trigger = new MapEventTrigger { Once = true, Events = [new ParticleMapEvent(birds), new SetActiveMapEvent(wings, true)] };
        trigger.Object.Add(new BoxCollider { Size = new(2 * flock.Reach, 3, 2 * flock.Reach) });
        // The events are components too, so each has to be added to an object besides being
        // listed.
        foreach (var part in trigger.Events)
            trigger.Object.Add(part);
        trigger.Object.AddChild(birds.Object);
        trigger.Object.AddChild(wings);
        Put(trigger.Object, at);
    }

    private static Material MakeBirds()
    {
        var material = new Material(Shader.Clear, "Birds");
        material.SetTexture("_MainTex", PaintTextures.Current.Of(new Picture("effects/bird")));
        return material;
    }

    /// <summary>Keeps traffic on the terrain around the battlefield.</summary>
    private sealed class Passer(SceneObject model, Func<Vector2, float> heightAt) : Component
    {
        /// <summary>
        /// Moves the child alone, since the mover owns the position of the parent.
        /// </summary>
        protected override void OnFrame() => model.LocalPosition = new Vector3(0, heightAt(new(Object.Position.X, Object.Position.Z)), 0);
    }
}
