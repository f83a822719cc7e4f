/*
 * Shows a row of images one by one: OnStart hides those still open, and each Complete reveals the
 * next and reports the step.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>A row of check marks for completed objectives.</summary>
public sealed class ObjectiveCheckBox(params Image[] checkBoxes) : Component
{
    private int _index;

    public Action? Completed { get; set; }

    public Action? Step { get; set; }

    public void Complete()
    {
        if (_index < checkBoxes.Length)
        {
            checkBoxes[_index++].Enabled = true;
            Step?.Invoke();
        }
        // Tested after the step, so the call that reveals the last mark also reports completion.
        if (_index == checkBoxes.Length)
            Completed?.Invoke();
    }

    protected override void OnStart()
    {
        // Begins at _index, so marks completed before the start stay visible.
        for (var i = _index; i < checkBoxes.Length; i++)
            checkBoxes[i].Enabled = false;
    }
}
