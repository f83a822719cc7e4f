using Duskroll.Services.Modules;

namespace Duskroll.Services.Unused;

/// <summary>Marks an object that was merged into another one, and stores its original tag.</summary>
public sealed class MergedGroup : Component
{
    public SceneObject? MergedObject { get; set; }

    public string OriginalTag { get; set; } = "";
}
