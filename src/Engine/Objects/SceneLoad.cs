namespace Duskroll.Engine.Objects;

/// <summary>A scene load in progress. Its progress stops at 0.9 until activation is allowed.</summary>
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

    /// <summary>The loaded scene; null until it is loaded, or when no such scene is registered.</summary>
    public Scene? Scene { get; private set; }

    public override float Progress => IsDone ? 1 : 0.9f;

    internal void Finish(Scene? scene)
    {
        Scene = scene;
        Finish();
    }
}
