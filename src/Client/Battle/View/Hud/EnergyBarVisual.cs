namespace Duskroll.Battle.View.Hud;

/// Tells when the visible part of an energy bar is switched off.
public sealed class EnergyBarVisual : Component
{
    public event Action? EventDisabled;

    protected override void OnDisabled() => EventDisabled?.Invoke();
}
