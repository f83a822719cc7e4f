namespace Duskroll.LocalServer.Accounts;

/// <summary>Makes a static method the answer to a route. Its parameters are filled by their types and names: the <see cref="Player"/>
/// who asks, his <see cref="Client"/>, the <see cref="AccountServer"/>, and what stands in the request under the parameter's
/// name. What it returns is the answer.</summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class RouteAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}
