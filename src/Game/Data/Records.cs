using System.Reflection;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Duskroll.Data;

/// <summary>All records of the game's data, loaded from JSON files. Records refer to each other by name or id. Each run has its own
/// instance, since the server's configuration changes the records.</summary>
public sealed class Records
{
    private static readonly JsonDocumentOptions _lenient = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    /// <summary>Record classes by their location below content/data.</summary>
    private static readonly Dictionary<string, Type> _classes = typeof(Records).Assembly.GetTypes()
        .Select(type => (Type: type, Folder: type.GetCustomAttribute<RecordFolderAttribute>()))
        .Where(found => found.Folder != null)
        .ToDictionary(found => found.Folder!.Path, found => found.Type);

    private readonly List<DataRecord> _all = [];
    private readonly Dictionary<string, List<DataRecord>> _named = [];
    private readonly Dictionary<string, Template> _templates = [];
    private readonly HashSet<string> _missed = [];
    private readonly RecordStrategy _strategy;

    public Records() => _strategy = new RecordStrategy(this);

    /// <summary>Loads the installed records.</summary>
    public static Records OfContent()
    {
        var records = new Records();
        records.Load(ContentFolder.Find("data")
            ?? throw new DirectoryNotFoundException("There is no folder content/data beside the program or above it"));
        return records;
    }

    /// <summary>Returns all records of a type, including derived ones, in the order of the files.</summary>
    public IEnumerable<T> All<T>()
        where T : class =>
        _all.OfType<T>();

    /// <summary>Finds a record by name or id; null when there is none.</summary>
    public DataRecord? Find(Type type, string name) =>
        _named.GetValueOrDefault(name)?.Find(record => record.GetType().IsAssignableTo(type))
        ?? (UniqueId.TryParse(name, out var id)
            ? _all.Find(record => record.GetType().IsAssignableTo(type) && record is IUniquelyIdentified found && found.UniqueId == id)
            : null);

    public void Load(string folder) => Load(
        Directory.EnumerateFiles(folder, "*.json", SearchOption.AllDirectories).Order(StringComparer.Ordinal)
            .Select(file => (Path.GetRelativePath(folder, file).Replace('\\', '/'), File.ReadAllText(file))));

    /// <summary>Reads data files, given by path and text. All records are created before they are filled, so circular references
    /// work.</summary>
    public void Load(IEnumerable<(string Place, string Text)> files)
    {
        var faults = new RecordReader(_strategy);
        var read = new List<(DataRecord Record, JsonElement Json, string Place)>();
        foreach (var (place, text) in files)
            Create(place, text, read, faults);
        foreach (var (record, json, place) in read)
            faults.Fill(record, json, place);
        RequireUniqueIds(read, faults);
        if (faults.Faults.Count > 0)
            throw new RecordException(faults.Faults);
    }

    /// <summary>Overwrites a record's fields with JSON from the server.</summary>
    internal void Overwrite(object target, string json)
    {
        try
        {
            if (Json.Parse(json) is JsonObject values)
                _strategy.Overwrite(target, values);
            else
                Log.Warning($"Overriding {target} failed: the server sent no object");
        }
        catch (JsonException e)
        {
            Log.Warning($"Overriding {target} failed: {e.Message}");
        }
    }

    /// <summary>Returns a placeholder that looks up the registered template when it is used.</summary>
    internal Template TemplateOf(string name)
    {
        if (_templates.TryGetValue(name, out var template))
            return template;
        return _templates[name] = new(name, () => Host.Current.Get<Templates>().Find(name)?.Make() ?? Missing(name));
    }

    /// <summary>Creates an empty object, since templates may be registered in parts of the game that this run doesn't load.</summary>
    private SceneObject Missing(string name)
    {
        lock (_missed)
        {
            if (_missed.Add(name))
                Log.Info($"Template {name} isn't registered: an empty object takes its place");
        }
        return new SceneObject();
    }

    private void Create(string place, string text, List<(DataRecord Record, JsonElement Json, string Place)> read, RecordReader faults)
    {
        var path = place[..^".json".Length];
        if (!_classes.TryGetValue(path, out var type) && !_classes.TryGetValue(Path.GetDirectoryName(path)!.Replace('\\', '/'), out type))
        {
            // Subfolders may contain other assets, such as models and sounds.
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
                if (!_named.TryGetValue(property.Name, out var namesakes))
                    _named[property.Name] = namesakes = [];
                if (namesakes.Exists(other => other.GetType() == type))
                    faults.Fault(inside, $"there is another {type.Name} of this name");
                if (property.Value.ValueKind != JsonValueKind.Object)
                {
                    faults.Fault(inside, "a record is an object");
                    continue;
                }
                var record = (DataRecord)Activator.CreateInstance(type, nonPublic: true)!;
                record.Name = property.Name;
                _all.Add(record);
                namesakes.Add(record);
                read.Add((record, property.Value.Clone(), inside));
            }
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            faults.Fault(place, e.Message);
        }
    }

    private static void RequireUniqueIds(List<(DataRecord Record, JsonElement Json, string Place)> read, RecordReader faults)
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

    /// <summary>The topmost record class of a hierarchy. Ids are unique within it: all cards have one, for example.</summary>
    private static Type Family(DataRecord record)
    {
        var type = record.GetType();
        while (type.BaseType is { IsAbstract: false } parent && parent != typeof(DataRecord))
            type = parent;
        return type;
    }
}
