namespace Duskroll.Engine.Models;

/// <summary>The colours of a crate: its boards, and the metal that holds them.</summary>
public readonly record struct CrateDesign(Color Paint, Color Trim);
