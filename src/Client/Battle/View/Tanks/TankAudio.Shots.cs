using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Core.Audio;
using Duskroll.Data;
using Duskroll.Engine.Sound;

namespace Duskroll.Battle.View.Tanks;

// The player's own gun, hits by and on the player, and near misses all have distinct sounds, and a hit is delayed by the shell's flight.
public sealed partial class TankAudio
{
    /// <summary>Minimum seconds between two shots: the same shot may be reported twice, when it is fired and when the server confirms
    /// it.</summary>
    private const double MinPause = 0.3;

    /// <summary>Distance in metres up to which shots have full volume.</summary>
    private const float Reach = 14;

    /// <summary>The same for the player's own hits, which matter most.</summary>
    private const float OwnHitReach = 70;

    private const float GunsOfOthers = 0.7f;

    /// <summary>Maximum distance in metres at which a passing shell is audible.</summary>
    private const float NearMiss = 7;

    /// <summary>Speed of a shell in metres per second, and the maximum delay of a hit in seconds.</summary>
    private const float ShellSpeed = 260;
    private const float MaxFlightTime = 0.3f;

    private double _lastShot = double.NegativeInfinity;

    public required AudioClipInfo FireClip { get; set; }

    /// <summary>Impact on the ground or a building.</summary>
    public required AudioClipInfo HitClip { get; set; }

    /// <summary>Hit on a tank.</summary>
    public required AudioClipInfo SteelClip { get; init; }

    /// <summary>Critical hit, from behind.</summary>
    public required AudioClipInfo CriticalClip { get; init; }

    /// <summary>Hits between other players: duller than those of the local player.</summary>
    public required AudioClipInfo ElsewhereClip { get; init; }

    /// <summary>Hit on the player's own tank.</summary>
    public required AudioClipInfo HullClip { get; init; }

    /// <summary>Hit without damage.</summary>
    public required AudioClipInfo RicochetClip { get; init; }

    public required AudioClipInfo NearMissClip { get; init; }

    public required AudioClipInfo ExplodeClip { get; set; }

    [Unused]
    public void OnFire() => PlayShot(FireClip);

    /// <summary>Plays the ammunition's sound, or that of the gun if it has none.</summary>
    public void OnFireWithAmmo(AmmoData? ammo)
    {
        if (Clock.Time - _lastShot < MinPause)
            return;
        _lastShot = Clock.Time;
        PlayShot(Choose(BattleSounds.Current.ShotsOf(ammo), FireClip));
    }

    [Unused]
    public void OnHit(Vector3 point, Vector3 normal) => Play(HitClip, point, FlightTo(point));

    public void OnHitWithAmmo(AmmoData? ammo, Vector3 point, Vector3 normal) =>
        Play(Choose(BattleSounds.Current.HitsOf(ammo), HitClip), point, FlightTo(point));

    public void OnExplode() => Play(ExplodeClip, Object.Position);

    /// <summary>Shots of other players are quieter.</summary>
    private void PlayShot(AudioClipInfo clip) => Play(clip, Object.Position, volume: tankController.IsLocalPlayer ? 1 : GunsOfOthers);

    /// <summary>Computes the ammunition's sounds before its first shot, which would be heard late.</summary>
    private static void Prepare(AmmoData ammo) => BattleSounds.Current.ShotsOf(ammo);

    private static AudioClipInfo Choose(AudioClipInfo[] clips, AudioClipInfo otherwise) =>
        clips.Length > 0 ? clips[Host.Current.Random.Range(0, clips.Length)] : otherwise;

    /// <summary>Plays a sound with a random pitch.</summary>
    private static void Play(AudioClipInfo clip, Vector3 place, float delay = 0, float reach = Reach, float volume = 1) =>
        AudioSourceExtensions.PlayClipAtPoint(clip, place, delay, source =>
        {
            source.Volume *= volume;
            (source.Pitch, source.MinDistance) = (Host.Current.Random.Range(0.94f, 1.08f), reach);
        });

    /// <summary>Seconds until the shell of the last shot arrives. Online, the player's own hits are reported while it flies, or
    /// later.</summary>
    private float FlightTo(Vector3 point)
    {
        var flight = MathF.Min(Vector3.Distance(Object.Position, point) / ShellSpeed, MaxFlightTime);
        return MathF.Max(0, flight - (float)(Clock.Time - _lastShot));
    }

    private void OnShotLanded(AmmoData ammo, Vector3 point, Vector3 normal)
    {
        if (tankController.LastStruck is not { } struck)
        {
            OnHitWithAmmo(ammo, point, normal);
            FlyPast(point);
            return;
        }
        // Burning and explosive ammunition has an additional sound.
        if (BattleSounds.Current.HitsOf(ammo).Length > 0)
            OnHitWithAmmo(ammo, point, normal);
        Play(Steel(struck), point, FlightTo(point), tankController.IsLocalPlayer ? OwnHitReach : Reach);
    }

    private AudioClipInfo Steel(TankController struck) =>
        struck.LastHitDamage <= 0 ? RicochetClip
        : struck.IsLocalPlayer ? HullClip
        : !tankController.IsLocalPlayer ? ElsewhereClip
        : struck.LastHitArea == TankController.TankArea.Back ? CriticalClip
        : SteelClip;

    /// <summary>Plays a near miss at the point of the shell's path that is nearest to the player.</summary>
    private void FlyPast(Vector3 end)
    {
        if (tankController.IsLocalPlayer || App.NetworkManager.LocalController is not { IsAlive: true } player)
            return;
        var start = Object.Position;
        var way = end - start;
        var part = Vector3.Dot(player.Object.Position - start, way) / MathF.Max(way.LengthSquared(), 1);
        var nearest = start + (way * part);
        if (part is > 0 and < 1 && Vector3.Distance(nearest, player.Object.Position) < NearMiss)
            Play(NearMissClip, nearest, FlightTo(nearest));
    }
}
