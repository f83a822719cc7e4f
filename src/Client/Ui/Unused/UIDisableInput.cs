using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Keeps the player from pressing anything while something must not be interrupted. Calls nest.</summary>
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
        var left = --Host.Current.Get<Nesting>().Count;
        if (left == 0)
            Display.Current.TakesInput = true;
        else if (left < 0)
            Log.Warning("Input was given back more often than it was taken");
    }

    private sealed class Nesting
    {
        public int Count { get; set; }
    }
}
