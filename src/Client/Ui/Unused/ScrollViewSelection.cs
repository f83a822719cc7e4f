using System.Collections;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>A carousel that snaps the selected item to a marker. Belongs on the object of its scroll view.</summary>
public sealed partial class ScrollViewSelection : Component, IDragBegin, IDrag, IDragEnd, IWheel
{
    private const float FlickTime = 0.2f;

    private Widget _content = null!;
    private ScrollView _scrollRect = null!;
    private List<Widget> _listItemsRects = [];
    private int _currentItem;
    private Vector2 _targetPosition;
    private bool _dragging;
    private float _finishThreshold;
    private float _scrollSpeed;
    private bool _select = true;
    private Vector3 _prevDragPos;
    private float _dragSpeed;
    private float _timeDrag;

    /// <summary>Called with the index of the selected item when the carousel has stopped.</summary>
    public Action<int>? EventTankSelected { get; set; }

    /// <summary>The marker for the selected item; null for the view's centre.</summary>
    public Widget? Selector { get; set; }

    /// <summary>Whether a fast swipe moves the selection by one more item.</summary>
    public bool Momentum { get; set; }

    /// <summary>Distance from which the content snaps to its target, and its speed in units per second until then.</summary>
    public float FinishThresholdOnClick { get; set; } = 50;

    public float FinishThresholdOnDrag { get; set; } = 20;

    public float ScrollSpeedOnClick { get; set; } = 1500;

    public float ScrollSpeedOnDrag { get; set; } = 800;

    public void SetUp(List<Widget> listItemsRects, int currentItem)
    {
        (_listItemsRects, _currentItem) = (listItemsRects, currentItem);
        SnapTo(listItemsRects[currentItem]);
    }

    /// <summary>Selects an item without animation; the event follows a frame later.</summary>
    public void SnapTo(Widget target)
    {
        InstantScrollTo(target);
        _select = false;
        StartRoutine(ReportSelected());
    }

    public void InstantScrollTo(Widget target) => _content.Position = _targetPosition = FindPosition(target);

    public void ScrollTo(Widget target)
    {
        _targetPosition = FindPosition(target);
        _select = true;
    }

    public void SelectedOnClick(int currentItem)
    {
        _currentItem = currentItem;
        ScrollTo(_listItemsRects[currentItem]);
        (_finishThreshold, _scrollSpeed) = (FinishThresholdOnClick, ScrollSpeedOnClick);
    }

    public void SelectedOnDrag()
    {
        ScrollTo(_listItemsRects[_currentItem]);
        (_finishThreshold, _scrollSpeed) = (FinishThresholdOnDrag, ScrollSpeedOnDrag);
    }

    protected override void OnCreated()
    {
        _scrollRect = Get<ScrollView>()!;
        _content = _scrollRect.Content;
        // The carousel has its own limits, half an item beyond either end, and uses positions relative to the view's centre.
        _scrollRect.KeepsInside = false;
        _content.Anchor = Anchor.Centre;
        _content.Pivot = new(0, 0.5f);
        (_finishThreshold, _scrollSpeed) = (FinishThresholdOnClick, ScrollSpeedOnClick);
    }

    protected override void OnFrame()
    {
        if (_listItemsRects.Count == 0)
            return;
        var at = _content.Position;
        if (_dragging)
        {
            _timeDrag += Clock.Delta;
            var half = _listItemsRects[0].Rect.Width / 2;
            _content.Position = at with { X = MathF.Max(half - _content.Rect.Width, MathF.Min(-half, at.X)) };
        }
        else if (MathF.Abs(at.X - _targetPosition.X) > _finishThreshold)
            _content.Position = at with { X = Maths.MoveTowards(at.X, _targetPosition.X, _scrollSpeed * Clock.Delta) };
        else if (_select)
        {
            _content.Position = _targetPosition;
            _scrollRect.Inertia = false;
            _select = false;
            StartRoutine(ReportSelected());
        }
    }

    /// <summary>The content's position that puts the item at the view's origin.</summary>
    private Vector2 FindPosition(Widget target) => Utils.SnapPosition(_scrollRect, _content, target);

    private IEnumerator ReportSelected()
    {
        yield return null;
        EventTankSelected?.Invoke(_currentItem);
    }
}
