namespace Duskroll.Engine.Objects;

/// <summary>The loading of a scene. It rests at 0.9 until its activation is allowed.</summary>
public sealed class SceneLoad : Operation
{
    internal SceneLoad(string name, bool additive)
    {
        Name = name;
        Additive = additive;
    }

    public string Name { get; }

    public bool Additive { get; }

    public bool AllowActivation { get; set; } = true;

    /// <summary>The scene, once it is there; none when it could not be made.</summary>
    public Scene? Scene { get; private set; }

    public override float Progress => IsDone ? 1 : 0.9f;

    internal void Finish(Scene? scene)
    {
        Scene = scene;
        Finish();
    }
}
