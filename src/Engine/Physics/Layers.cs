namespace Duskroll.Engine.Physics;

/// The numbers of the layers that objects are on, and masks of them.
public static class Layers
{
    public const int Default = 0;
    public const int ExplodingTank = 2;
    public const int Interface = 5;
    public const int Tank = 8;
    /// A dead tank: it touches nothing but ground and walls.
    public const int IgnoreTank = 10;
    public const int Bump = 11;
    /// Stops tanks, but no shells.
    public const int ShortWall = 19;
    public const int Wall = 20;
    /// What lies about to be taken. Exists for drawing only.
    public const int Loot = 21;
    /// Exists for drawing only.
    public const int BoxLight = 22;

    public const int Count = 32;

    /// The mask of every layer.
    public const int All = -1;

    public static int Mask(params ReadOnlySpan<int> layers)
    {
        var mask = 0;
        foreach (var layer in layers)
            mask |= 1 << layer;
        return mask;
    }

    public static bool Has(int mask, int layer) => (mask & (1 << layer)) != 0;
}
