/*
 * Fits a row of tabs into the widget's width. The constructor, both Mark methods and OnResized end
 * in Fit, which measures the names at full size, subtracts what stands beside them, and sets first
 * the spacing and then the letter size. A badge changed directly through Bar gets its room only at
 * the next fit.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>Narrow text tabs with notification numbers. Where these leave too little room, first the gaps shrink and then the
/// letters.</summary>
public sealed class WordTabs : Widget
{
    private const float Gap = 32;
    private const float MinGap = 14;
    private const float TextSize = 24;

    public WordTabs(IEnumerable<string> names)
    {
        Children = [Bar = TabBar.OfWords([.. names.Select(static name => new Tab(name))])];
        (Bar.Anchor, Bar.Spacing) = (Anchor.Fill, Gap);
        foreach (var tab in Bar.Tabs)
        {
            tab.Label!.Style = Look.Strong with { Size = TextSize, Weight = 700 };
            (tab.Badge.Anchor, tab.Badge.Pivot, tab.Badge.Position) = (Anchor.Right, new(1, 0.5f), default);
        }
        Fit();
    }

    public TabBar Bar { get; }

    public void Mark(int place, int count)
    {
        if (Bar.Tabs[place].Badge.Count == count)
            return;
        Bar.Tabs[place].Badge.Count = count;
        Fit();
    }

    /// <summary>Marks a tab with a dot without a number.</summary>
    public void Mark(int place, bool isNew)
    {
        if (Bar.Tabs[place].Badge.IsOn == isNew)
            return;
        Bar.Tabs[place].Badge.IsOn = isNew;
        Fit();
    }

    protected override void OnResized() => Fit();

    private void Fit()
    {
        var (names, room) = (0f, Width);
        foreach (var tab in Bar.Tabs)
        {
            // An earlier fit may have left smaller letters; measuring those would make the text
            // shrink further with each call.
            tab.Label!.Style = tab.Label.Style with { Size = TextSize };
            names += tab.Label.Placement.GetNaturalWidth();
            room -= BesideName(tab);
        }
        var gaps = Bar.Tabs.Count - 1;
        // With three tabs, no badges and a width of 400, room is 388. Names of 340 give gaps of
        // 24; names of 380 would give 4, so the gaps stay at 14 and the letters scale by 360 /
        // 380.
        Bar.Spacing = Width > 0 ? Math.Clamp((room - names) / Math.Max(1, gaps), MinGap, Gap) : Gap;
        var scale = Width > 0 ? Math.Min(1, (room - (gaps * Bar.Spacing)) / names) : 1;
        foreach (var tab in Bar.Tabs)
        {
            tab.Label!.Style = tab.Label.Style with { Size = TextSize * scale };
            tab.Width = tab.Label.Placement.GetNaturalWidth() + BesideName(tab);
        }
    }

    private static float BesideName(Tab tab) => tab.Badge.IsOn ? tab.Badge.Width + 10 : 4;
}
