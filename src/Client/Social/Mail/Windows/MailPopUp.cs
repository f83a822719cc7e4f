using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Mail.Windows;

/// <summary>The mailbox: letters, and the pages of other subsystems.</summary>
public sealed class MailPopUp : ProfileWindow
{
    private readonly MailPage[] _pages = [.. MailPage.MakeAll()];
    private WordTabs _tabs = null!;
    private int _letters;

    /// <summary>Its own screen, which replaces the current one.</summary>
    public override UIScreen Screen => field ??= new SceneObject("Mail").Add(new UIScreen { Windows = { this } });

    /// <summary>Opens the mailbox at a page; null for the first one.</summary>
    public static void Open(Type? page = null)
    {
        if (App.ScreenManager is { } menus)
            menus.ShowScreen(At(page).Screen);
    }

    /// <summary>Returns the window, set to open at a page.</summary>
    public static MailPopUp At(Type? page = null)
    {
        var window = App.ScreenManager!.Take<MailPopUp>();
        window._tabs.Bar.Open = Math.Max(0, Array.FindIndex(window._pages, other => other.GetType() == page));
        return window;
    }

    protected override void Build() => Children =
    [
        new ScreenFrame(this, Texts.Mail, Purse.Fuel, Purse.Silver, Purse.Gold),
        _tabs = new WordTabs(_pages.Select(static page => page.Caption))
        {
            Anchor = Anchor.TopLeft, Position = new(40, -118), Size = new(900, 58), Bar = { Changed = _ => Refresh() },
        },
        new Widget { Anchor = Anchor.Fill, Margins = new(0, 180, 0, 0), Children = _pages },
    ];

    protected override void OnFrame()
    {
        base.OnFrame();
        if (_letters != App.Mailbox.Revision)
            Refresh();
    }

    protected override void Refresh(LocalProfile profile)
    {
        _letters = App.Mailbox.Revision;
        // After joining a legion the page of invitations no longer exists.
        if (!_pages[_tabs.Bar.Open].IsThere)
            _tabs.Bar.Open = 0;
        for (var i = 0; i < _pages.Length; i++)
        {
            _tabs.Bar.Tabs[i].Active = _pages[i].IsThere;
            _tabs.Mark(i, _pages[i].NewCount);
            _pages[i].Active = i == _tabs.Bar.Open;
        }
        _pages[_tabs.Bar.Open].Refresh(profile);
    }
}
