using System.Collections;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Lays its rectangle out anew a frame after it was switched on.</summary>
public sealed class LayoutForceRebuild : Component
{
    protected override void OnEnabled() => StartRoutine(Rebuild());

    private IEnumerator Rebuild()
    {
        yield return null;
        Get<Widget>()?.LayOut();
    }
}
