using System.Diagnostics.CodeAnalysis;

namespace Duskroll.Engine.Objects;

public static class ObjectExtensions
{
    /// <summary>True when a scene object or component is neither null nor destroyed. Use it instead of a null check, also on
    /// interfaces.</summary>
    public static bool Exists<T>([NotNullWhen(true)] this T? x) where T : class => x switch
    {
        null => false,
        Component component => !component.Destroyed,
        SceneObject item => !item.Destroyed,
        _ => true,
    };
}
