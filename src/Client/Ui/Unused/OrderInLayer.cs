/*
 * Applies one order at start, either to a canvas on its object, added if missing, or to the
 * renderers found below it, inactive ones included.
 */
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Sets the drawing order of its object.</summary>
public sealed class OrderInLayer : Component
{
    public int OrderInSorted { get; set; } = 2;

    public bool IsUI { get; set; }

    protected override void OnStart()
    {
        if (IsUI)
        {
            (Get<Canvas>() ?? Object.Add(new Canvas())).Order = OrderInSorted;
            return;
        }
        // The order must fit a short here, from -32768 to 32767.
        foreach (var renderer in GetAllBelow<Renderer>(inactive: true))
            renderer.SortingOrder = (short)OrderInSorted;
    }
}
