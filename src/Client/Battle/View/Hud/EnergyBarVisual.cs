namespace Duskroll.Battle.View.Hud;

/// <summary>Tells when the visible part of an energy bar is switched off.</summary>
public sealed class EnergyBarVisual : Component
{
    public event Action? EventDisabled;

    protected override void OnDisabled() => EventDisabled?.Invoke();
}
