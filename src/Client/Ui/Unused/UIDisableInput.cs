/*
 * Counts nested requests for each host: the Disable that finds the count at zero turns input off,
 * and the Enable that brings it back to zero turns it on.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Blocks the player's input. Calls can be nested.</summary>
public static class UIDisableInput
{
    public static void Disable()
    {
        if (Host.Current.Get<Nesting>().Count++ == 0)
            Display.Current.TakesInput = false;
    }

    public static void Enable(bool enable)
    {
        if (!enable)
        {
            Disable();
            return;
        }
        // After two Disable calls, the first Enable(true) leaves 1 and changes nothing; the second
        // restores input.
        var left = --Host.Current.Get<Nesting>().Count;
        if (left == 0)
            Display.Current.TakesInput = true;
        else if (left < 0)
            Log.Warning("Enable was called without a matching Disable");
    }

    private sealed class Nesting
    {
        public int Count { get; set; }
    }
}
