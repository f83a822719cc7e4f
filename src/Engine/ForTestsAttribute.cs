namespace Duskroll.Engine;

/// <summary>Only tests, the gallery and the benchmark take it in hand or look at it, the game never does.</summary>
[AttributeUsage(AttributeTargets.All, Inherited = false)]
public sealed class ForTestsAttribute : Attribute;
