/*
 * Adds up how far the content moves in each frame and plays the scroll sound once the sum reaches
 * the length of one item plus padding. It does nothing until the content has a layout group.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Plays a tick for each item that is scrolled past.</summary>
public sealed class ScrollerSound : Component
{
    private LayoutGroup? _layoutGroup;
    private Vector2 _oldPosition;
    private float _totalScrolled;

    public bool Horizontal { get; set; }

    public GarageAudio? GarageAudio { get; set; }

    public required Widget Content { get; set; }

    /// <summary>An item that determines the distance between two ticks.</summary>
    public Widget? Item { get; set; }

    protected override void OnFrame()
    {
        _layoutGroup ??= Content.Get<LayoutGroup>();
        if (_layoutGroup == null)
            return;
        // Distance has no sign, so scrolling back and forth adds up as well.
        _totalScrolled += Vector2.Distance(Content.Position, _oldPosition);
        if (Item != null && _totalScrolled >= FindStep(_layoutGroup.Padding))
        {
            (GarageAudio ?? App.GarageAudio)?.PlayScrollLists();
            // Any excess is dropped, so a jump across several items in one frame gives a single
            // tick.
            _totalScrolled = 0;
        }
        _oldPosition = Content.Position;
    }

    private float FindStep(Edges padding) =>
        Horizontal ? Item!.Rect.Width + padding.Horizontal : Item!.Rect.Height + padding.Vertical;
}
