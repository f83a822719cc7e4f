namespace Duskroll.Engine.Objects;

/// A named recipe for a scene object.
public sealed class Template(string name, Func<SceneObject> make)
{
    public string Name { get; } = name;

    /// Makes an object that belongs to no scene yet.
    public SceneObject Make()
    {
        var made = make();
        made.Name = Name;
        made.Template = this;
        return made;
    }
}
