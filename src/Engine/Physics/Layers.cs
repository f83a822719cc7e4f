namespace Duskroll.Engine.Physics;

/// <summary>Layer numbers and masks.</summary>
public static class Layers
{
    public const int Default = 0;
    public const int ExplodingTank = 2;
    public const int Interface = 5;
    public const int Tank = 8;
    /// <summary>Destroyed tanks: they collide with ground and walls only.</summary>
    public const int IgnoreTank = 10;
    public const int Bump = 11;
    /// <summary>Blocks tanks, but not shells.</summary>
    public const int ShortWall = 19;
    public const int Wall = 20;
    /// <summary>Items that tanks collect. Used for drawing only.</summary>
    public const int Loot = 21;
    /// <summary>Used for drawing only.</summary>
    public const int BoxLight = 22;
    /// <summary>Black smoke of destroyed tanks. Used for drawing only.</summary>
    public const int Smoke = 23;
    /// <summary>Blocks only cameras, such as eaves above tanks and shells.</summary>
    public const int Roof = 24;

    public const int Count = 32;

    /// <summary>The mask that contains every layer.</summary>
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
