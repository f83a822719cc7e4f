namespace Duskroll.Engine;

/// <summary>Marks working code that nothing in the game uses, but whose name is known outside. Folders named Unused need no
/// mark.</summary>
[AttributeUsage(AttributeTargets.All, Inherited = false)]
public sealed class UnusedAttribute : Attribute;
