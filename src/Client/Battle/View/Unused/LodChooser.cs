using Duskroll.Battle.View.Tanks;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Unused;

/// <summary>Keeps the level of detail that suits the graphics quality, and destroys the others.</summary>
public sealed class LodChooser(params IReadOnlyList<SceneObject?> lodLevels) : Component
{
    protected override void OnCreated()
    {
        var chosen = Math.Min(Host.Get<Graphics>().Level, lodLevels.Count - 1);
        for (var level = 0; level < lodLevels.Count; level++)
        {
            if (level != chosen)
                lodLevels[level]?.Destroy();
        }
    }
}
