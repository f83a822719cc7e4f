/*
 * Passes text and mentions between an input field and the list of suggestions. The field registers
 * through Initialize; AddMention and Send then write text and mentions as JSON, which
 * OnMessageChanged and OnMessageSent read and hand back to the field. FinishedEditing ends this
 * and releases the field.
 */
using System.Text.Json;
using Duskroll.Core.Managers;

namespace Duskroll.Social.Chat.Windows;

/// <summary>Connects a text field that supports mentions with the list that suggests them.</summary>
public sealed class KelvoMentionsBinding : AutoCreateManager<KelvoMentionsBinding>
{
    /// <summary>
    /// The field being edited, or null when there is none.
    /// </summary>
    private KelvoMentionsInputField? _inputField;
    /// <summary>
    /// Names by player, collected since the last Initialize.
    /// </summary>
    private Dictionary<UniqueId, string> _called = [];

    /// <summary>The list of suggestions; null where there is none.</summary>
    public MentionSuggestions? Keyboard { get; set; }

    public void Initialize(Dictionary<string, object>? mentionables, Dictionary<string, string>? config, KelvoMentionsInputField inputField)
    {
        if (mentionables == null || config == null || Keyboard == null)
        {
            Log.Warning("KelvoMentionsBinding needs a config and a mentionable dictionaries");
            return;
        }
        if (_inputField.Exists())
            Log.Warning("Shouldnt call initialize twice for mentionable inputfield before closing it");
        else
            _inputField = inputField;
        _called = [];
        // People without an id or a name are left out.
        Keyboard.Open(
            _inputField!,
            [.. mentionables.Where(static person => person.Key != "" && person.Value is string { Length: > 0 })
                .Select(static person => (new UniqueId(person.Key), (string)person.Value))]);
    }

    /// <summary>Adds a mention of a player, whose name <paramref name="text"/> already contains.</summary>
    internal void AddMention(UniqueId id, string name, string text)
    {
        // Recorded first, because Write includes _called in the JSON.
        _called[id] = name;
        OnMessageChanged(Write(text));
    }

    /// <summary>Drops mentions whose name has been deleted from the text, and sends the others.</summary>
    internal void Send(string text)
    {
        foreach (var (id, _) in _called.Where(person => !text.Contains($"@{person.Value}", StringComparison.Ordinal)).ToList())
            _called.Remove(id);
        OnMessageSent(Write(text));
    }

    public void OnMessageChanged(string json)
    {
        if (_inputField.Exists() && Read(json) is { } wrapper)
            _inputField.OnMessageChanged(wrapper.message ?? "");
    }

    public void OnMessageSent(string json)
    {
        if (!_inputField.Exists())
            return;
        // FinishedEditing sets _inputField to null, so the field is kept here. If the JSON can't
        // be read, the suggestions close but nothing is sent.
        var field = _inputField;
        FinishedEditing();
        if (Read(json) is { } wrapper)
            field.OnEndEdit(wrapper.message ?? "", wrapper.mentions);
    }

    public void OnCanceled(string json)
    {
        // The field clears its text while it is still attached.
        if (_inputField.Exists())
            _inputField.OnCanceled();
        FinishedEditing();
    }

    /// <summary>
    /// Can be called repeatedly; without a field it only closes the list.
    /// </summary>
    public void FinishedEditing()
    {
        if (_inputField.Exists())
            _inputField.OnClosed();
        _inputField = null;
        Keyboard?.Close();
    }

    /// <summary>
    /// Returns null for JSON that can't be parsed, and callers then leave the field's text alone.
    /// </summary>
    private static MentionsWrapper? Read(string json)
    {
        try
        {
            return Json.Read<MentionsWrapper>(json);
        }
        catch (Exception e) when (e is JsonException or InvalidCastException)
        {
            Log.Warning($"Parsing a message with mentions failed: {e.Message}");
            return null;
        }
    }

    private string Write(string text) => Json.Text(new MentionsWrapper { message = text, mentions = _called });

    public sealed class MentionsWrapper
    {
        public string? message;
        public Dictionary<UniqueId, string>? mentions;
    }
}
