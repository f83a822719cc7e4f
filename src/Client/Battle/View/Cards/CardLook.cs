using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.PowerUps;
using Duskroll.Battle.View.Tanks;
using Duskroll.Core.Audio;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Sound;

namespace Duskroll.Battle.View.Cards;

/// <summary>Base of the visuals and sounds of an active power-up card. Is a child of the card's object and destroyed with it.</summary>
public abstract class CardLook<T> : Component where T : PowerUpControllerBase
{
    private const float Earshot = 90;

    /// <summary>Difference in seconds from the card's timer above which <see cref="Timer"/> jumps, and the share of a smaller one that it
    /// makes up for in a second.</summary>
    private const float MaxLag = 0.3f;
    private const float CatchUpRate = 2;

    private float _timer;
    private long _timerFrame;

    /// <summary>Last position of the model, which the card's object may have taken along since.</summary>
    private Vector3? _place;

    private readonly SteppedMotion _motion = new();

    protected T Card { get; private set; } = null!;

    /// <summary>Seconds since the card was played, for what flies. Runs evenly from frame to frame; the card's own timer advances in
    /// physics steps, and jumps when the server's arrives.</summary>
    protected float Timer
    {
        get
        {
            if (_timerFrame == Clock.Frame)
                return _timer;
            _timerFrame = Clock.Frame;
            _timer += Clock.Delta;
            var lag = Card.Timer + Clock.SincePhysics - _timer;
            return _timer += MathF.Abs(lag) > MaxLag ? lag : lag * Maths.Clamp01(CatchUpRate * Clock.Delta);
        }
    }

    protected override void OnCreated()
    {
        Card = GetAbove<T>(inactive: true) ?? throw new InvalidOperationException($"{this} belongs to no card");
        Card.Shown += Begin;
        Card.EventDestroyed += End;
    }

    /// <summary>Called when the card becomes active, with the tank that played it.</summary>
    protected abstract void Begin(TankController caster);

    protected virtual void End()
    {
    }

    /// <summary>Moves the card's model evenly, although its position changes only in physics steps, and online ten times a second: in
    /// between, it goes on as before. <paramref name="time"/> is the card's time at which the position was true.</summary>
    protected void Glide(SceneObject model, Vector3 position, float time, float haste = 8)
    {
        _motion.Add(time, position, Quaternion.Identity);
        _place = Maths.Lerp(_place ?? model.Position, _motion.At(Timer).Position, haste * Clock.Delta);
        model.Position = _place.Value;
    }

    /// <summary>Turns a model smoothly towards a point, around the vertical axis only.</summary>
    protected void Face(SceneObject model, Vector3 point, float haste = 6)
    {
        var way = (point - model.Position) with { Y = 0 };
        if (way.LengthSquared() > 0.01f)
            model.Rotation = Quaternion.Slerp(
                model.Rotation, Maths.LookRotation(Vector3.Normalize(way)), Maths.Clamp01(haste * Clock.Delta));
    }

    /// <summary>Colour of the caster's side, as the local player sees it.</summary>
    protected static Color SideOf(TankController caster) => App.NetworkManager.IsFriend(caster) ? Look.Ally : Look.Enemy;

    /// <summary>Adds a column of light, visible from afar, where the card's support arrives.</summary>
    protected LightColumn MakeFlare(TankController caster)
    {
        var flare = new LightColumn { Color = SideOf(caster).Fade(0.5f) };
        Object.AddChild(flare.Object);
        return flare;
    }

    /// <summary>Creates a 3D sound with full volume within <paramref name="reach"/> metres.</summary>
    protected static AudioSource MakeSound(SceneObject at, string name, float volume = 1, float reach = 8)
    {
        var sound = BattleSounds.Current.Get(name, BattleSounds.Current.World, volume);
        var source = at.CreateAudioSource(sound, sound.Clip.Loops);
        (source.MinDistance, source.MaxDistance) = (reach, Earshot);
        return source;
    }

    /// <summary>Adds an explosion that outlives the card.</summary>
    protected void Explode(Vector3 place, float size)
    {
        var blast = BattleEffects.MakeBlast(size);
        Host.Scenes.Current.Add(blast);
        blast.Play(place);
        MakeSound(blast.Object, "blast").Play();
        blast.Object.Destroy(18);
    }

    protected static void Spin(SceneObject? rotor, float degrees, bool isUpright = true) =>
        rotor?.LocalRotation *= isUpright ? Maths.Euler(0, degrees, 0) : Maths.Euler(degrees, 0, 0);
}
