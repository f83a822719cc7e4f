using Duskroll.Battle.Entry.Windows;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Tutorial.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Home;

/// <summary>The next step, at the lower right of the home screen: into a battle.</summary>
public sealed class HomeBottonBarWindow : ProfileWindow
{
    private MainButton _battle = null!;
    private AlertBadge _news = null!;
    private StartBattleController? _road;

    /// <summary>Into the next battle, by way of what the guide has to say there.</summary>
    public void Next()
    {
        if (TutorialController.HasHintAtEntry)
            App.ScreenManager?.OpenLevelSelect();
        else
            _road?.NextBattle();
    }

    /// <summary>From now on the player can be called into a battle.</summary>
    protected override void OnStart() => _road = App.ScreenManager?.StartBattle;

    protected override Animator? MakeMotion() => WindowMotion.Slide(this, new(80, -80));

    protected override void Build() => Children =
    [
        _battle = new MainButton(Texts.Battle) { Clicked = Next },
        // Beside it the tank's nose is seen whole.
        new SmallButton(Texts.ChooseMode, Look.Quiet)
        {
            Anchor = Anchor.BottomRight, Position = new(-40, 216), Size = new(246, 66),
            Clicked = static () => App.ScreenManager?.OpenLevelSelect(), Children = [_news = new AlertBadge()],
        },
    ];

    protected override void Refresh(LocalProfile profile)
    {
        _battle.Note = StartBattleController.DescribeNext(profile);
        // A squad of his legion gathers, or a cup's prize waits.
        _news.IsOn = App.ScreenManager?.BattleInvites.HasNews == true || profile.HasCupToCollect;
    }
}
