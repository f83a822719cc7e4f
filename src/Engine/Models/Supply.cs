namespace Duskroll.Engine.Models;

/// What lies about to be taken along.
public enum Supply
{
    /// A box of tools with a green cross.
    Toolbox,
    /// A heavy shell that stands on its base.
    Shell,
    /// Three lighter ones side by side.
    Shells,
    Star,
    /// Bars of gold.
    Bars,
    /// An open parachute with its lines; what hangs on it is below the origin.
    Parachute,
}
