using System.Collections;

namespace Duskroll.Ui.Unused;

/// <summary>Deactivates its object some seconds after it was activated.</summary>
public sealed class TemporaryActivation : Component
{
    public float Duration { get; set; } = 1;

    protected override void OnEnabled() => StartRoutine(SwitchOff());

    private IEnumerator SwitchOff()
    {
        yield return Wait.Seconds(Duration);
        Object.Active = false;
    }
}
