namespace Duskroll.Ui;

/// <summary>Stack of open screens, the current one first. Destroyed screens are removed automatically.</summary>
public sealed class ScreenStack
{
    private readonly List<UIScreen> _stack = [];

    public IReadOnlyList<UIScreen> Screens
    {
        get
        {
            Tidy();
            return _stack;
        }
    }

    public int Count => Screens.Count;

    public UIScreen? Top => Count > 0 ? _stack[0] : null;

    public void Push(UIScreen screen) => _stack.Insert(0, screen);

    public UIScreen? Pop()
    {
        var top = Top;
        if (top != null)
            _stack.RemoveAt(0);
        return top;
    }

    public bool Contains(UIScreen? screen) => screen != null && Screens.Contains(screen);

    public bool Remove(UIScreen screen)
    {
        Tidy();
        return _stack.Remove(screen);
    }

    public bool RemoveAt(int index)
    {
        if (index >= Count)
            return false;
        _stack.RemoveAt(index);
        return true;
    }

    /// <summary>Pops screens up to and including the given one, and calls <paramref name="popped"/> for each; returns false when it isn't
    /// on the stack.</summary>
    public bool PopInStack(UIScreen screen, Action<UIScreen> popped)
    {
        if (!Contains(screen))
            return false;
        while (Pop() is { } top)
        {
            popped(top);
            if (top.Equals(screen))
                break;
        }
        return true;
    }

    private void Tidy() => _stack.RemoveAll(static s => !s.Exists());
}
