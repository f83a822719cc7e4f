namespace Duskroll.Battle.Net;

/// <summary>Colours of the player's own team and the enemies.</summary>
public static class TeamsColor
{
    public const string AlliesHex = "30D7FFFF";
    public const string EnemysHex = "ff5d00ff";

    public static readonly Color Allies = new(0.2f, 0.8f, 1);
    public static readonly Color Enemys = new(1, 0.36f, 0);
    public static readonly Color Normal = new(1, 1, 1);
}
