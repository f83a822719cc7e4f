using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>Narrow text tabs with notification numbers.</summary>
public sealed class WordTabs : Widget
{
    private const float Gap = 32;

    public WordTabs(IEnumerable<string> names)
    {
        Children = [Bar = TabBar.OfWords([.. names.Select(static name => new Tab(name))])];
        (Bar.Anchor, Bar.Spacing) = (Anchor.Fill, Gap);
        foreach (var tab in Bar.Tabs)
        {
            tab.Label!.Style = Look.Strong with { Size = 24, Weight = 700 };
            (tab.Badge.Anchor, tab.Badge.Pivot, tab.Badge.Position) = (Anchor.Right, new(1, 0.5f), default);
            Fit(tab);
        }
    }

    public TabBar Bar { get; }

    public void Mark(int place, int count)
    {
        var tab = Bar.Tabs[place];
        if (tab.Badge.Count == count)
            return;
        tab.Badge.Count = count;
        Fit(tab);
    }

    /// <summary>Marks a tab with a dot without a number.</summary>
    public void Mark(int place, bool isNew)
    {
        var tab = Bar.Tabs[place];
        if (tab.Badge.IsOn == isNew)
            return;
        tab.Badge.IsOn = isNew;
        Fit(tab);
    }

    private static void Fit(Tab tab) => tab.Width = tab.Label!.Placement.GetNaturalWidth() + (tab.Badge.IsOn ? tab.Badge.Width + 10 : 4);
}
