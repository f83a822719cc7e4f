namespace Duskroll.Battle.View.Hud;

/// <summary>Raises an event when the visible part of an energy bar is disabled.</summary>
public sealed class EnergyBarVisual : Component
{
    public event Action? EventDisabled;

    protected override void OnDisabled() => EventDisabled?.Invoke();
}
