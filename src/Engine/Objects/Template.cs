namespace Duskroll.Engine.Objects;

/// <summary>A named recipe for a scene object.</summary>
public sealed class Template(string name, Func<SceneObject> make)
{
    public string Name { get; } = name;

    /// <summary>Makes an object that belongs to no scene yet.</summary>
    public SceneObject Make()
    {
        var made = make();
        made.Name = Name;
        made.Template = this;
        return made;
    }
}
