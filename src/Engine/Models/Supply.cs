namespace Duskroll.Engine.Models;

/// <summary>Models of items that lie on the battlefield.</summary>
public enum Supply
{
    /// <summary>A toolbox with a green cross.</summary>
    Toolbox,
    /// <summary>A heavy shell, upright.</summary>
    Shell,
    /// <summary>Three lighter shells side by side.</summary>
    Shells,
    Star,
    /// <summary>Gold bars.</summary>
    Bars,
    /// <summary>An open parachute with its lines; the load hangs below the origin.</summary>
    Parachute,
}
