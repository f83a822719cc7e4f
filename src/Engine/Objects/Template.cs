namespace Duskroll.Engine.Objects;

/// <summary>A named factory of scene objects.</summary>
public sealed class Template(string name, Func<SceneObject> make)
{
    public string Name { get; } = name;

    /// <summary>Creates an object that isn't in a scene yet.</summary>
    public SceneObject Make()
    {
        var made = make();
        made.Name = Name;
        made.Template = this;
        return made;
    }
}
