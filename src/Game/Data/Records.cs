using System.Reflection;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Duskroll.Data;

/// <summary>All records of the content. Each is a member of a JSON file, named by its key; records refer to one another by name or
/// by identifier. A run has its own, because the server's configuration changes them.</summary>
public sealed class Records
{
    private static readonly JsonDocumentOptions _lenient = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    /// <summary>The classes of records by their place below the content's data.</summary>
    private static readonly Dictionary<string, Type> _classes = typeof(Records).Assembly.GetTypes()
        .Select(type => (Type: type, Folder: type.GetCustomAttribute<RecordFolderAttribute>()))
        .Where(found => found.Folder != null)
        .ToDictionary(found => found.Folder!.Path, found => found.Type);

    private readonly List<DataRecord> _all = [];
    private readonly Dictionary<string, Template> _templates = [];
    private readonly HashSet<string> _missed = [];
    private readonly RecordStrategy _strategy;

    public Records() => _strategy = new RecordStrategy(this);

    /// <summary>The records of the installed content.</summary>
    public static Records OfContent()
    {
        var records = new Records();
        records.Load(ContentFolder.Find("data")
            ?? throw new DirectoryNotFoundException("There is no folder content/data beside the program or above it"));
        return records;
    }

    /// <summary>The records of a class and of those derived from it, in the order of the files.</summary>
    public IEnumerable<T> All<T>()
        where T : class =>
        _all.OfType<T>();

    /// <summary>The record of this name or identifier, or none. Files refer to one another by name.</summary>
    public DataRecord? Find(Type type, string name) =>
        _all.Find(record => record.GetType().IsAssignableTo(type) && record.Name == name)
        ?? (UniqueId.TryParse(name, out var id)
            ? _all.Find(record => record.GetType().IsAssignableTo(type) && record is IUniquelyIdentified found && found.UniqueId == id)
            : null);

    public void Load(string folder) => Load(
        Directory.EnumerateFiles(folder, "*.json", SearchOption.AllDirectories).Order(StringComparer.Ordinal)
            .Select(file => (Path.GetRelativePath(folder, file).Replace('\\', '/'), File.ReadAllText(file))));

    /// <summary>Reads files by their place below the content's data. All records exist before the first of them is filled, so they
    /// may refer to one another in circles.</summary>
    public void Load(IEnumerable<(string Place, string Text)> files)
    {
        var faults = new RecordReader(_strategy);
        var read = new List<(DataRecord Record, JsonElement Json, string Place)>();
        foreach (var (place, text) in files)
            Create(place, text, read, faults);
        foreach (var (record, json, place) in read)
            faults.Fill(record, json, place);
        RefuseDoubledIds(read, faults);
        if (faults.Faults.Count > 0)
            throw new RecordException(faults.Faults);
    }

    /// <summary>Writes a JSON object of the server over a living record, by the exact names of its stored members.</summary>
    internal void Overwrite(object target, string json)
    {
        try
        {
            if (Json.Parse(json) is JsonObject values)
                _strategy.Overwrite(target, values);
            else
                Log.Warning($"{target} is not overwritten: what came for it is no object");
        }
        catch (JsonException e)
        {
            Log.Warning($"{target} is not overwritten: {e.Message}");
        }
    }

    /// <summary>A stand-in that is known before the template itself is registered, and makes what is registered by then.</summary>
    internal Template TemplateOf(string name)
    {
        if (_templates.TryGetValue(name, out var template))
            return template;
        return _templates[name] = new(name, () => Host.Current.Get<Templates>().Find(name)?.Make() ?? Missing(name));
    }

    /// <summary>Much of what the content names comes with later parts of the game.</summary>
    private SceneObject Missing(string name)
    {
        lock (_missed)
        {
            if (_missed.Add(name))
                Log.Info($"There is no template {name} yet");
        }
        return new SceneObject();
    }

    private void Create(string place, string text, List<(DataRecord Record, JsonElement Json, string Place)> read, RecordReader faults)
    {
        var path = place[..^".json".Length];
        if (!_classes.TryGetValue(path, out var type) && !_classes.TryGetValue(Path.GetDirectoryName(path)!.Replace('\\', '/'), out type))
        {
            // Whole folders may hold assets of other kinds: models, sounds.
            if (!place.Contains('/'))
                faults.Fault(place, "no class of records lives here");
            return;
        }
        try
        {
            using var document = JsonDocument.Parse(text, _lenient);
            foreach (var property in document.RootElement.EnumerateObject())
            {
                var inside = $"{place}: {property.Name}";
                if (_all.Exists(other => other.GetType() == type && other.Name == property.Name))
                    faults.Fault(inside, $"there is another {type.Name} of this name");
                if (property.Value.ValueKind != JsonValueKind.Object)
                {
                    faults.Fault(inside, "a record is an object");
                    continue;
                }
                var record = (DataRecord)Activator.CreateInstance(type, nonPublic: true)!;
                record.Name = property.Name;
                _all.Add(record);
                read.Add((record, property.Value.Clone(), inside));
            }
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            faults.Fault(place, e.Message);
        }
    }

    private static void RefuseDoubledIds(List<(DataRecord Record, JsonElement Json, string Place)> read, RecordReader faults)
    {
        var seen = new Dictionary<(Type, UniqueId), string>();
        foreach (var (record, _, place) in read)
        {
            if (record is not IUniquelyIdentified { UniqueId: var id })
                continue;
            if (id == UniqueId.Empty && record is not AmmoData { Standard: true })
                faults.Fault($"{place}.uniqueId", "it has no identifier");
            else if (!seen.TryAdd((Family(record), id), place))
                faults.Fault($"{place}.uniqueId", $"{id} is also that of {seen[(Family(record), id)]}");
        }
    }

    /// <summary>The outermost class of records that a record belongs to: the cards are one family.</summary>
    private static Type Family(DataRecord record)
    {
        var type = record.GetType();
        while (type.BaseType is { IsAbstract: false } parent && parent != typeof(DataRecord))
            type = parent;
        return type;
    }
}
