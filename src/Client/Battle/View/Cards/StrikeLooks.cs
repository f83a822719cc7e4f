/*
 * Draws strikes and marked areas from the state of their cards. Begin builds the models and
 * sounds, OnFrame moves them, and the explosions come from the card's Blasted event or from End.
 * Bomber and missiles get their positions from Timer instead of adding up steps, so Begin can call
 * OnFrame to put them in the right place even when the strike is under way. The seeker glides
 * after its card's position instead, and the zone needs no updates.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.PowerUps.Support;
using Duskroll.Battle.View.Tanks;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;

namespace Duskroll.Battle.View.Cards;

/// <summary>Airstrike: a circle that tells its side, which it never hits, and the bomber above it.</summary>
public sealed class AirstrikeLook : CardLook<AirstrikePowerUpController>
{
    private const float Height = 24;
    private const float Speed = 62;
    private const int Bombs = 5;

    private SceneObject? _plane;
    private ParticleEffect? _area;
    private LightColumn? _flare;
    private Vector3 _course;

    protected override void Begin(TankController caster)
    {
        _area = BattleEffects.MakeZone(Card.Radius, App.NetworkManager.IsFriend(caster));
        Object.AddChild(_area.Object);
        _flare = MakeFlare(caster);
        _plane = Host.Get<ModelKit>().MakeSupport(Support.Bomber);
        Object.AddChild(_plane);
        // The course is level, from the caster to the cast position. The small offset gives a
        // direction even if both are the same point, where normalizing a zero vector would yield
        // no valid one.
        _course = Vector3.Normalize(((Card.CastPosition - caster.Object.Position) with { Y = 0 }) + new Vector3(0.01f, 0, 0.02f));
        _plane.Rotation = Maths.LookRotation(_course);
        MakeSound(_plane, "propellers", reach: 25).Play();
        MakeSound(Object, "siren", reach: 25).Play();
        Card.Blasted += Blast;
        // Places the bomber at once, also for players who join during the strike.
        OnFrame();
    }

    /// <summary>
    /// The bomber passes over the cast position 0.35 seconds before Delay is reached, and is 62 *
    /// 0.35 = 21.7 beyond it at Delay. Before Begin there is no plane and nothing happens.
    /// </summary>
    protected override void OnFrame() =>
        _plane?.Position = Card.CastPosition + new Vector3(0, Height, 0) + (_course * (Speed * (Timer - Card.Delay + 0.35f)));

    private void Blast()
    {
        // Area and flare are set, because Begin subscribes to Blasted only after making them.
        _area!.Object.Destroy(1);
        _flare!.Object.Destroy();
        var side = Vector3.Cross(_course, Vector3.UnitY);
        // Lays the bombs along the course in a zigzag. With a radius of 10 they fall at -7.2,
        // -3.6, 0, 3.6 and 7.2 along it, and at -2.8, 0, 2.8, -2.8 and 0 to the side. The last one
        // explodes 0.36 seconds after the first. Each callback captures its own place, as the
        // variable is declared inside the loop.
        for (var i = 0; i < Bombs; i++)
        {
            var place = Card.CastPosition + (_course * ((i - (Bombs / 2)) * Card.Radius * 0.36f))
                + (side * (Card.Radius * 0.28f * ((i % 3) - 1)));
            After(i * 0.09f, () => Explode(place, 1.3f));
        }
    }
}

/// <summary>A seeker mine that blinks faster towards its detonation.</summary>
public sealed class SeekerLook : CardLook<SeekerPowerUpController>
{
    private SceneObject? _model;

    protected override void Begin(TankController caster)
    {
        _model = Host.Get<ModelKit>().MakeSupport(Support.Seeker);
        Object.AddChild(_model);
        _model.Position = Card.Position;
        _model.AddChild(new LightColumn { Height = 5, Width = 0.4f, Color = SideOf(caster).Fade(0.8f) }.Object);
        MakeSound(_model, "engine-light", 0.7f).Play();
        var beep = MakeSound(_model, "beep", 0.9f);
        Every(0, 0.45f, beep.Play);
    }

    protected override void OnFrame()
    {
        if (_model == null)
            return;
        Glide(_model, Card.Position, Card.PositionTime, 12);
        Face(_model, _model.Position + Card.Forward, 10);
    }

    protected override void End()
    {
        if (_model != null)
            Explode(_model.Position, 1.2f);
    }
}

/// <summary>A missile from the sky for each enemy.</summary>
public sealed class ExterminationLook : CardLook<ExterminationPowerUpController>
{
    private const float Height = 95;

    private const float TrailTime = 2;

    private readonly List<Missile> _missiles = [];

    protected override void Begin(TankController caster)
    {
        var kit = Host.Get<ModelKit>();
        // The targets are read once, so a tank that joins the list later gets no missile.
        foreach (var target in Card.Targets)
        {
            var model = kit.MakeSupport(Support.Missile);
            model.LocalScale = new(1.5f);
            Object.AddChild(model);
            var trail = BattleEffects.MakeMissileTrail();
            model.AddChild(trail.Object);
            trail.Play();
            _missiles.Add(new(model, trail, target, caster.Object.Position));
        }
        MakeSound(Object, "siren", reach: 25).Play();
        OnFrame();
    }

    protected override void OnFrame()
    {
        var part = Maths.Clamp01(Timer / Card.Delay);
        foreach (var missile in _missiles)
        {
            // Goal is read anew each frame, so the missile homes in on a moving target. Y is
            // replaced by an arc that is 0 at both ends and 95 halfway.
            var next = Vector3.Lerp(missile.Start, missile.Goal, part) with { Y = Height * MathF.Sin(part * MathF.PI) };
            var way = next - missile.Model.Position;
            missile.Model.Position = next;
            // A step of almost no length has no usable direction. A missile that has arrived keeps
            // its last rotation, even if its target drives on.
            if (part < 1 && way.LengthSquared() > 0.0001f)
                missile.Model.Rotation = Maths.LookRotation(Vector3.Normalize(way));
        }
    }

    protected override void End()
    {
        foreach (var missile in _missiles)
        {
            Explode(missile.Goal, 1.1f);
            // The smoke trail stays for a moment.
            var trail = missile.Trail.Object;
            // Moved from the missile to the scene, so that the smoke is not destroyed along with
            // the model. Stop ends the emission, and the delayed Destroy clears up what remains.
            trail.SetParent(null);
            Host.Scenes.Current.Add(trail);
            missile.Trail.Stop();
            trail.Destroy(TrailTime);
        }
    }

    private sealed class Missile(SceneObject model, ParticleEffect trail, TankController target, Vector3 start)
    {
        /// <summary>
        /// Begins at the start position, so a target that is gone before the first reading leaves
        /// the missile a valid goal.
        /// </summary>
        private Vector3 _goal = start;

        public SceneObject Model { get; } = model;

        public ParticleEffect Trail { get; } = trail;

        public Vector3 Start { get; } = start;

        /// <summary>Position of the target, or its last known one.</summary>
        public Vector3 Goal => _goal = target.Exists() ? target.TankBody.Position : _goal;
    }
}

/// <summary>A ring on the ground that shows the area of a card.</summary>
public sealed class ZoneLook : CardLook<AreaPowerUpController>
{
    private ParticleEffect? _area;

    protected override void Begin(TankController? caster)
    {
        // The side comes from the card and not from the caster, who may be null here.
        _area = BattleEffects.MakeZone(Card.Radius, Card.IsFriendly, repairs: Card.Card is Data.DefenseCardData);
        Object.AddChild(_area.Object);
        MakeSound(Object, "zone", 0.7f).Play();
    }
}
