namespace Duskroll.Home;

/// <summary>Adds a widget to the home screen, from any subsystem. Sorted by ascending <see cref="Order"/>.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class HomePartAttribute(HomeEdge edge, int order) : Attribute
{
    public HomeEdge Edge { get; } = edge;

    public int Order { get; } = order;
}
