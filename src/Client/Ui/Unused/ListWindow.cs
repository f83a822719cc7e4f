/*
 * Makes a row for each item of GetAll when the window is created; each Show then refreshes these
 * rows and scrolls to the selected one. The rows are kept in _items, and their objects below
 * _content, which must be built before OnCreated fills it.
 */
using System.Collections;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>A window with a row for each item of a list, scrolled to the selected one when it opens.</summary>
public abstract partial class ListWindow<T, IT> : Window
    where T : class, IUniquelyIdentified
    where IT : ListItem<T>, new()
{
    private const float SnapDelay = 0.1f;

    private readonly List<IT> _items = [];

    public override void Show()
    {
        base.Show();
        // Rows set their own Selected, so they are refreshed before the snap looks for it.
        Refresh();
        SnapToSelected();
    }

    /// <summary>
    /// Refills the existing rows from the data they hold; GetAll isn't asked again, so the set of
    /// rows stays the same.
    /// </summary>
    public void Refresh()
    {
        foreach (var item in _items)
            item.Refresh();
    }

    public virtual void SnapToSelected()
    {
        // Falls back to the first row if none is selected; without rows, nothing scrolls.
        if ((_items.Find(i => i.Selected) ?? _items.FirstOrDefault()) is { } item)
            SnapTo(item);
    }

    public void SnapTo(IT item) => StartRoutine(SnapLater(item));

    /// <summary>The items to show.</summary>
    protected abstract UniquelyIdentifiedList<T> GetAll();

    protected override void OnCreated()
    {
        base.OnCreated();
        foreach (var data in GetAll())
        {
            var item = new IT();
            _items.Add(item);
            _content.Object.AddChild(item.Object);
            item.SetUp(data);
        }
    }

    private IEnumerator SnapLater(IT item)
    {
        yield return Wait.Seconds(SnapDelay);
        Utils.SnapToRectVertical(_scrollRect, _content, item);
    }
}
