using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Locks some buttons when its object is switched on, and frees others when it is switched off.</summary>
public sealed class DisableButtons : Component
{
    public List<Button> Buttons { get; } = [];

    public List<Button> NextButtons { get; } = [];

    protected override void OnEnabled() => Buttons.ForEach(static b => b.Interactable = false);

    protected override void OnDisabled() => NextButtons.ForEach(static b => b.Interactable = true);
}
