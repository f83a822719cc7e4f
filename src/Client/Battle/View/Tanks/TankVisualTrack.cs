/*
 * Scrolls the track texture by the distance its object has moved each frame. The body above it
 * supplies the material, and without that material or the named texture only the position is kept
 * up to date.
 */
namespace Duskroll.Battle.View.Tanks;

/// <summary>Scrolls the texture of the tracks while the tank drives.</summary>
public sealed class TankVisualTrack : Component
{
    private Vector3 _lastPosition;
    private Vector2 _offset;
    private TankBody? _body;

    /// <summary>Texture repeats per metre.</summary>
    public float TrackUVRatio { get; init; } = 1;

    public string MainTexPropertyName { get; init; } = "_MainMap";

    protected override void OnCreated() => _body = GetAbove<TankBody>(inactive: true);

    /// <summary>
    /// Starts measuring afresh, so movement made while disabled does not scroll the texture in one
    /// jump.
    /// </summary>
    protected override void OnEnabled() => _lastPosition = Object.Position;

    protected override void OnFrame()
    {
        var position = Object.Position;
        if (_body.Exists() && _body.GetMaterial(TankVisualCustoms.VisualPart.Track) is { } material && material.Has(MainTexPropertyName))
        {
            var way = Rolling.Distance(_lastPosition, position, Object);
            // With offset 0.1, ratio 1 and 0.3 m travelled, -0.2 wraps to 0.8.
            _offset.Y = Wrap(_offset.Y - (TrackUVRatio * way));
            material.SetOffset(MainTexPropertyName, _offset);
        }
        _lastPosition = position;
    }

    /// <summary>Wraps a value to 0 (inclusive) to 1 (exclusive).</summary>
    private static float Wrap(float x)
    {
        x -= MathF.Floor(x);
        // A tiny negative input such as -1e-9 rounds to exactly 1 after the subtraction, hence the
        // 0.
        return x < 1 ? x : 0;
    }
}
