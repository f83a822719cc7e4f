namespace Duskroll.Engine;

/// <summary>Marks members that only tests, the gallery and the benchmark use.</summary>
[AttributeUsage(AttributeTargets.All, Inherited = false)]
public sealed class ForTestsAttribute : Attribute;
