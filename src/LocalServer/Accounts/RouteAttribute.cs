namespace Duskroll.LocalServer.Accounts;

/// <summary>Makes a static method the handler of a route. Its parameters are filled by type and name: the <see cref="Player"/> who asks,
/// his <see cref="Client"/>, the <see cref="AccountServer"/>, and the request's values. The return value is the response.</summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class RouteAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}
