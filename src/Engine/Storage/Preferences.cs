using System.Globalization;
using System.Text;
using System.Text.Json;

namespace Duskroll.Engine.Storage;

/// <summary>Persistent key-value store for integers, floats and strings. A getter only finds values that were set with its own type.
/// The host's instance is saved after each frame. Without a file, the values last as long as the run.</summary>
public sealed class Preferences : IDisposable
{
    private const string DateForm = "MM/dd/yyyy HH:mm:ss";

    private readonly string? _path;
    private readonly bool _ownerOnly;
    private readonly Content _content = new();
    private bool _changed;

    /// <summary>True when something has changed since the last attempt to save.</summary>
    private bool _isSaveDue;

    public Preferences()
    {
    }

    public Preferences(string path) : this(path, ownerOnly: false)
    {
    }

    internal Preferences(string path, bool ownerOnly)
    {
        _path = path;
        _ownerOnly = ownerOnly;
        _content = SafeFile.Read(
            path,
            static bytes => Json.Read<Content>(Json.Parse(bytes)) is { ints: not null, floats: not null, texts: not null } whole
                ? whole
                : null) ?? _content;
    }

    public int GetInt(string key, int otherwise = 0) => _content.ints.GetValueOrDefault(key, otherwise);

    public float GetFloat(string key, float otherwise = 0) => _content.floats.GetValueOrDefault(key, otherwise);

    public string GetText(string key, string otherwise = "") => _content.texts.GetValueOrDefault(key, otherwise);

    /// <summary>Returns a date, or null when there is none or its text is damaged.</summary>
    public DateTime? GetDate(string key) =>
        DateTime.TryParseExact(GetText(key), DateForm, CultureInfo.InvariantCulture, DateTimeStyles.None, out var date) ? date : null;

    /// <summary>Returns a record that <see cref="SetRecord"/> has stored, or null when there is none or its text is damaged.</summary>
    public T? GetRecord<T>(string key) where T : class
    {
        try
        {
            return Has(key) ? Json.Read<T>(GetText(key)) : null;
        }
        catch (Exception e) when (e is JsonException or InvalidCastException)
        {
            Log.Warning($"The setting {key} is damaged: {e.Message}");
            return null;
        }
    }

    public void Set(string key, int value) => Set(_content.ints, key, value);

    public void Set(string key, float value) =>
        Set(_content.floats, key, float.IsFinite(value) ? value : throw new ArgumentException($"{key} can't be set to {value}"));

    public void Set(string key, string value) => Set(_content.texts, key, value);

    /// <summary>Stores a date as text, to the second and without its time zone.</summary>
    public void Set(string key, DateTime date) => Set(key, date.ToString(DateForm, CultureInfo.InvariantCulture));

    /// <summary>Stores a record's public fields as JSON; null deletes it.</summary>
    public void SetRecord(string key, object? record)
    {
        if (record == null)
            Delete(key);
        else
            Set(key, Json.Text(record));
    }

    public bool Has(string key) => _content.ints.ContainsKey(key) || _content.floats.ContainsKey(key) || _content.texts.ContainsKey(key);

    public void Delete(string key)
    {
        if (_content.ints.Remove(key) | _content.floats.Remove(key) | _content.texts.Remove(key))
            _changed = _isSaveDue = true;
    }

    /// <summary>Deletes all values whose keys have this suffix.</summary>
    public void DeleteBySuffix(string suffix)
    {
        foreach (var key in _content.ints.Keys.Concat(_content.floats.Keys).Concat(_content.texts.Keys)
            .Where(key => key.EndsWith(suffix, StringComparison.Ordinal)).ToList())
            Delete(key);
    }

    /// <summary>Writes the file if anything changed. Only needed for what must be stored before the frame ends. A failure is logged; the
    /// old file stays, and the next save tries again.</summary>
    public void Save()
    {
        _isSaveDue = false;
        if (!_changed || _path == null)
            return;
        try
        {
            SafeFile.Write(_path, Encoding.UTF8.GetBytes(Json.Text(_content, indented: true)), _ownerOnly);
            _changed = false;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{Path.GetFileName(_path)} can't be saved: {e.Message}");
        }
    }

    public void Dispose() => Save();

    /// <summary>Saves after a frame. A write that has failed is repeated with the next change, not in each frame.</summary>
    internal void SaveChanges()
    {
        if (_isSaveDue)
            Save();
    }

    private void Set<T>(Dictionary<string, T> values, string key, T value)
    {
        if (values.TryGetValue(key, out var old) && EqualityComparer<T>.Default.Equals(old, value))
            return;
        Delete(key);
        values[key] = value;
        _changed = _isSaveDue = true;
    }

#pragma warning disable IDE1006 // the names that stand in the file
    private sealed class Content
    {
        public Dictionary<string, int> ints = [];
        public Dictionary<string, float> floats = [];
        public Dictionary<string, string> texts = [];
    }
}
