using Duskroll.Engine.Interface;

namespace Duskroll.Social.Chat.Windows;

/// <summary>A line in which people can be called: while it is written, it offers those whose names fit what follows an "@".</summary>
public sealed class KelvoMentionsInputField : InputField
{
    private bool _keyboardOpened;
    private Dictionary<UniqueId, string>? _mentions;

    public KelvoMentionsInputField() => Submitted = Submit;

    /// <summary>Whether anybody can be called here.</summary>
    public bool ShowMentions { get; set; }

    /// <summary>Told when the player has finished it with Enter. Text and mentions are there until the next change.</summary>
    public Action? Sent { get; set; }

    /// <summary>Those whom the text calls; nobody when it calls none.</summary>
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
        // Whoever writes goes on behind it.
        Text = message;
        Edit();
    }

    /// <summary>The player has sent it: whoever hears of it reads it now. What he couldn't say stays, to be tried again.</summary>
    public void OnEndEdit(string message, Dictionary<UniqueId, string>? mentions)
    {
        (Text, _mentions) = (message, mentions);
        Sent.Raise();
        _mentions = null;
    }

    /// <summary>Nothing offers people any more; Enter sends by itself.</summary>
    public void OnClosed() => _keyboardOpened = false;

    public void OnCanceled() => ResetState();

    public void ResetState()
    {
        Text = "";
        (_keyboardOpened, _mentions) = (false, null);
    }

    /// <summary>Whoever writes on after a message, or in another room, is offered them again.</summary>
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
