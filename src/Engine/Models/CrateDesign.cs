namespace Duskroll.Engine.Models;

/// <summary>A crate's colours: its boards and its metal fittings.</summary>
public readonly record struct CrateDesign(Color Paint, Color Trim);
