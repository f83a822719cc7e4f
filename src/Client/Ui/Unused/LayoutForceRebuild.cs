using System.Collections;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Recalculates its layout a frame after it was enabled.</summary>
public sealed class LayoutForceRebuild : Component
{
    protected override void OnEnabled() => StartRoutine(Rebuild());

    private IEnumerator Rebuild()
    {
        yield return null;
        Get<Widget>()?.LayOut();
    }
}
