using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Garage;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Career.Windows;

/// <summary>Base class of the screens for ranks, levels and leagues. Shows tanks to unlock in the evening scene.</summary>
public abstract class CareerWindow : ProfileWindow
{
    protected static readonly TextStyle Headline = Look.Title with { Size = 84, Weight = 900, Spacing = 0, Shadow = new(0, 4) };

    /// <summary>Camera and places for up to three tanks; a single one takes the first.</summary>
    private static readonly Parade.View _view = new(new(0, 1.35f, -15), new(0.9f, 0, 0), 34);
    private static readonly (Vector2 Place, float Yaw)[] _places = [(new(5.2f, -1), 214), (new(2.9f, 9), 214), (new(13, 8), 214)];

    private ScreenFrame _frame = null!;
    private TabBar _tabs = null!;

    /// <summary>Same order as the tabs.</summary>
    protected enum Page { Ranks, Levels, Leagues }

    /// <summary>Its own screen, which replaces the current one.</summary>
    public override UIScreen Screen => field ??= new SceneObject(GetType().Name).Add(new UIScreen { Windows = { this } });

    protected abstract string Title { get; }

    protected virtual Purse[] Purses => [Purse.Gold];

    protected abstract Page Own { get; }

    public override void Show()
    {
        _tabs.Open = (int)Own;
        base.Show();
    }

    public override void Dismiss()
    {
        base.Dismiss();
        Parade.Current?.End();
    }

    protected override void Build() => Children =
    [
        new Image(new("dusk/stage"))
        {
            Anchor = Anchor.Fill, Margins = new(-4), KeepsShape = false, StopsPointer = false,
        },
        new ColumnShade(1260),
        _frame = new ScreenFrame(this, Title, Purses) { HasGround = false },
        _tabs = MakeTabs(),
        .. MakePage(),
    ];

    protected abstract IEnumerable<Widget> MakePage();

    protected override void Refresh(LocalProfile profile)
    {
        _frame.Bar.ShowPlayer(profile);
        _tabs.Tabs[(int)Page.Levels].Badge.IsOn = LevelRewardController.IsAnyRewardAvalaible;
    }

    /// <summary>Shows the scene without tanks.</summary>
    protected void PresentEvening() => Present([]);

    /// <summary>Shows tanks, or the player's own when there are none. <paramref name="worn"/> is a pattern or decal to try on it.</summary>
    protected void Present(LocalProfile profile, IEnumerable<TankData> tanks, object? worn = null)
    {
        var shown = tanks.Take(_places.Length).Zip(_places, static (tank, at) => new Parade.Entry(tank, at.Place, at.Yaw)).ToArray();
        if (shown.Length == 0 && profile.EquippedTank is { } own)
        {
            var pattern = worn as TankPatternData ?? (TankPatternData?)profile.EquippedPattern?.Data;
            var decal = worn as TankDecalData ?? (TankDecalData?)profile.EquippedDecal?.Data;
            shown = [new(own.Data, _places[0].Place, _places[0].Yaw, pattern, decal)];
        }
        Present(shown);
    }

    /// <summary>Skipped while the window closes, since the player's tank returns then.</summary>
    private void Present(Parade.Entry[] tanks)
    {
        if (!Dismissing)
            Parade.Current?.Show(_view, tanks);
    }

    private TabBar MakeTabs()
    {
        var tabs = TabBar.OfWords(new Tab(Texts.Ranks), new Tab(Texts.Levels), new Tab(Texts.Leagues));
        (tabs.Anchor, tabs.Position, tabs.Open) = (Anchor.TopLeft, new(80, -138), (int)Own);
        tabs.Changed = place =>
        {
            if (place != (int)Own)
                Leave((Page)place);
        };
        return tabs;
    }

    /// <summary>Replaces this screen, so that back leads to the one before.</summary>
    private static void Leave(Page page)
    {
        if (App.ScreenManager is not { } menus)
            return;
        menus.ShowScreen(page switch
        {
            Page.Ranks => menus.Take<RankListWindow>().Screen,
            Page.Levels => menus.Take<LevelRewardPack>().Screen,
            _ => menus.Take<LeagueProgressionPopUp>().Screen,
        });
        menus.RemovePreviewScreen();
    }
}
