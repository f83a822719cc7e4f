using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Core.Audio;
using Duskroll.Data;
using Duskroll.Engine.Sound;

namespace Duskroll.Battle.View.Tanks;

// With closed eyes a player tells the own gun, an own hit, a hit on the own hull, and what goes past or lands beside. So
// each has a sound that nothing else has, and a hit comes after the shot, as the shell does.
public sealed partial class TankAudio
{
    /// <summary>A shot may be told twice, as it is fired and as it is decided; no gun fires that fast.</summary>
    private const double ShortestPause = 0.3;

    /// <summary>What bangs is as loud as can be within this distance.</summary>
    private const float Reach = 14;

    /// <summary>A player's own hits are: they are what the battle is about.</summary>
    private const float OwnHitReach = 70;

    private const float GunsOfOthers = 0.7f;

    /// <summary>A shell that flies past the player's tank within this distance is heard.</summary>
    private const float NearMiss = 7;

    /// <summary>Metres a second, and the seconds after which everything has landed.</summary>
    private const float ShellSpeed = 260;
    private const float LongestFlight = 0.3f;

    private double _lastShot = double.NegativeInfinity;

    public required AudioClipInfo FireClip { get; set; }

    /// <summary>A shell that lands.</summary>
    public required AudioClipInfo HitClip { get; set; }

    /// <summary>Steel that is struck.</summary>
    public required AudioClipInfo SteelClip { get; init; }

    /// <summary>Steel that is struck from behind, where it is thin.</summary>
    public required AudioClipInfo CriticalClip { get; init; }

    /// <summary>Steel that others strike among themselves: dull, so that what rings is the player's own hit.</summary>
    public required AudioClipInfo ElsewhereClip { get; init; }

    /// <summary>Steel that is struck, heard from inside.</summary>
    public required AudioClipInfo HullClip { get; init; }

    /// <summary>Steel that took no harm.</summary>
    public required AudioClipInfo RicochetClip { get; init; }

    public required AudioClipInfo NearMissClip { get; init; }

    public required AudioClipInfo ExplodeClip { get; set; }

    [Unused]
    public void OnFire() => PlayShot(FireClip);

    /// <summary>Plays what the ammo sounds like, or the gun itself.</summary>
    public void OnFireWithAmmo(AmmoData? ammo)
    {
        if (Clock.Time - _lastShot < ShortestPause)
            return;
        _lastShot = Clock.Time;
        PlayShot(Choose(BattleSounds.Current.ShotsOf(ammo), FireClip));
    }

    [Unused]
    public void OnHit(Vector3 point, Vector3 normal) => Play(HitClip, point, FlightTo(point));

    public void OnHitWithAmmo(AmmoData? ammo, Vector3 point, Vector3 normal) =>
        Play(Choose(BattleSounds.Current.HitsOf(ammo), HitClip), point, FlightTo(point));

    public void OnExplode() => Play(ExplodeClip, Object.Position);

    /// <summary>The player's own gun stands out.</summary>
    private void PlayShot(AudioClipInfo clip) => Play(clip, Object.Position).Volume *= tankController.IsLocalPlayer ? 1 : GunsOfOthers;

    private static AudioClipInfo Choose(AudioClipInfo[] clips, AudioClipInfo otherwise) =>
        clips.Length > 0 ? clips[Host.Current.Random.Range(0, clips.Length)] : otherwise;

    /// <summary>No two sound quite alike.</summary>
    private static AudioSource Play(AudioClipInfo clip, Vector3 place, float delay = 0, float reach = Reach)
    {
        var source = AudioSourceExtensions.PlayClipAtPoint(clip, place, delay);
        (source.Pitch, source.MinDistance) = (Host.Current.Random.Range(0.94f, 1.08f), reach);
        return source;
    }

    private float FlightTo(Vector3 point) => MathF.Min(Vector3.Distance(Object.Position, point) / ShellSpeed, LongestFlight);

    private void OnShotLanded(AmmoData ammo, Vector3 point, Vector3 normal)
    {
        if (tankController.LastStruck is not { } struck)
        {
            OnHitWithAmmo(ammo, point, normal);
            FlyPast(point);
            return;
        }
        // What burns or bursts is heard beside the steel.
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

    /// <summary>A shell that only just misses the player is heard where it is nearest.</summary>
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
