using System.Collections;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

/// <summary>Banner for short messages. A new message replaces the current one, so that of several at once only the last stays; repeating
/// the same one shakes it. While the game connects, messages wait.</summary>
public sealed partial class GenericMessage : Widget
{
    private const string TriggerContainerIn = "TriggerContainerIn";
    private const string TriggerContainerOut = "TriggerContainerOut";
    private const string TriggerAgain = "TriggerAgain";

    /// <summary>Minimum time in seconds that a message is shown.</summary>
    private const float ShowTime = 2;

    /// <summary>Reading speed in letters per second. A Chinese character takes as long as two letters.</summary>
    private const float ReadingSpeed = 12;

    private readonly Queue<(string Text, SpriteType Type)> _messageQueue = new();

    public GenericMessage() => Anchor = Anchor.Fill;

    /// <summary>Icon beside the text.</summary>
    public enum SpriteType { None = 0, Warning = 1, Error = 2 }

    /// <summary>Creates the banner on its own canvas.</summary>
    public static GenericMessage Make(Scene scene)
    {
        var message = new GenericMessage();
        scene.Add(new Canvas { Order = 200, TakesKeys = false, Children = [message] });
        return message;
    }

    public void ShowMessage(string text) => _messageQueue.Enqueue((text, SpriteType.None));

    public void ShowWarningMessage(string text) => _messageQueue.Enqueue((text, SpriteType.Warning));

    public void ShowErrorMessage(string text) => _messageQueue.Enqueue((text, SpriteType.Error));

    protected override void OnFrame()
    {
        if (_messageQueue.Count == 0 || Host.Find<IConnectionKeeper>() is { IsConnecting: true })
            return;
        StopRoutines();
        StartRoutine(DisplayNext());
    }

    private IEnumerator DisplayNext()
    {
        var (text, type) = _messageQueue.Dequeue();
        var isShown = _container.Active && _message.Text == text;
        _container.Active = true;
        _message.Text = text;
        _messageIcon.Active = type != SpriteType.None;
        _messageIcon.Picture = type switch
        {
            SpriteType.Error => _iconError,
            SpriteType.Warning => _iconWarning,
            _ => null,
        };
        _containerAnimator.SetTrigger(isShown ? TriggerAgain : TriggerContainerIn);
        yield return Wait.Seconds(MathF.Max(ShowTime, text.Sum(static letter => letter < '\u2E80' ? 1 : 2) / ReadingSpeed));
        _containerAnimator.SetTrigger(TriggerContainerOut);
        _container.Active = false;
        yield return null;
    }
}
