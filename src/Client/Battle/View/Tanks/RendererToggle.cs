using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Tanks;

/// Shows or hides a model without switching it off.
public sealed class RendererToggle(IReadOnlyList<Renderer>? renderers) : Component
{
    public void SetState(bool active)
    {
        foreach (var renderer in renderers ?? [])
        {
            if (renderer.Exists())
                renderer.Enabled = active;
        }
    }
}
