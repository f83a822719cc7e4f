using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Tanks;

/// <summary>Shows or hides a model without deactivating its object.</summary>
public sealed class RendererToggle(IReadOnlyList<Renderer>? renderers) : Component
{
    [Unused]
    public void SetState(bool active)
    {
        foreach (var renderer in renderers ?? [])
        {
            if (renderer.Exists())
                renderer.Enabled = active;
        }
    }
}
