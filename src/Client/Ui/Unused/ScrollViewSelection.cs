using System.Collections;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>A carousel: the chosen item comes to rest under the selector. It lies beside the scroll view on the same object and
/// hears of its drags.</summary>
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

    /// <summary>Told with the item's index when a selection has settled.</summary>
    public Action<int>? EventTankSelected { get; set; }

    /// <summary>The marker under which the chosen item rests; without one, the view's middle.</summary>
    public Widget? Selector { get; set; }

    /// <summary>A flick carries the selection one item further.</summary>
    public bool Momentum { get; set; }

    /// <summary>How near the content must be to jump home, and how many units a second it moves until then.</summary>
    public float FinishThresholdOnClick { get; set; } = 50;

    public float FinishThresholdOnDrag { get; set; } = 20;

    public float ScrollSpeedOnClick { get; set; } = 1500;

    public float ScrollSpeedOnDrag { get; set; } = 800;

    public void SetUp(List<Widget> listItemsRects, int currentItem)
    {
        (_listItemsRects, _currentItem) = (listItemsRects, currentItem);
        SnapTo(listItemsRects[currentItem]);
    }

    /// <summary>Puts an item under the selector at once, and tells it a frame later.</summary>
    public void SnapTo(Widget target)
    {
        InstantScrollTo(target);
        _select = false;
        StartRoutine(TellSelected());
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
        // The carousel sets its own limits, half an item past either end, and tells places from the view's middle.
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
            StartRoutine(TellSelected());
        }
    }

    /// <summary>The content's position at which the item lies at the view's own origin.</summary>
    private Vector2 FindPosition(Widget target) => Utils.SnapPosition(_scrollRect, _content, target);

    private IEnumerator TellSelected()
    {
        yield return null;
        EventTankSelected?.Invoke(_currentItem);
    }
}
