using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Shows one of several pages.</summary>
public sealed class TabManager : Component
{
    private readonly List<SceneObject> _allTabs = [];

    public SceneObject? StartingTab { get; set; }

    /// <summary>Adds a page with its button; the first one is the default.</summary>
    public void Add(Button button, Widget page)
    {
        _allTabs.Add(page.Object);
        StartingTab ??= page.Object;
        button.Clicked += () => OpenTab(page.Object);
    }

    public void OpenTab(SceneObject? tab)
    {
        if (tab == null)
            return;
        foreach (var other in _allTabs)
        {
            if (other != tab)
                other.Active = false;
        }
        tab.Active = true;
    }

    protected override void OnStart() => OpenTab(StartingTab);
}
