namespace Duskroll.Engine.Physics;

/// <summary>The numbers of the layers that objects are on, and masks of them.</summary>
public static class Layers
{
    public const int Default = 0;
    public const int ExplodingTank = 2;
    public const int Interface = 5;
    public const int Tank = 8;
    /// <summary>A dead tank: it touches nothing but ground and walls.</summary>
    public const int IgnoreTank = 10;
    public const int Bump = 11;
    /// <summary>Stops tanks, but no shells.</summary>
    public const int ShortWall = 19;
    public const int Wall = 20;
    /// <summary>What lies about to be taken. Exists for drawing only.</summary>
    public const int Loot = 21;
    /// <summary>Exists for drawing only.</summary>
    public const int BoxLight = 22;

    public const int Count = 32;

    /// <summary>The mask of every layer.</summary>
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
