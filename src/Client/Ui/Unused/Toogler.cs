/*
 * Flips the active state of two objects separately, then fades each label to match its object.
 * They alternate only if exactly one of them is active at the start.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Switches between two objects and fades the label of the inactive one.</summary>
public sealed class Toogler : Component
{
    public required SceneObject ToogleButtonA { get; init; }

    public required Label LabelA { get; init; }

    public required SceneObject ToogleButtonB { get; init; }

    public required Label LabelB { get; init; }

    public void Toogle()
    {
        ToogleButtonA.Active = !ToogleButtonA.ActiveInScene;
        ToogleButtonB.Active = !ToogleButtonB.ActiveInScene;
        // Must follow the switch, because it reads the new state.
        LabelA.Color = LabelA.Color.Fade(ToogleButtonA.ActiveInScene ? 1 : 0.5f);
        LabelB.Color = LabelB.Color.Fade(ToogleButtonB.ActiveInScene ? 1 : 0.5f);
    }
}
