using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;

namespace Duskroll.Shell;

/// <summary>What is seen while a scene is made: on the way into a battle where it is fought, what for, and one thing worth
/// knowing.</summary>
public sealed partial class Loading : Widget, IBattleAnnouncer
{
    /// <summary>So many seconds a battle usually takes to be ready; the bar doesn't know better.</summary>
    private const float MaxLoadingTime = 5;

    /// <summary>Before the battle is really there the tank waits in front of the flag.</summary>
    private const float Waiting = 0.94f;

    private readonly Dissolve _dissolve = new();
    private float _elapsed;
    private float _speed;
    private bool _isReady;
    private bool _goingToBattle;

    public bool IsFadingIn => _dissolve.IsFadingIn;

    /// <summary>Puts it over the scenes: it is there while one is made, and goes over into that one.</summary>
    public void Attend(App app)
    {
        app.LoadingIndicator = new SceneObject("Loading indicator").Add(new Switch(_dissolve)).Object;
        Object.Active = false;
        app.LoadingIndicator.Parent!.AddChild(Object);
    }

    /// <summary>From now on it announces this battle.</summary>
    public void ShowBattle(PlayData play, MapSceneData map)
    {
        (_ground.Picture, _place.Text, _goal.Text) = (map.BlurredThumbnail, map.Name, play.Mode.Goal);
        var isFirst = App.UserProfile is { TutorialDone: false };
        _mode.Text = isFirst ? Texts.FirstBattle : play.Mode.Title;
        var messages = Host.Get<Records>().All<LoadingMessageData>();
        ShowTip(isFirst ? messages.FirstOrDefault() : LoadingMessageData.Choose(messages, App.UserProfile?.Stats.Battles ?? 0));
        _road.Begin();
        (_elapsed, _speed, _isReady, _goingToBattle) = (0, 1 / MaxLoadingTime, false, true);
        Arrange();
    }

    /// <summary>The battle is ready, and seen in so many seconds: the tank drives on to the flag.</summary>
    public void FinishedLoadingLevel(float seconds) =>
        (_isReady, _speed) = (true, (1 - _elapsed) / MathF.Max(seconds, Clock.UnscaledDelta));

    protected override void OnFrame()
    {
        if (!_goingToBattle)
            return;
        _elapsed = MathF.Min(_isReady ? 1 : Waiting, _elapsed + (_speed * Clock.UnscaledDelta));
        _road.DriveTo(_elapsed);
    }

    /// <summary>The next change may lead elsewhere.</summary>
    protected override void OnDisabled()
    {
        _goingToBattle = false;
        Arrange();
    }

    private sealed class Switch(Dissolve picture) : Component
    {
        /// <summary>Once the scene changes, the view behind is black.</summary>
        protected override void OnEnabled()
        {
            if (App.Instance.ChangingScene)
                picture.Come();
            else
                picture.ComeOver();
        }

        protected override void OnDisabled() => picture.Go();
    }
}
