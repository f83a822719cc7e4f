using System.Diagnostics.CodeAnalysis;

namespace Duskroll.Engine.Objects;

public static class ObjectExtensions
{
    /// <summary>Whether something that lives in a scene is there and not destroyed; also through its interfaces.</summary>
    public static bool Exists<T>([NotNullWhen(true)] this T? x) where T : class => x switch
    {
        null => false,
        Component component => !component.Destroyed,
        SceneObject item => !item.Destroyed,
        _ => true,
    };
}
