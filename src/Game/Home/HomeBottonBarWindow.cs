using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Engine.Animation;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Home;

/// The next step, at the lower right of the home screen: into a battle.
public sealed class HomeBottonBarWindow : ProfileWindow
{
    private MainButton _battle = null!;
    private bool _isLeaving;

    public void Next()
    {
        if (_isLeaving || App.UserProfile is not { } player || ImprovementsAdvisor.AdviseBeforeBattle())
            return;
        _isLeaving = true;
        var play = GameData.Current.OfflineBattle;
        // There is nobody yet who teaches newcomers, and only who was taught has all of a battle's controls.
        player.TutorialFinished = true;
        OfflineBattle.Start(Host, player, play, OfflineBattle.NextMap(player, play));
    }

    protected override Animator? MakeMotion() => WindowMotion.Slide(this, new(80, -80));

    protected override void Build() => Children = [_battle = new MainButton(Texts.Battle) { Clicked = Next }];

    protected override void Refresh(LocalProfile profile)
    {
        var play = GameData.Current.OfflineBattle;
        _battle.Note = $"{play.Mode.Title} · {OfflineBattle.NextMap(profile, play).Name}";
    }
}
