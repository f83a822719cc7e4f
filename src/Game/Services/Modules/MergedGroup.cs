namespace Duskroll.Services.Modules;

/// Marks an object that was merged into another one, and keeps the tag that it had before.
public sealed class MergedGroup : Component
{
    public SceneObject? MergedObject { get; set; }

    public string OriginalTag { get; set; } = "";
}
