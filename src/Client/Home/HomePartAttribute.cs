namespace Duskroll.Home;

/// <summary>Puts a widget onto the home screen, whichever subsystem brings it. The lowest order comes first.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class HomePartAttribute(HomeEdge edge, int order) : Attribute
{
    public HomeEdge Edge { get; } = edge;

    public int Order { get; } = order;
}
