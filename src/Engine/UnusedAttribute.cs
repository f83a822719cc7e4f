namespace Duskroll.Engine;

/// <summary>It works, but nothing in the game leads to it: its name is known elsewhere, so it stays. Whole types stand in folders named
/// Unused instead.</summary>
[AttributeUsage(AttributeTargets.All, Inherited = false)]
public sealed class UnusedAttribute : Attribute;
