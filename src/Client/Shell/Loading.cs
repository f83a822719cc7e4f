using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;

namespace Duskroll.Shell;

/// <summary>Loading screen of scenes. Before a battle it shows the map, the goal and a tip.</summary>
public sealed partial class Loading : Widget, IBattleAnnouncer
{
    /// <summary>Expected loading time of a battle, in seconds. The bar's speed follows from it.</summary>
    private const float MaxLoadingTime = 5;

    /// <summary>Progress at which the bar waits until the battle has loaded.</summary>
    private const float Waiting = 0.94f;

    private readonly Dissolve _dissolve = new();
    private float _elapsed;
    private float _speed;
    private bool _isReady;
    private bool _goingToBattle;

    public bool IsFadingIn => _dissolve.IsFadingIn;

    /// <summary>Attaches the screen to the app's loading indicator: it fades in while a scene loads, and out afterwards.</summary>
    public void AttachTo(App app)
    {
        app.LoadingIndicator = new SceneObject("Loading indicator").Add(new Switch(_dissolve)).Object;
        Object.Active = false;
        app.LoadingIndicator.Parent!.AddChild(Object);
    }

    /// <summary>Fills the screen for the next battle.</summary>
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

    /// <summary>Called when the battle has loaded, the given time before it becomes visible: the bar runs to its end.</summary>
    public void FinishedLoadingLevel(float seconds) =>
        (_isReady, _speed) = (true, (1 - _elapsed) / MathF.Max(seconds, Clock.UnscaledDelta));

    protected override void OnFrame()
    {
        if (!_goingToBattle)
            return;
        _elapsed = MathF.Min(_isReady ? 1 : Waiting, _elapsed + (_speed * Clock.UnscaledDelta));
        _road.DriveTo(_elapsed);
    }

    /// <summary>The next scene change may not lead into a battle.</summary>
    protected override void OnDisabled()
    {
        _goingToBattle = false;
        Arrange();
    }

    private sealed class Switch(Dissolve picture) : Component
    {
        /// <summary>During a scene change there is only black behind the picture: no fade-in.</summary>
        protected override void OnEnabled()
        {
            if (App.Instance.ChangingScene)
                picture.Show();
            else
                picture.FadeIn();
        }

        protected override void OnDisabled() => picture.FadeOut();
    }
}
