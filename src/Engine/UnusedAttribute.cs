namespace Duskroll.Engine;

/// <summary>Marks a working member that nothing in the game uses, but whose name is known outside. Whole types stand in folders named
/// Unused instead.</summary>
[AttributeUsage(AttributeTargets.All, Inherited = false)]
public sealed class UnusedAttribute : Attribute;
