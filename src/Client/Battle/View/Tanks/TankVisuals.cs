/*
 * Builds tank models from their designs and registers them as templates, one for battle and one
 * for the garage. Both kinds start in the model kit and pass through Dress, which adds paint and
 * cloak support. Only Make goes on to add the body, dust, festive effects, audio and running gear.
 * The cloak settings and the skid mark template are shared by all models built here.
 */
using Duskroll.Battle.Sim;
using Duskroll.Core.Assets;
using Duskroll.Data;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Engine.Physics;
using static Duskroll.Battle.View.TankVisualCustoms;

namespace Duskroll.Battle.View.Tanks;

/// <summary>Creates the tank models for battles and menus.</summary>
public static class TankVisuals
{
    /// <summary>Maximum travel of a wheel in metres, so that it stays within its track.</summary>
    private const float WheelTravel = 0.09f;

    /// <summary>A fan turns once for the way that a wheel of this radius in metres rolls in a turn.</summary>
    private const float FanRadius = 1.2f;

    private static readonly TankCloakSettings _cloak = new();
    private static readonly Template _skidMarks = new("Skid marks", static () => new Skidmarks().Object);

    /// <summary>Registers the models of all tanks and the effects of their ammunition.</summary>
    public static void Register(IEnumerable<TankData> tanks, Templates templates)
    {
        BattleEffects.Register(templates);
        foreach (var tank in tanks)
        {
            // The design is looked up when the factory runs, not at registration, so
            // TankDesigns.Current must be ready by then.
            Register(tank.PrefabVisual, () => Make(TankDesigns.Current.Of(tank)).Object);
            Register(tank.GaragePrefab, () => MakeModel(TankDesigns.Current.Of(tank)).Object);
        }

        void Register(ObjectTemplateId? id, Func<SceneObject> make)
        {
            // A tank without an id for one of its models simply gets no template for it.
            if (id?.Guid is { } name)
                templates.Register(new Template(name, make));
        }
    }

    /// <summary>Creates a tank model for the garage and for cards.</summary>
    public static TankModel MakeModel(TankDesign design)
    {
        var model = Host.Current.Get<ModelKit>().MakeTank(design, isForShow: true);
        // Without a body and running gear, nothing added here turns the wheels or scrolls the
        // tracks of this model.
        Dress(model);
        return model;
    }

    /// <summary>
    /// Builds the complete battle model and returns its body, which sits on the model's root
    /// object. The order of the steps matters, as later ones read what earlier ones added.
    /// </summary>
    public static TankBody Make(TankDesign design)
    {
        var model = Host.Current.Get<ModelKit>().MakeTank(design);
        // Must come before Dress, which lists the children of Effects at that moment for hiding
        // under the cloak. The festive effects are added after it, in the initializer below, and
        // so are not in that list.
        ParticleEffect[] dust = [AddDust(model, model.LeftSkidMark), AddDust(model, model.RightSkidMark)];
        var customs = Dress(model);
        var body = new TankBody
        {
            Turret = model.Turret,
            FlagPosition = model.Flag,
            Body = model.Chassis,
            Tank = model.Rocker,
            FirePivot = model.Muzzle,
            ExplodedVisual = model.Exploded,
            VisualCustoms = customs,
            ShadowBlobs = model.ShadowBlobs,
            ShotCurve = MakeRecoil(design),
            Smokes = model.Exhausts,
            SkidmarksTemplate = _skidMarks,
            LeftSkidMark = model.LeftSkidMark,
            RightSkidMark = model.RightSkidMark,
            SkidWidth = model.SkidWidth,
            Renderers = model.Renderers,
            BlastTemplate = new Template("Tank blast", () => BattleEffects.MakeBlast(design.Hull.Length / 5.5f).Object),
            TrackDust = dust,
            TankMoveVFX = AddFestive(model, BattleEffects.MakeFestiveTrail(), new Vector3(0, 0.5f, -design.Hull.Length / 2)),
            TankHitVFX = AddFestive(model, BattleEffects.MakeFestiveHit(), new Vector3(0, design.Hull.Height, 0)),
            TankBeatVFX = AddFestive(model, BattleEffects.MakeFestiveEnd(), new Vector3(0, design.Hull.Height + 0.5f, 0)),
            MakeAudio = tank => MakeAudio(tank, design),
        };
        // Added before the running gear, because TankVisualTrack searches for a TankBody above it
        // once, when it is created, and does not scroll without one.
        model.Object.Add(body);
        AddRunningGear(model);
        return body;
    }

    /// <summary>Adds support for patterns, decals and the cloak to a model.</summary>
    public static TankVisualCustoms Dress(TankModel model)
    {
        // Parts that are thrown off in an explosion wear the paint as well.
        var debris = model.Object.Children.Where(child => child.Get<RigidBody>() != null).Select(child => child.Get<MeshRenderer>()!);
        // Gets only the model's own renderers; the debris joins them just in the list for paint
        // below.
        model.Object.Add(new RendererToggle(model.Renderers));
        // The lists are filled once, here, so later additions to the model are missed. Lamps may
        // be null, and OfType drops those.
        return model.Object.Add(new TankVisualCustoms
        {
            Renderers = [.. model.Renderers, .. debris],
            Patterns = [.. GameData.Current.Patterns.Select(pattern => LayPattern(pattern.UniqueId, model.Design))],
            BodyRenderMesh = model.HullRenderer,
            EffectParent = model.Chassis,
            BaseMaterials = [model.BodyMaterial, model.TrackMaterial, model.PlainMaterial],
            CloakSettings = _cloak,
            ObjectsToDisableWhenCloaked =
            [
                .. model.Effects.Children.Union(model.Exhausts.Select(static exhaust => exhaust.Object)),
                .. new[] { model.HullLamps, model.TurretLamps }.OfType<MeshRenderer>().Select(static lamps => lamps.Object),
            ],
            ShadowBlobsToDisableWhenCloaked = model.ShadowBlobs,
        });
    }

    /// <summary>Scales a pattern with the hull's length, so that it covers the same share of each tank.</summary>
    private static Pattern LayPattern(UniqueId id, TankDesign design) =>
        new(new(id.ToString(), 0), id, new ShaderModifiers(new Vector2(5.5f / design.Hull.Length), Vector2.Zero, 0.85f));

    /// <summary>
    /// Adds the components that animate wheels, fan, tracks and shadows from the movement of the
    /// model.
    /// </summary>
    private static void AddRunningGear(TankModel model)
    {
        // The axle's own height is used as ground distance, so on flat ground the wheel stays at
        // rest. At a height of 0.4, the ray starts at 0.49, hits the ground at 0 and gives a goal
        // of 0.4. This relies on the axle's parent having its origin at ground level.
        foreach (var axle in model.Suspensions)
            axle.Add(new TankVisualSuspension { GroundDistance = axle.LocalPosition.Y, MaxCompression = WheelTravel });
        foreach (var (wheel, radius) in model.Wheels)
            wheel.Add(new TankVisualWheel { WheelRadius = radius });
        // Not every model has a fan. With a radius of 1.2, it takes about 7.5 m of travel for one
        // turn.
        model.Fan?.Object.Add(new TankVisualWheel { WheelRadius = FanRadius, Axis = Vector3.UnitZ });
        // One scroller is enough, since it shifts the track material of the body and not one of
        // its own object; a second would overwrite the offset. The model needs at least one track,
        // or the index throws.
        model.Tracks[^1].Object.Add(new TankVisualTrack());
        foreach (var blob in model.ShadowBlobs)
            blob.Add(new TankFakeShadow());
        foreach (var exhaust in model.Exhausts)
            BattleEffects.TuneExhaust(exhaust);
    }

    /// <summary>Recoil curve: the bow rises and then settles. Large guns on short hulls recoil more.</summary>
    private static Curve MakeRecoil(TankDesign design)
    {
        // A radius of 0.075 on a 5.4 m hull gives 4. A radius of 0.1 on the same hull would give
        // 5.3 and is capped at 4.5, while weak guns on long hulls are raised to 2.4.
        var kick = Math.Clamp(design.Gun.Radius / 0.075f * (5.4f / design.Hull.Length) * 4, 2.4f, 4.5f);
        // For a kick of 4 the keys are -4, 1.36, -0.48 and 0; ending at 0 brings the hull back to
        // rest.
        return Curve.Smooth((0, 0), (0.07f, -kick), (0.24f, kick * 0.34f), (0.42f, -kick * 0.12f), (0.7f, 0));
    }

    /// <summary>
    /// Places dust as wide as the skid mark 0.1 m above it, under Effects, where Dress finds it.
    /// </summary>
    private static ParticleEffect AddDust(TankModel model, SceneObject place)
    {
        var dust = BattleEffects.MakeTrackDust(model.SkidWidth);
        model.Effects.AddChild(dust.Object);
        dust.Object.SetPose(place.LocalPosition + new Vector3(0, 0.1f, 0), Maths.Euler(-130, 0, 0));
        return dust;
    }

    /// <summary>
    /// Attaches an effect at a place relative to Effects and leaves it inactive, so it stays hidden
    /// until other code activates it.
    /// </summary>
    private static ParticleEffect AddFestive(TankModel model, ParticleEffect effect, Vector3 place)
    {
        model.Effects.AddChild(effect.Object);
        effect.Object.LocalPosition = place;
        effect.Active = false;
        return effect;
    }

    /// <summary>
    /// Runs through the body's MakeAudio delegate, because the controller it needs is not known
    /// while the model is built.
    /// </summary>
    private static TankAudio MakeAudio(TankController tank, TankDesign design)
    {
        var sounds = BattleSounds.Current;
        // The first matching arm wins, so each needs just an upper limit, which belongs to the
        // next class: a hull of exactly 4.6 m is medium, and a gun radius of 0.085 is large.
        var engine = design.Hull.Length switch { < 4.6f => "engine-light", < 5.9f => "engine-medium", _ => "engine-heavy" };
        var gun = design.Gun.Radius switch { < 0.06f => "gun-small", < 0.085f => "gun-medium", < 0.12f => "gun-large", _ => "gun-heavy" };
        return new TankAudio(tank)
        {
            MovingClip = sounds.Get(engine, sounds.Engines, 0.42f),
            TracksClip = sounds.Get("tracks", sounds.Engines),
            TurretClip = sounds.Get("turret", sounds.Engines, 0.3f),
            CollisionClip = sounds.Get("collision", sounds.World, 0.5f),
            FireClip = sounds.Get(gun, sounds.World, 0.95f),
            HitClip = sounds.Get("impact", sounds.World, 0.55f),
            SteelClip = sounds.Get("hit", sounds.World),
            CriticalClip = sounds.Get("hit-critical", sounds.World, 0.8f),
            ElsewhereClip = sounds.Get("hit-elsewhere", sounds.World, 0.5f),
            HullClip = sounds.Get("hit-own", sounds.World, 0.8f),
            RicochetClip = sounds.Get("ricochet", sounds.World),
            NearMissClip = sounds.Get("near-miss", sounds.World),
            ExplodeClip = sounds.Get("explosion", sounds.World, 0.85f),
        };
    }
}
