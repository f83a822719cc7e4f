/*
 * Creates the effects of a tank and plays them on request. OnCreated loads the effects of all
 * ammunition in advance, so Shoot and Hit normally find them in the dictionaries. Shot effects
 * hang on the turret, while hit effects, skid marks and the blast are put into the scene and
 * listed in _worldEffects, which OnDestroyed uses to remove them. OnFrame calls LeaveSkidMarks
 * while the tank is alive and near the camera.
 */
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Events;

namespace Duskroll.Battle.View.Tanks;

// Shots, hits, skid marks and seasonal effects.
public sealed partial class TankBody
{
    /// <summary>Maximum duration of an effect in seconds.</summary>
    private const float MaxEffectTime = 6;

    /// <summary>
    /// Keyed by template, so ammunition with the same template shares one effect. A null is stored
    /// too if the made object lacks the component, which avoids making it again.
    /// </summary>
    private readonly Dictionary<Template, TankHitEffect?> _hitEffects = [];
    private readonly Dictionary<Template, TankShootEffect?> _shootEffects = [];
    private readonly List<SceneObject> _worldEffects = [];
    /// <summary>
    /// Set by Render; tells shot effects whether the tank's renderers are shown.
    /// </summary>
    private bool _isRendered = true;
    private Skidmarks? _skidMarks;
    /// <summary>
    /// Offset from the skid mark template, without the height that LeaveSkidMarks adds.
    /// </summary>
    private float _groundOffset;
    private Vector3 _lastPos;
    private Vector3 _lastLeftSkidPos;
    private Vector3 _lastRightSkidPos;

    public Template? SkidmarksTemplate { get; set; }

    /// <summary>Points under the tracks at which marks are left.</summary>
    public SceneObject? LeftSkidMark { get; set; }

    public SceneObject? RightSkidMark { get; set; }

    public float SkidWidth { get; set; } = 0.5f;

    /// <summary>Layers that count as ground.</summary>
    public int LayerMask { get; init; } = Engine.Physics.Layers.Mask(Engine.Physics.Layers.Default, Engine.Physics.Layers.Bump);

    public ParticleEffect? TankMoveVFX { get; init; }

    public ParticleEffect? TankHitVFX { get; init; }

    public ParticleEffect? TankBeatVFX { get; init; }

    private static bool IsFestive => App.ActivityData.IsBattlefieldVfxActivity;

    public override void Shoot(AmmoData ammo, Vector3 position, Vector3 direction)
    {
        // Starts the recoil even if the ammunition has no effect; Recoil clears the flag after
        // ShotTime.
        _shooting = true;
        LoadShootEffect(ammo)?.Play(position, direction, isSeen: _isRendered);
    }

    public override void Hit(AmmoData ammo, Vector3 position, Vector3 direction)
    {
        if (LoadHitEffect(ammo) is not { } effect)
            return;
        effect.Active = true;
        effect.Play(position, direction);
    }

    public override void ReceiveShot()
    {
        if (IsFestive)
            Play(TankHitVFX);
    }

    public void ShowMoveVFX(bool isShow)
    {
        if (!IsFestive || !TankMoveVFX.Exists())
            return;
        TankMoveVFX.Active = isShow;
        TankMoveVFX.Play();
    }

    /// <summary>Gets the effect for hits with this ammunition, which is created once and reused.</summary>
    public TankHitEffect? LoadHitEffect(AmmoData? ammo)
    {
        if (ammo?.HitEffect is not { } template)
            return null;
        if (_hitEffects.TryGetValue(template, out var effect))
            return effect;
        var made = template.Make();
        // Stays inactive until the first Hit, since it is made long before it is needed.
        made.Active = false;
        PutIntoWorld(made);
        return _hitEffects[template] = made.Get<TankHitEffect>();
    }

    /// <summary>Gets the effect for shots with this ammunition, which is created once and reused.</summary>
    public TankShootEffect? LoadShootEffect(AmmoData? ammo)
    {
        if (ammo?.ShootEffect is not { } template)
            return null;
        if (_shootEffects.TryGetValue(template, out var effect))
            return effect;
        var made = template.Make();
        // As a child of the turret the effect turns with the gun and needs no entry in
        // _worldEffects.
        Turret.AddChild(made);
        effect = made.Get<TankShootEffect>();
        effect?.SetUp(FirePivot);
        return _shootEffects[template] = effect;
    }

    private static void Play(ParticleEffect? effect)
    {
        if (!effect.Exists())
            return;
        effect.Active = true;
        effect.Play();
    }

    /// <summary>Adds an effect to the world instead of the tank; it is removed some seconds after the tank.</summary>
    private void PutIntoWorld(SceneObject effect)
    {
        Host.Scenes.Current.Add(effect);
        _worldEffects.Add(effect);
    }

    private void MakeSkidMarks()
    {
        // Read only once, when the tank is created: level 0 gives no marks, level 1 gives 100 per
        // track and higher ones 200.
        var quality = Host.Get<Graphics>().Level;
        if (SkidmarksTemplate == null || quality <= 0)
            return;
        var made = SkidmarksTemplate.Make();
        PutIntoWorld(made);
        if (made.Get<Skidmarks>() is not { } marks)
            return;
        _skidMarks = marks;
        _groundOffset = marks.LeftGroundOffset;
        marks.MarkWidth = SkidWidth;
        // Must happen before Skidmarks sizes its arrays, which it delays by a frame.
        marks.MaxMarksPerTrack = quality == 1 ? 100 : 200;
    }

    private void LeaveSkidMarks()
    {
        // The last positions change only when a mark is left, so slow movement adds up: at 0.03 m
        // per frame, each fourth frame leaves a mark. After a longer pause, such as one far from
        // the camera, the gap may exceed a metre, and Skidmarks begins a new strip.
        if (!_skidMarks.Exists() || LeftSkidMark is not { ActiveInScene: true } left || RightSkidMark is not { ActiveInScene: true } right
            || Vector3.Distance(Object.Position, _lastPos) <= 0.1f)
            return;
        // Starts from the stored offset, as adding to the current one would raise the marks
        // further each time.
        _skidMarks.LeftGroundOffset = _groundOffset + HeightAboveGround(left);
        _skidMarks.RightGroundOffset = _groundOffset + HeightAboveGround(right);
        // The way since the last mark gives the direction of each track, and Skidmarks sets the
        // edge of the quad at right angles to it.
        _skidMarks.AddSkidMark(
            left.Position, right.Position, left.Position - _lastLeftSkidPos, right.Position - _lastRightSkidPos, Vector3.UnitY);
        (_lastPos, _lastLeftSkidPos, _lastRightSkidPos) = (Object.Position, left.Position, right.Position);
    }

    /// <summary>
    /// The ray starts 10 m above the mark, so it also finds ground that is higher than the mark.
    /// The result has no sign, and is 0 if nothing is hit.
    /// </summary>
    private float HeightAboveGround(SceneObject mark) =>
        Host.Get<Engine.Physics.PhysicsWorld>().RayCast(mark.Position + new Vector3(0, 10, 0), -Vector3.UnitY, out var hit, 100, LayerMask)
            ? MathF.Abs(mark.Position.Y - hit.Point.Y)
            : 0;
}
