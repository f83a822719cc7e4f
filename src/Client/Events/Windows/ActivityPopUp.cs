using Duskroll.Engine.Interface;
using Duskroll.Home;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows;

/// <summary>All current events, with the banners of the home screen: the selected one as a full-screen poster, the others in a row
/// below.</summary>
public sealed partial class ActivityPopUp : Window
{
    private readonly HomeParts _banners = new(HomeEdge.Event);

    /// <summary>Original click actions of the banners, for those without a poster.</summary>
    private readonly Dictionary<Poster, Action?> _ways = [];

    /// <summary>Type of the banner to select. Kept, so that the player comes back to the same one.</summary>
    private Type? _wanted;
    private Poster? _chosen;

    public override UIScreen Screen => field ??= new SceneObject("Events").Add(new UIScreen { Windows = { this } });

    /// <summary>Opens the screen at a banner; null for the first one.</summary>
    public static void Open(Type? banner = null)
    {
        if (App.ScreenManager is not { } menus)
            return;
        var window = menus.Take<ActivityPopUp>();
        window._wanted = banner;
        menus.ShowScreen(window.Screen);
    }

    public override void Show()
    {
        base.Show();
        _chosen?.IsChosen = false;
        // The next event may be another one than at the last visit.
        (_chosen, _words.Active) = (null, true);
        Update();
    }

    protected override void OnFrame()
    {
        Update();
        Unfold();
    }

    /// <summary>Removes banners of finished events and selects the next one.</summary>
    private void Update()
    {
        var count = _banners.Update();
        foreach (var banner in _banners.Widgets)
        {
            if (banner is Poster poster && !_ways.ContainsKey(poster))
                Adopt(poster);
        }
        _quiet.Active = count == 0;
        if (count == 0)
            ShowNothing();
        else if (_chosen is not { Active: true })
            Choose(_banners.Widgets.OfType<Poster>().FirstOrDefault(poster => poster.Active && poster.GetType() == _wanted)
                ?? (Poster)_banners.First!);
        // Some offers only get an end when the player sees them.
        _time.Until = _chosen?.Time.Until;
    }

    private void Adopt(Poster poster)
    {
        _ways[poster] = poster.Clicked;
        poster.Clicked = () => Choose(poster);
        poster.Size = new(CardWidth, CardHeight);
    }

    private void Choose(Poster poster)
    {
        if (_chosen == poster)
            return;
        var isFirst = _chosen == null;
        _chosen?.IsChosen = false;
        (_chosen, _wanted) = (poster, poster.GetType());
        poster.IsChosen = true;
        ShowPoster(poster, isFirst);
    }

    private void GoOn()
    {
        if (_chosen is EventBanner banner)
            banner.GoOn();
        else if (_chosen is { } other)
            _ways[other].Raise();
    }

    private void ShowRules()
    {
        if (_chosen is EventBanner banner)
            App.ScreenManager?.DescriptionPopUp.SetUp(banner.Title, banner.Rules);
    }
}
