using Duskroll.Engine.Interface;

namespace Duskroll.Social.Chat.Windows;

/// <summary>A text field with mentions: suggests the players whose names match the text after an "@".</summary>
public sealed class KelvoMentionsInputField : InputField
{
    private bool _keyboardOpened;
    private Dictionary<UniqueId, string>? _mentions;

    public KelvoMentionsInputField() => Submitted = Submit;

    /// <summary>True when players can be mentioned here.</summary>
    public bool ShowMentions { get; set; }

    /// <summary>Called when the player presses Enter. <see cref="Mentions"/> is only valid during the call.</summary>
    public Action? Sent { get; set; }

    /// <summary>The mentioned players; null or empty when there are none.</summary>
    public IReadOnlyCollection<UniqueId>? Mentions
    {
        get
        {
            if (_mentions is { Count: > 0 })
                return _mentions.Keys;
            var called = MentionController.GetClanMemberMentionablesStringDictionary()?
                .Where(person => person.Value.Length > 0 && Text.Contains($"@{person.Value}", StringComparison.Ordinal))
                    .Select(static person => new UniqueId(person.Key)).ToList();
            return called is { Count: > 0 } ? called : null;
        }
    }

    public void OpenKeyboard()
    {
        if (_keyboardOpened)
            return;
        _keyboardOpened = true;
        KelvoMentionsBinding.Instance!.Initialize(MentionController.GetClanMemberMentionablesDictionary(), GetInputFieldConfig(), this);
    }

    public Dictionary<string, string> GetInputFieldConfig() => new() { ["characterLimit"] = $"{Limit}" };

    public void OnMessageChanged(string message)
    {
        // Moves the cursor to the end.
        Text = message;
        Edit();
    }

    /// <summary>Called when the text is sent. The sender clears the field on success.</summary>
    public void OnEndEdit(string message, Dictionary<UniqueId, string>? mentions)
    {
        (Text, _mentions) = (message, mentions);
        Sent.Raise();
        _mentions = null;
    }

    /// <summary>The suggestions are closed, so Enter sends directly.</summary>
    public void OnClosed() => _keyboardOpened = false;

    public void OnCanceled() => ResetState();

    public void ResetState()
    {
        Text = "";
        (_keyboardOpened, _mentions) = (false, null);
    }

    /// <summary>Opens the suggestions again after a message was sent or the room changed.</summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        if (ShowMentions && !_keyboardOpened && Host.Get<Focus>().Control == this)
            OpenKeyboard();
    }

    private void Submit(string text)
    {
        if (_keyboardOpened)
            KelvoMentionsBinding.Instance!.Send(text);
        else
            Sent.Raise();
    }
}
