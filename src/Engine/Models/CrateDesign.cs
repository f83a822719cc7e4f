namespace Duskroll.Engine.Models;

/// The colours of a crate: its boards, and the metal that holds them.
public readonly record struct CrateDesign(Color Paint, Color Trim);
