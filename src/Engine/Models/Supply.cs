namespace Duskroll.Engine.Models;

/// <summary>What lies about to be taken along.</summary>
public enum Supply
{
    /// <summary>A box of tools with a green cross.</summary>
    Toolbox,
    /// <summary>A heavy shell that stands on its base.</summary>
    Shell,
    /// <summary>Three lighter ones side by side.</summary>
    Shells,
    Star,
    /// <summary>Bars of gold.</summary>
    Bars,
    /// <summary>An open parachute with its lines; what hangs on it is below the origin.</summary>
    Parachute,
}
