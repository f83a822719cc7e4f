using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Disables some buttons when it is enabled, and enables others when it is disabled.</summary>
public sealed class DisableButtons : Component
{
    public List<Button> Buttons { get; } = [];

    public List<Button> NextButtons { get; } = [];

    protected override void OnEnabled() => Buttons.ForEach(static b => b.Interactable = false);

    protected override void OnDisabled() => NextButtons.ForEach(static b => b.Interactable = true);
}
