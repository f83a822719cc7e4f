using Duskroll.Battle.Entry.Windows;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Tutorial.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Home;

/// <summary>The battle button at the lower right of the home screen.</summary>
public sealed class HomeBottonBarWindow : ProfileWindow
{
    private MainButton _battle = null!;
    private AlertBadge _news = null!;
    private StartBattleController? _road;

    /// <summary>Starts the next battle; opens the choice of modes instead when the tutorial has a hint there.</summary>
    public void Next()
    {
        if (TutorialController.HasHintAtEntry)
            App.ScreenManager?.OpenLevelSelect();
        else
            _road?.NextBattle();
    }

    /// <summary>Creates the matchmaking controller now, since it has to receive the server's messages before the first press,
    /// too.</summary>
    protected override void OnStart() => _road = App.ScreenManager?.StartBattle;

    protected override Animator? MakeMotion() => WindowMotion.Slide(this, new(80, -80));

    protected override void Build() => Children =
    [
        _battle = new MainButton(Texts.Battle) { Clicked = Next },
        // Placed so that it doesn't cover the tank's front.
        new SmallButton(Texts.ChooseMode, Look.Quiet)
        {
            Anchor = Anchor.BottomRight, Position = new(-40, 216), Size = new(246, 66),
            Clicked = static () => App.ScreenManager?.OpenLevelSelect(), Children = [_news = new AlertBadge()],
        },
    ];

    protected override void Refresh(LocalProfile profile)
    {
        _battle.Note = StartBattleController.DescribeNext(profile);
        // True when a squad of the player's legion forms or a cup's prize can be collected.
        _news.IsOn = App.ScreenManager?.BattleInvites.HasNews == true || profile.HasCupToCollect;
    }
}
