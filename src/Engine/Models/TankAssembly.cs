/*
 * Turns a design and its finished meshes into one scene tree, all within the constructor, and
 * leaves the result in Model. The root carries two separate branches: the rocker with chassis,
 * hull and turret, and the running gear, which doesn't follow the rocker. Show enters renderers in
 * a shared list, and the running gear fills the lists of wheels and suspensions; Model copies
 * these lists, so whatever belongs in them has to be made before the copy. Debris, wreck and
 * shadow are built along with the rest but start hidden, and their renderers stay out of the list.
 */
using Duskroll.Engine.Animation;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Physics;

namespace Duskroll.Engine.Models;

/// <summary>Builds a tank's object tree from its parts. Debris that an explosion throws off consists of direct children of the root, each
/// with a rigid body and a collider that are disabled until then.</summary>
internal sealed class TankAssembly
{
    /// <summary>Pitch of the exhausts in degrees: smoke goes up and backwards.</summary>
    private const float SmokePitch = -150;

    private readonly TankDesign _design;
    private readonly TankParts _parts;
    private readonly SceneObject _root;
    private readonly List<Renderer> _renderers = [];
    private readonly List<TankModel.Wheel> _wheels = [];
    private readonly List<SceneObject> _suspensions = [];
    /// <summary>
    /// Hull, turret, fan and debris share this one material, so a value set on it changes them
    /// together.
    /// </summary>
    private readonly Material _body = new(Shader.Solid, "Tank body");
    private readonly Material _track = new(Shader.Solid, "Tank track");
    private readonly Material _plain = new(Shader.Solid, "Tank metal");

    public TankAssembly(TankDesign design, TankParts parts)
    {
        (_design, _parts) = (design, parts);
        _root = new SceneObject(design.Name);
        _body.SetFloat("_Gloss", 0.12f);
        _plain.SetFloat("_Gloss", 0.1f);
        // Tanks must be visible from further away than houses.
        foreach (var surface in (ReadOnlySpan<Material>)[_body, _track, _plain])
            surface.SetFloat("_Haze", 0.5f);
        _track.SetTexture("_MainMap", ModelTextures.Track);
        // A pattern looks equally bright on pale and on dark tanks.
        var paint = parts.Kit.Paint;
        // The brighter the paint, the weaker the factor: channels that add up to 1.3 give 0.65 /
        // 1.3 = 0.5. The floor of 0.3 prevents a division by zero on black and limits the factor
        // to about 2.17.
        foreach (var painted in (ReadOnlySpan<Material>)[_body, _plain])
            painted.SetFloat("_PatternLight", 0.65f / MathF.Max(0.3f, paint.R + paint.G + paint.B));

        var kit = parts.Kit;
        var pivot = kit.Clearance;
        // The rocker's origin lies at the clearance height instead of on the ground, so a rotation
        // of it tilts the tank about that height.
        var rocker = Child(_root, "Tank", new(0, pivot, 0));
        var chassis = Child(rocker, "Body");
        // The hull's mesh counts its heights from the ground, so the pivot's height is taken off
        // again. Turret and flag below need the same correction, because they hang from the
        // chassis too.
        var hull = Show(Child(chassis, "Hull", new(0, -pivot, 0)), parts.Hull, _body);
        var turret = Child(chassis, "Turret", design.TurretPlace - new Vector3(0, pivot, 0));
        Show(turret, parts.Turret, _body);
        // This must run before Model is made, since it fills the lists of wheels and suspensions
        // that Model copies.
        var tracks = MakeRunningGear(Child(_root, "Running gear"));
        var effects = Child(_root, "VFX");
        MakeDebris(turret);
        // The initializers run from top to bottom, and several of them add objects to the tree or
        // renderers to the list, so their order matters. Exhausts hang from the turret if they
        // turn with it, as their positions then count from its ring; otherwise they hang from the
        // effects object, whose origin is the root's. The null fan tells users of Model that no
        // block spins.
        Model = new TankModel(design)
        {
            IsCoarse = kit.IsCoarse,
            Rocker = rocker,
            Chassis = chassis,
            Turret = turret,
            Muzzle = Child(turret, "Muzzle", kit.Muzzle),
            Flag = Child(chassis, "Flag", new(0, design.Hull.Height - pivot, kit.Profile[4].X + 0.1f)),
            Exploded = MakeWreck(),
            Effects = effects,
            Exhausts = [.. kit.Exhausts.Select(place => MakeExhaust(design.ExhaustsTurn ? turret : effects, place))],
            ShadowBlobs = [MakeShadow()],
            LeftSkidMark = Child(_root, "Left skid mark", new(-kit.TrackPlace, 0, -kit.Half * 0.7f)),
            RightSkidMark = Child(_root, "Right skid mark", new(kit.TrackPlace, 0, -kit.Half * 0.7f)),
            HullRenderer = hull,
            BodyMaterial = _body,
            TrackMaterial = _track,
            PlainMaterial = _plain,
            HullLamps = ShowLamps(hull.Object, ofTurret: false),
            TurretLamps = ShowLamps(turret, ofTurret: true),
            Fan = design.Blocks.Exists(static block => block.Spins) ? Show(Child(hull.Object, "Fan", kit.Hub), parts.Fan, _body) : null,
            Tracks = tracks,
            Suspensions = [.. _suspensions],
            Wheels = [.. _wheels],
            // Last, since lamps and fan add theirs.
            Renderers = [.. _renderers],
        };
        _root.Add(Model);
        // The idling engine shakes the hull by a few millimetres.
        var idle = new AnimationClip("Idle") { Loops = true };
        // The clip sets the chassis's whole local position, so any other offset written there is
        // lost while it plays; other movements belong on the rocker. The curve starts and ends at
        // 0, so the loop has no jump.
        idle.Add(Curve.Smooth((0, 0), (0.03f, 0.004f), (0.075f, -0.003f), (0.12f, 0)), x => chassis.LocalPosition = new Vector3(0, x, 0));
        _root.Add(new AnimationPlayer { Clips = { idle } });
    }

    public TankModel Model { get; }

    private static SceneObject Child(SceneObject parent, string name, Vector3 place = default)
    {
        var child = new SceneObject(name) { LocalPosition = place };
        parent.AddChild(child);
        return child;
    }

    /// <summary>
    /// Adds a renderer that counts as part of the intact tank. Objects that get their renderer
    /// directly, as debris and wreck do, don't appear in Model's list.
    /// </summary>
    private MeshRenderer Show(SceneObject item, Mesh? mesh, Material material)
    {
        var renderer = item.Add(new MeshRenderer { Mesh = mesh, Material = material });
        _renderers.Add(renderer);
        return renderer;
    }

    /// <summary>Lamps keep their light, whatever paint the tank wears.</summary>
    private MeshRenderer? ShowLamps(SceneObject parent, bool ofTurret)
    {
        // Without a lit block on this side of the turret ring there is no object at all, and
        // callers get null. Only the design is asked here, not the upgrade level at which a block
        // appears.
        if (!_design.Blocks.Exists(block => block.IsLit && block.Turns == ofTurret))
            return null;
        // Hull and turret each get a lamp material of their own, so the glow of one can be changed
        // without the other.
        var lit = new Material(Shader.Solid, "Tank lamps");
        lit.SetVector("_Glow", new(0.75f, 0.62f, 0.4f, 1));
        var lamps = Child(parent, "Lamps");
        lamps.Tag = "Lamp";
        return Show(lamps, ofTurret ? _parts.TurretLamps : _parts.HullLamps, lit);
    }

    /// <summary>
    /// Makes both belts and all wheels, the left side first. Each wheel hangs from an axle of its
    /// own, so that the axle can take the suspension's movement and the wheel the rotation.
    /// </summary>
    private MeshRenderer[] MakeRunningGear(SceneObject gear)
    {
        var kit = _parts.Kit;
        var tracks = new List<MeshRenderer>();
        foreach (var (side, name) in (ReadOnlySpan<(int, string)>)[(-1, "Left"), (1, "Right")])
        {
            tracks.Add(Show(Child(gear, $"{name} track", new(side * kit.TrackPlace, 0, 0)), _parts.Track, _track));
            var number = 0;
            foreach (var (place, radius) in kit.Wheels)
            {
                // The kit has to list the road wheels before the end wheels, since only the count
                // tells them apart. With 6 road wheels, numbers 1 to 6 get the road wheel's mesh
                // and 7 onwards the end wheel's; at least the first two count as road wheels.
                var isRoadWheel = ++number <= Math.Max(2, _design.Tracks.Wheels);
                // Overlapping wheels stand in two rows, one behind the other.
                var row = _design.Tracks.Overlaps && isRoadWheel ? _design.Tracks.Width * (number % 2 == 0 ? 0.22f : -0.22f) : 0;
                // The row is added before the side's sign, so even wheels stand further out on
                // both sides: a track 0.45 m wide shifts them by 0.099 m. The wheel's place is a
                // point of the side view, whose X is the position along the tank.
                var axle = Child(gear, $"{name} axle {number}", new(side * (kit.TrackPlace + row), place.Y, place.X));
                var wheel = Child(axle, $"{name} wheel {number}");
                wheel.Tag = "IgnorePattern";
                Show(wheel, isRoadWheel ? _parts.RoadWheel : _parts.EndWheel, _plain);
                _wheels.Add(new TankModel.Wheel(wheel, radius));
                // End wheels keep their axles fixed, so the suspensions are fewer than the wheels
                // and the two lists can't be matched by index.
                if (isRoadWheel)
                    _suspensions.Add(axle);
            }
        }
        return [.. tracks];
    }

    private void MakeDebris(SceneObject turret)
    {
        var kit = _parts.Kit;
        MakeDebris("Turret debris", _parts.Turret, _design.TurretPlace, 6, turret);
        var side = _design.Hull.Width / 2;
        // The index gives the corner: 0 is left front, 1 right front, 2 left rear and 3 right
        // rear. On a hull of 5.4 m the plates lie 1.35 m before and behind the middle.
        for (var i = 0; i < 4; i++)
        {
            var way = i % 2 == 0 ? -1 : 1;
            MakeDebris(
                $"Plate debris {i + 1}",
                _parts.Plate,
                new(way * side, kit.FenderHeight, (i < 2 ? 0.25f : -0.25f) * _design.Hull.Length),
                3, null);
            MakeDebris(
                $"Wheel debris {i + 1}",
                _parts.RoadWheel,
                new(way * kit.TrackPlace, kit.WheelRadius, (i < 2 ? 0.32f : -0.3f) * _design.Hull.Length),
                3.5f, null);
        }
    }

    /// <summary>
    /// Places are relative to the root, as debris doesn't hang from the chassis. Only the turret's
    /// debris names a source, the turret that it stands for; the others pass null.
    /// </summary>
    private void MakeDebris(string name, Mesh mesh, Vector3 place, float mass, SceneObject? source)
    {
        var item = Child(_root, name, place);
        var renderer = item.Add(new MeshRenderer(mesh, _body) { Enabled = false });
        // The box is taken from the mesh's bounds, including their centre, because a mesh needn't
        // be centred on its own origin.
        item.Add(new BoxCollider { Center = mesh.Bounds.Center, Size = mesh.Bounds.Size, Enabled = false });
        var body = item.Add(new RigidBody { Mass = mass });
        item.Add(new Debris(renderer, body, source));
    }

    private SceneObject MakeWreck()
    {
        var wreck = Child(_root, "Exploded");
        // Being inactive also holds back fire and smoke, which play as soon as they are enabled:
        // activating this one object shows the whole wreck.
        wreck.Active = false;
        var burnt = new Material(Shader.Solid, "Burnt steel") { Color = new Color(0x4A423C) };
        burnt.SetFloat("_RimIntensity", 0.1f);
        Child(wreck, "Burnt hull").Add(new MeshRenderer(_parts.Hull, burnt));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            Child(wreck, "Burnt belt", new(side * _parts.Kit.TrackPlace, 0, 0)).Add(new MeshRenderer(_parts.Track, burnt));
        var fire = Child(wreck, "Fire", new(0, _design.Hull.Height, _design.TurretPlace.Z));
        // The cone points along the object's forward axis, and a pitch of -90 degrees turns that
        // upwards.
        fire.LocalAngles = new(-90, 0, 0);
        fire.Add(new ParticleEffect
        {
            Loops = true,
            PlaysWhenEnabled = true,
            Rate = 22,
            Shape = ParticleShape.Cone(16, 0.5f),
            Lifetime = new(0.5f, 0.9f),
            Speed = new(1.2f, 2.4f),
            Size = new(0.5f, 0.9f),
            Growth = [1, 0.9f, 0.3f],
            Colors = [new(0xFFC45A), new(0xF2701D, 0.8f), new(0x7A2410, 0)],
            Material = MakePuff(Shader.Glow),
        });
        // Smoke starts half a metre above the fire, and its first colour is fully transparent, so
        // that it fades in instead of hiding the flames' foot.
        var smoke = Child(wreck, "Smoke", new(0, _design.Hull.Height + 0.5f, _design.TurretPlace.Z));
        smoke.LocalAngles = new(-90, 0, 0);
        smoke.Add(new ParticleEffect
        {
            Loops = true,
            PlaysWhenEnabled = true,
            Rate = 14,
            Shape = ParticleShape.Cone(10, 0.5f),
            Lifetime = new(2.5f, 4),
            Speed = new(1.6f, 2.6f),
            Size = new(0.8f, 1.3f),
            Growth = [0.6f, 1.6f, 2.8f],
            Colors = [new(0x2A2521, 0), new(0x2A2521, 0.7f), new(0x4A4440, 0.4f), new(0x6A625C, 0)],
            Gravity = -0.3f,
            Material = MakePuff(Shader.Clear),
        });
        return wreck;
    }

    private ParticleEffect MakeExhaust(SceneObject parent, Vector3 place)
    {
        var item = Child(parent, "Exhaust", place);
        item.LocalAngles = new(SmokePitch, 0, 0);
        if (_design.HasFlames)
            AddFlames(item);
        // Each loop of 0.33 s emits one burst of two puffs, about six puffs a second.
        return item.Add(new ParticleEffect
        {
            Loops = true,
            Duration = 0.33f,
            Bursts = { new ParticleBurst(0, 2) },
            Shape = ParticleShape.Cone(14, 0.04f),
            Lifetime = new(0.5f, 0.9f),
            Speed = new(0.7f, 1.4f),
            Size = new(0.1f, 0.18f),
            Growth = [1, 2.4f, 3.6f],
            Colors = [new(0x3C3833, 0.45f), new(0x6A645C, 0.2f), new(0x8A847C, 0)],
            Gravity = -0.4f,
            Material = MakePuff(Shader.Clear),
        });
    }

    private static void AddFlames(SceneObject exhaust)
    {
        var flames = Child(exhaust, "Flames");
        // Takes back the pitch inherited from the exhaust: -150 + 60 = -90 degrees, so flames rise
        // straight up while the smoke drifts backwards.
        flames.LocalAngles = new(-90 - SmokePitch, 0, 0);
        flames.Add(new ParticleEffect
        {
            Loops = true,
            PlaysWhenEnabled = true,
            Rate = 14,
            Shape = ParticleShape.Cone(8, 0.06f),
            Lifetime = new(0.25f, 0.6f),
            Speed = new(0.6f, 1.3f),
            Size = new(0.18f, 0.32f),
            Growth = [1, 0.8f, 0.25f],
            Colors = [new(0xFFC45A, 0.7f), new(0xF2701D, 0.5f), new(0x7A2410, 0)],
            // A moving tank doesn't leave its flames behind.
            StaysInWorld = false,
            // In front of the smoke, which gathers above a standing tank.
            SortingOrder = 1,
            Material = MakePuff(Shader.Glow),
        });
    }

    private static Material MakePuff(Shader shader)
    {
        var material = new Material(shader, "Puff");
        material.SetTexture("_MainTex", ModelTextures.Puff);
        return material;
    }

    private SceneObject MakeShadow()
    {
        // Three centimetres above the root's origin, so that the blob doesn't lie in the same
        // plane as flat ground and flicker.
        var item = Child(_root, "Shadow blob", new(0, 0.03f, 0));
        item.Active = false;
        var material = new Material(Shader.Overlay, "Shadow blob");
        material.SetTexture("_MainTex", ModelTextures.Blob);
        // These are half extents, so the quad is larger than the tank: a hull of 3 by 5.4 m gets
        // about 4.8 by 7.8 m, which leaves room for the texture around the hull.
        var (w, l) = (_design.Hull.Width * 0.8f, _design.Hull.Length * 0.72f);
        var mesh = new Mesh("Shadow blob")
        {
            Vertices = [new(-w, 0, -l), new(-w, 0, l), new(w, 0, l), new(w, 0, -l)],
            Normals = [Vector3.UnitY, Vector3.UnitY, Vector3.UnitY, Vector3.UnitY],
            Uvs = [new(0, 0), new(0, 1), new(1, 1), new(1, 0)],
            Triangles = [0, 1, 2, 0, 2, 3],
        };
        item.Add(new MeshRenderer(mesh, material) { CastsShadow = false });
        return item;
    }
}
